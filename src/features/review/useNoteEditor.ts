/** One note being written: on the phone first, then in the cloud. */
import { computed, ref } from 'vue'
import { tellFailure } from '@/common/ajax'
import { parseJson } from '@/common/json'
import { readList } from '@/common/listReply'
import { askOrRecall } from '@/common/network'
import { followCloud, getNotes, type LocalNote, markNoteSent, noteOf, saveLocalNote } from '@/common/notes'
import { type NoteText, writeOn } from '@/common/noteTexts'
import { newKey } from '@/common/once'
import { leaveAfter, type Outcome, stay, succeed, useSubmitOnce, useToast } from '@/common/submitOnce'
import { useRecord } from '@/components/list-state/useRecord'
import { usePageQuery } from '@/platform/page'
import { goBack } from '@/platform/pageStack'
import { saved } from '@/platform/storage'
import { cloudNotes, deliverNote, inTurn, NOTE_PATIENCE, sendNote } from './cloudNotes'
import { phoneStore, removeShown, worksInCloud } from './noteStore'
import { notesOn, readNote } from './notesApi'

interface Edited extends NoteText {
  cloudId?: number
  localId?: string
  imgs?: string | null
  /** The AI has been asked to add to it */
  supplemented?: boolean
}

const LEAVE_AFTER = 500

/**
 * `pictures` gives the addresses of the chosen ones once they are sent; nothing where one could not be, or where the user
 * has left before, who is told so by the words.
 */
export function useNoteEditor(pictures: (words?: string) => Promise<string[] | undefined>, hasPictures: () => boolean) {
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
  /** What the user has before them, and after a try what that has brought on its way */
  let from: NoteText = { note: '' }

  const ofPhone = (copy: LocalNote | undefined): Edited | undefined =>
    copy && { note: copy.note, was: copy.was, cloudId: copy.cloud_id, localId: copy.id }

  /** The opener may know the note by the id of the other store: then it is the one on the same question. */
  async function find(): Promise<Edited | undefined> {
    const copy = noteOf(relatedId) ?? getNotes().find((note) => note.id === noteId)
    // a text that the cloud doesn't have yet is the newest
    if (copy?.unsent || !(await worksInCloud())) return ofPhone(copy)
    if (!noteId) return undefined
    const ask = async (): Promise<Edited | undefined> => {
      const byId = /^\d+$/.test(noteId) ? readList(await readNote(noteId)).rows : []
      const rows = byId.length || !id ? byId : readList(await notesOn(id)).rows
      followCloud(rows)
      const [found] = rows
      return found && { note: found.note, cloudId: found.id, imgs: found.imgs, supplemented: found.note_type === 1 }
    }
    return askOrRecall(ask, async () => ofPhone(copy), NOTE_PATIENCE)
  }

  const read = useRecord(async () => ({ data: { note: await find() } }), {
    take({ note }) {
      edited.value = note
      from = note ?? { note: '' }
      text.value = from.note
    },
  })

  const hasText = () => text.value.trim() !== '' || toast('请输入内容')

  async function save(): Promise<Outcome> {
    if (hasText() !== true) return false
    const keep = (imgs?: string) => {
      const kept = { cloud_id: edited.value?.cloudId, key, from, imgs }
      const note = saveLocalNote(text.value, relatedId, questionRecord, kept)
      from = note
      return note
    }
    const note = keep()
    const keptHere = async (words = '离线保存成功') =>
      (await saved()) ? succeed(words, words.includes('，') ? 2000 : LEAVE_AFTER, goBack) : false
    // a picture needs the network to become an address that the phone can keep
    if (!(await worksInCloud())) return keptHere(hasPictures() ? '文字已离线保存，图片未保存' : undefined)
    const imgs = await pictures((await saved()) ? '文字已保存，图片未保存' : undefined)
    if (!imgs) return false
    const outcome = await deliverNote(imgs.length ? keep(imgs.join()) : note)
    if (outcome === 'kept') return keptHere()
    if (outcome === 'sent') return succeed('保存成功（云端+本地）', LEAVE_AFTER, goBack)
    toast('本地保存成功，云端同步失败')
    return leaveAfter(3 * LEAVE_AFTER, goBack)
  }

  /** Hands the note to the AI, which adds to it. The phone keeps a copy once that is accepted. */
  async function askForSupplement(): Promise<Outcome> {
    if (hasText() !== true) return false
    const imgs = await pictures()
    if (!imgs) return false
    const draft = { ...writeOn(text.value, from), related_id: relatedId, key }
    from = draft
    const sent = await inTurn(relatedId, (session) => {
      const cloud_id = edited.value?.cloudId ?? noteOf(relatedId)?.cloud_id
      return sendNote({ ...draft, cloud_id }, { imgs: imgs.join(), note_type: 1 }, session)
    }).catch(tellFailure)
    if (!sent) return false
    // on a dead line the dialog is given back early: by now the user may have written on, and saved that
    if (from === draft) {
      const kept = saveLocalNote(draft.note, relatedId, questionRecord, { cloud_id: sent.id, from })
      markNoteSent(kept, sent.id, sent.note)
    }
    if (text.value !== draft.note) return stay('提交成功')
    return leaveAfter(edited.value ? 2 * LEAVE_AFTER : LEAVE_AFTER, goBack, '提交成功')
  }

  const { submit: remove } = useSubmitOnce(async () => {
    const { cloudId, localId } = edited.value ?? {}
    // a try to save it has given the phone's another id
    const [store, id] = localId ? [await phoneStore(), noteOf(relatedId)?.id ?? localId] : [cloudNotes, cloudId]
    return id ? removeShown(store, { ...from, id }, read.restart) : false
  })

  const { busy, submit } = useSubmitOnce(save)
  return {
    edited,
    text,
    touched,
    read,
    busy,
    canAsk: computed(() => touched.value && !edited.value?.supplemented),
    submit,
    askForSupplement,
    remove,
  }
}
