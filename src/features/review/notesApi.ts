/** The user's notes on the back end. The phone's own list is `common/notes.ts`; `cloudNotes.ts` stands between them. */
import { $http, type ApiResponse, accepted, type CallOptions } from '@/common/ajax'
import { withoutDeleted } from '@/common/deletedNotes'
import { readList } from '@/common/listReply'
import { getNotes } from '@/common/notes'
import { $once, isGone, newKey, sameIn } from '@/common/once'
import { userId } from '@/common/session'
import { getNotesOn } from '@/common/userApi'
import type { Wanted } from '@/components/paged-list/usePaged'

interface CloudNote {
  id: number
  note: string
  /** Addresses joined by commas */
  imgs: string | null
  /** 1: the user has asked for an AI supplement */
  note_type: 0 | 1
  /** The supplement as Markdown, once it is there */
  ai_content: string | null
  /** Of the supplement: 0 not delivered, 1 delivered, 2 opened */
  status: 0 | 1 | 2
  note_time: string
  /** null: a free note */
  question: number | null
  question_get: Record<string, unknown>
  /** null: in no folder */
  folder: number | null
}

export interface NoteFolder {
  id: number
  name: string
  note_count: number
}

type Changes = Partial<Pick<CloudNote, 'note' | 'imgs' | 'note_type' | 'ai_content' | 'status' | 'note_time'>>
type NewNote = Pick<CloudNote, 'note'> &
  Partial<Pick<CloudNote, 'note_type'>> & { question?: number | string; imgs?: string }

const NOTES = '/services/api/user_note/'
const FOLDERS = '/services/api/user_folder/'

/** The newest first. */
export const listNotes = ({ page, offset, size }: Wanted, folder?: number, options?: CallOptions) =>
  $http.get<{ count: number; results: CloudNote[] }>(
    NOTES,
    { user: userId(), ordering: '-id', limit: size, offset, page, folder },
    options,
  )

export const readNote = (id: number | string, options?: CallOptions) =>
  $http.get<{ results: CloudNote[] }>(NOTES, { id }, options)
export const notesOn = (question: number | string, options?: CallOptions) => getNotesOn<CloudNote>(question, options)
/** Those that no note on the phone stands for or stood for, and with no other pictures: another one may have the same words. */
async function unknown(list: Promise<{ results: CloudNote[] }>, pictures?: string): Promise<CloudNote[]> {
  const known = new Set(getNotes().map(({ cloud_id }) => cloud_id))
  const isOther = ({ id, imgs }: CloudNote) => known.has(id) || (imgs && pictures && imgs !== pictures)
  return withoutDeleted(readList(await list).rows).filter((row) => !isOther(row))
}
function findEqual(note: NewNote, options?: CallOptions) {
  const list = note.question
    ? notesOn(note.question, options)
    : listNotes({ page: 1, offset: 0, size: 20 }, undefined, options)
  return sameIn(unknown(list, note.imgs), { note: note.note, question: note.question ?? null })
}
export const createNote = (note: NewNote) => $once.post(NOTES, note, { find: () => findEqual(note) })
/** One that the phone keeps under its `key` until it is sent: an earlier run of the app may have tried, too. */
export async function sendKeptNote(
  note: NewNote,
  key = newKey(),
  options?: CallOptions,
): Promise<ApiResponse<{ data?: Partial<CloudNote> }>> {
  const [made] = await findEqual(note, options)
  return made ? { data: made } : $http.post(NOTES, { ...note, request_id: key }, options)
}
export const updateNote = (id: number | string, changes: Changes, options?: CallOptions) =>
  $http.put(`${NOTES}${id}/`, changes, options)
export const deleteNotes = (ids: number[], options?: CallOptions) =>
  $http.delete(`${NOTES}bulk_delete/?ids=${ids.join()}`, {}, options)
export const clearNotes = () =>
  $once.post(
    '/services/api/clear_user_note/',
    {},
    { isDone: async () => accepted(await countNotes({})).data?.total_count === 0 },
  )

export const countNotes = (options: CallOptions = { quiet: true }) =>
  $http.get<{ data?: { total_count: number; today_count: number } }>(
    '/services/api/get_user_note_summary/',
    {},
    options,
  )

export const listFolders = (limit = 20) => $http.get<{ results: NoteFolder[] }>(FOLDERS, { user: userId(), limit })
export const createFolder = (name: string) =>
  $once.post(FOLDERS, { user: userId(), name }, { find: () => sameIn(listFolders(), { name }) })
export const renameFolder = (id: number, name: string) => $http.put(`${FOLDERS}${id}/`, { user: userId(), name })
/** Its notes stay, in no folder. */
export const deleteFolder = (id: number) =>
  $once.delete(`${FOLDERS}${id}/`, {}, { isDone: () => isGone(listFolders(999), id) })
export const moveNotes = (notes: number[], folder: number) =>
  $http.post('/services/api/batch_move_to_user_folder/', { folder_id: folder, notes }, { patience: 15_000 })
