/** One note being written: on the phone first, then in the cloud. */
import { computed, ref } from 'vue'
import { attempt, tellFailure } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { newKey } from '@/common/createOnce'
import { parseJson } from '@/common/json'
import { readList } from '@/common/listReply'
import { askOrRecall } from '@/common/network'
import {
  followCloud,
  getNotes,
  type LocalNote,
  markNoteSent,
  noteOf,
  removeLocalNotes,
  saveLocalNote,
} from '@/common/notes'
import { leaveAfter, type Outcome, succeed, useSubmitOnce, useToast } from '@/common/submitOnce'
import { usePageQuery } from '@/platform/page'
import { goBack } from '@/platform/pageStack'
import { saved } from '@/platform/storage'
import { sendNote } from './cloudNotes'
import { NOTE_PATIENCE, worksInCloud } from './noteStore'
import { deleteNote, notesOn, readNote } from './notesApi'

interface Edited {
  note: string
  cloudId?: number
  localId?: string
  imgs?: string | null
  /** The AI has been asked to add to it */
  supplemented?: boolean
}

const LEAVE_AFTER = 500

/** `pictures` gives the addresses of the chosen ones once they are sent; nothing where one could not be. */
export function useNoteEditor(pictures: () => Promise<string[] | undefined>, hasPictures: () => boolean) {
  const toast = useToast()
  const { id, noteId, contentsId = '', question } = usePageQuery()
  const questionRecord = parseJson<Record<string, unknown>>(question, {})
  // a free note is the same one however often it is saved
  const relatedId = id ?? `${contentsId}_${Date.now()}`
  // saved or handed to the AI, whichever reply gets lost
  const key = noteOf(relatedId)?.key ?? newKey()

  const edited = ref<Edited>()
  const text = ref('')
  const touched = ref(false)
  const state = ref<'loading' | 'failed' | 'ready'>('loading')

  const ofPhone = (copy: LocalNote | undefined): Edited | undefined =>
    copy && { note: copy.note, cloudId: copy.cloud_id, localId: copy.id }

  /** The opener may know the note by the id of the other store: then it is the one on the same question. */
  async function find(): Promise<Edited | undefined> {
    const copy = noteOf(relatedId) ?? getNotes().find((note) => note.id === noteId)
    // a text that the cloud doesn't have yet is the newest
    if (copy?.unsent || !(await worksInCloud())) return ofPhone(copy)
    if (!noteId) return undefined
    const ask = async (): Promise<Edited | undefined> => {
      const byId = /^\d+$/.test(noteId) ? readList(await readNote(noteId)).rows : []
      const [found] = byId.length || !id ? byId : readList(await notesOn(id)).rows
      return found && { note: found.note, cloudId: found.id, imgs: found.imgs, supplemented: found.note_type === 1 }
    }
    return askOrRecall(ask, async () => ofPhone(copy), NOTE_PATIENCE)
  }

  async function load() {
    state.value = 'loading'
    try {
      edited.value = await find()
      text.value = edited.value?.note ?? ''
      state.value = 'ready'
    } catch (error) {
      console.error('note', noteId, error)
      state.value = 'failed'
    }
  }
  void load()

  const hasText = () => text.value.trim() !== '' || toast('请输入内容')

  async function save(): Promise<Outcome> {
    if (hasText() !== true) return false
    const note = saveLocalNote(text.value, relatedId, questionRecord, { cloud_id: edited.value?.cloudId, key })
    const keptHere = async () => {
      if (!(await saved())) return false
      // the phone's list has room for texts alone
      return hasPictures()
        ? succeed('文字已离线保存，图片未保存', 2000, goBack)
        : succeed('离线保存成功', LEAVE_AFTER, goBack)
    }
    if (!(await worksInCloud())) return keptHere()
    const imgs = await pictures()
    if (!imgs) return false
    const send = async () => {
      const sent = await sendNote(note, { imgs: imgs.join() })
      if (sent) markNoteSent(note, sent.id)
      return sent ? 'sent' : 'refused'
    }
    try {
      // without pictures the phone has all of the note, and sends it again by itself
      const outcome = imgs.length ? await send() : await askOrRecall(send, async () => 'kept', NOTE_PATIENCE)
      if (outcome === 'kept') return keptHere()
      if (outcome === 'sent') return succeed('保存成功（云端+本地）', LEAVE_AFTER, goBack)
      toast('本地保存成功，云端同步失败')
      return leaveAfter(3 * LEAVE_AFTER, goBack)
    } catch (error) {
      console.error('note', error)
      toast('本地保存成功，操作异常')
    }
    return false
  }

  /** Hands the note to the AI, which adds to it. The phone keeps a copy once that is accepted. */
  async function askForSupplement(): Promise<Outcome> {
    if (hasText() !== true) return false
    const imgs = await pictures()
    if (!imgs) return false
    const cloud_id = edited.value?.cloudId ?? noteOf(relatedId)?.cloud_id
    const draft = { note: text.value, related_id: relatedId, cloud_id, key }
    const sent = await sendNote(draft, { imgs: imgs.join(), note_type: 1 }).catch(tellFailure)
    if (!sent) return false
    markNoteSent(saveLocalNote(text.value, relatedId, questionRecord, { cloud_id: sent.id }), sent.id)
    return leaveAfter(edited.value ? 2 * LEAVE_AFTER : LEAVE_AFTER, goBack, '提交成功')
  }

  const { submit: remove } = useSubmitOnce(async () => {
    const { cloudId, localId } = edited.value ?? {}
    const deed = async () => {
      if (cloudId && (await worksInCloud())) {
        if (!(await attempt(deleteNote(cloudId)))) return false
        followCloud(cloudId)
      } else if (localId) removeLocalNotes([localId])
      return true
    }
    if (!edited.value || !(await confirm({ text: '确定删除吗?', deletes: true, deed }))) return false
    return succeed('删除成功', LEAVE_AFTER, goBack)
  })

  const { busy, submit } = useSubmitOnce(save)
  return {
    edited,
    text,
    touched,
    state,
    busy,
    canAsk: computed(() => touched.value && !edited.value?.supplemented),
    load,
    submit,
    askForSupplement,
    remove,
  }
}
