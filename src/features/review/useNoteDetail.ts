/** One note as it is read and changed, and what becomes of the AI's part of it. */
import { computed, ref, shallowRef } from 'vue'
import { attempt } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { timeText } from '@/common/dates'
import { requireNetwork } from '@/common/network'
import { writeOn } from '@/common/noteTexts'
import { succeed, useSubmitOnce, useToast } from '@/common/submitOnce'
import { useRecord } from '@/components/list-state/useRecord'
import { usePageQuery } from '@/platform/page'
import { goBack } from '@/platform/pageStack'
import { sendWaitingNotes } from './cloudNotes'
import { findNote, type Note, type NoteStore, removeShown } from './noteStore'
import { updateNote } from './notesApi'

const LEAVE_AFTER = 500
const now = () => timeText(Date.now())

export function useNoteDetail() {
  const toast = useToast()
  const { id = '' } = usePageQuery()
  const store = shallowRef<NoteStore>()
  const note = shallowRef<Note>()
  const text = ref('')
  const touched = ref(false)
  const read = useRecord(async () => ({ data: await findNote(id) }), {
    take({ store: keeper, found }) {
      store.value = keeper
      note.value = found
      text.value = found?.note ?? ''
      touched.value = false
    },
  })

  /** Where the AI's part stands; undefined for a note on the phone, which can't have one */
  const supplement = computed(() => {
    if (!store.value?.isCloud || !note.value) return undefined
    const { note_type, ai_content } = note.value
    if (!note_type) return 'offered'
    return ai_content ? 'there' : 'waiting'
  })

  const { busy, submit } = useSubmitOnce(async () => {
    if (!touched.value || !note.value) return false
    if (!text.value.trim()) {
      toast('请输入内容')
      return false
    }
    const [before, written] = [note.value, text.value]
    // at once, as the phone keeps it: the next try is written from this one, and a deletion meanwhile knows it
    note.value = { ...before, ...writeOn(written, before) }
    const words = await store.value?.save(before, written)
    return words ? succeed(words, LEAVE_AFTER, goBack) : false
  })

  const asking = ref(false)
  async function openTishi() {
    if (!note.value?.note || !text.value) toast('并未检测到您的笔记，请先编辑笔记再进行下一步操作')
    else if (touched.value) toast('您还未保存笔记，请先保存再进行下一步操作')
    else if (await requireNetwork('离线模式下 该功能不可用')) asking.value = true
  }

  /** After a try whose reply got lost: the credit is taken, and the note isn't what the page shows any more. */
  let tried = false
  async function hasArrived({ id, note_type, note_time }: Note): Promise<boolean> {
    const now = tried ? await store.value?.read(id) : undefined
    return now !== undefined && (now.note_type !== note_type || now.note_time !== note_time)
  }

  /** For a first supplement or another one. The page stays, and shows that the note waits. */
  async function resetExe(): Promise<boolean> {
    if (!note.value) return false
    // the text stays as it is in the cloud, where it may have been changed since
    const changes = note.value.ai_content
      ? { ai_content: null, status: 0 as const, note_time: now() }
      : { note_type: 1 as const }
    await sendWaitingNotes()
    if (!(await hasArrived(note.value))) {
      tried = true
      if (!(await attempt(updateNote(note.value.id, changes)))) return false
    }
    tried = false
    toast('提交成功', { duration: 1000 })
    // on a dead line the dialog is given back early, and the user may have written on
    if (!touched.value) await read.restart()
    return false
  }

  const { submit: removeNote } = useSubmitOnce(async () => {
    return store.value && note.value ? removeShown(store.value, note.value, read.restart) : false
  })

  async function removeSupplement() {
    const changes = { ai_content: null, status: 0, note_type: 0 } as const
    const deed = async () => Boolean(await attempt(updateNote(id, changes)))
    if (!(await confirm({ text: '确定删除吗?', deletes: true, deed }))) return
    toast('删除成功', { icon: 'success' })
    // read again, it would take the place of words that aren't saved yet
    if (note.value) note.value = { ...note.value, ...changes }
  }

  return {
    store,
    note,
    text,
    touched,
    read,
    supplement,
    busy,
    asking,
    submit,
    openTishi,
    resetExe,
    removeNote,
    removeSupplement,
  }
}
