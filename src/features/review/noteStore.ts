/** The user's notes, wherever they are kept: the pages work on both stores alike. */

import type { ListReply } from '@/common/listReply'
import { checkNetwork } from '@/common/network'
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

export const currentStore = async (): Promise<NoteStore> => ((await worksInCloud()) ? cloudNotes : localNotes)

const isLocalId = (id: number | string) => /^(note|old)_/.test(String(id))

/** Where a note that was listed earlier is found now: the network may have come or gone since. */
export const storeOf = async (id: number | string): Promise<NoteStore> => (isLocalId(id) ? localNotes : currentStore())
