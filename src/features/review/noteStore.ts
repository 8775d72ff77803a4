/** The user's notes, wherever they are kept: the pages work on both stores alike. */

import type { ListReply } from '@/common/listReply'
import { askOrRecall, checkNetwork } from '@/common/network'
import { userId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import { cloudNotes } from './cloudNotes'
import { localNotes } from './localNotes'

export interface Note {
  /** A number in the cloud, a text on the phone */
  id: number | string
  note: string
  note_time: string
  question_get?: unknown
  imgs?: string | null
  /** 1: an AI supplement was asked for */
  note_type?: 0 | 1
  ai_content?: string | null
  /** Of the supplement: 0 not delivered, 1 delivered, 2 opened */
  status?: 0 | 1 | 2
}

export interface NoteStore {
  /** Its notes may have a picture and an AI supplement */
  isCloud: boolean
  list(wanted: Wanted, folder?: number): Promise<ListReply<Note>>
  /** Undefined where the back end doesn't say */
  count(): Promise<{ total_count?: number; today_count?: number } | undefined>
  read(id: number | string): Promise<Note | undefined>
  /** These answer whether it is done. Where it isn't, the user has been told */
  save(note: Note, text: string): Promise<boolean>
  remove(ids: Note['id'][]): Promise<boolean>
  clear(): Promise<boolean>
}

/** Guests have no notes in the cloud. */
export const worksInCloud = async () => userId() !== '' && (await checkNetwork())

const isLocalId = (id: number | string) => /^(note|old)_/.test(String(id))

/** Milliseconds. The phone has only the notes that were written on it, so a slow line gets more time than usual */
export const NOTE_PATIENCE = 5000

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

/** A note that was listed earlier, wherever it is found now: the network may have come or gone since. */
export const findNote = (id: number | string): Promise<{ store: NoteStore; found?: Note }> =>
  isLocalId(id)
    ? localNotes.read(id).then((found) => ({ store: localNotes, found }))
    : findNotes((store) => store.read(id))
