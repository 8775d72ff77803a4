/** The user's notes, wherever they are kept: the pages work on both stores alike. */

import { confirm } from '@/common/confirm'
import type { ListReply } from '@/common/listReply'
import { askOrRecall, checkNetwork } from '@/common/network'
import { userId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import { toast } from '@/platform/toast'
import { cloudNotes, NOTE_PATIENCE } from './cloudNotes'
import { localNotes } from './localNotes'

export interface Note {
  /** A number in the cloud, a text on the phone */
  id: number | string
  note: string
  note_time: string
  question?: number | null
  question_get?: unknown
  imgs?: string | null
  /** 1: an AI supplement was asked for */
  note_type?: 0 | 1
  ai_content?: string | null
  /** Of the supplement: 0 not delivered, 1 delivered, 2 opened */
  status?: 0 | 1 | 2
}

/** What the user knows of a note */
export type Seen = Pick<Note, 'id' | 'note'>

export interface NoteStore {
  /** Its notes may have a picture and an AI supplement */
  isCloud: boolean
  list(wanted: Wanted, folder?: number): Promise<ListReply<Note>>
  /** Undefined where the back end doesn't say */
  count(): Promise<{ total_count?: number; today_count?: number } | undefined>
  read(id: number | string): Promise<Note | undefined>
  /** Gives the words for what is done. Where it isn't, the user has been told, as with the others */
  save(note: Note, text: string): Promise<string | undefined>
  /** `changed`: some have got words elsewhere that the user hasn't seen. They stay */
  remove(notes: Seen[]): Promise<boolean | 'changed'>
  clear(): Promise<boolean>
}

/** Guests have no notes in the cloud. */
export const worksInCloud = async () => userId() !== '' && (await checkNetwork())

const isLocalId = (id: number | string) => /^(note|old)_/.test(String(id))

/**
 * What the cloud's store finds, or else the phone's, with the store that it was found in. `find` gives nothing where a
 * store doesn't have it.
 */
export async function findNotes<Found>(
  find: (store: NoteStore) => Promise<Found | undefined>,
): Promise<{ store: NoteStore; found?: Found }> {
  const inCloud = async () => ({ store: cloudNotes, found: await find(cloudNotes) })
  const onPhone = async () => {
    const found = await find(localNotes)
    return found && { store: localNotes, found }
  }
  const answer = userId() === '' ? await onPhone() : await askOrRecall(inCloud, onPhone, NOTE_PATIENCE)
  return answer ?? { store: localNotes }
}

/** Asks first. Undefined where nothing has happened; what has been changed elsewhere stays, and the user is told. */
export async function removeNotes(store: NoteStore, notes: Seen[]): Promise<'gone' | 'changed' | undefined> {
  let outcome: boolean | 'changed' = false
  const deed = async () => {
    outcome = await store.remove(notes)
    return outcome !== false
  }
  if (!(await confirm({ text: '确定删除吗?', deletes: true, deed }))) return undefined
  if ((outcome as boolean | 'changed') !== 'changed') return 'gone'
  toast('笔记已在其他设备上修改，请查看后再删除')
  return 'changed'
}

/** A note that was listed earlier, wherever it is found now: the network may have come or gone since. */
export const findNote = (id: number | string): Promise<{ store: NoteStore; found?: Note }> =>
  isLocalId(id)
    ? localNotes.read(id).then((found) => ({ store: localNotes, found }))
    : findNotes((store) => store.read(id))
