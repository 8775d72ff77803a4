import {
  changeLocalNote,
  clearLocalNotes,
  countNotes,
  getNotes,
  type LocalNote,
  type NoteStatistics,
  removeLocalNotes,
} from '@/common/notes'
import { userId } from '@/common/session'
import { getStorage, saved } from '@/platform/storage'
import { deleteInCloud, outcomeOf } from './cloudNotes'
import type { Note, NoteStore, Seen } from './noteStore'

/** Newest first, those without a time last */
const listed = (notes: Note[]) => ({
  rows: notes.sort((a, b) => (b.note_time ?? '').localeCompare(a.note_time ?? '')),
  total: notes.length,
})

/** Takes them off the phone, and where `isThere` says so also off the cloud. */
function takeOff(notes: Seen[], isThere: (note: LocalNote) => unknown): LocalNote[] {
  const seen = new Map(notes.map(({ id, note, was }) => [id, { note, was }]))
  // a late reply may have brought words from another phone since, which the user doesn't know
  const own = getNotes().flatMap((copy) => (seen.has(copy.id) ? [{ ...copy, ...seen.get(copy.id) }] : []))
  deleteInCloud(own.filter(isThere))
  removeLocalNotes(own.map(({ id }) => id))
  return own
}

/** A note that is still to be sent: the cloud has it all the same where a reply got lost. */
const mayHaveArrived = ({ unsent, cloud_id }: LocalNote) => unsent && !cloud_id && userId() !== ''

export const localNotes: NoteStore = {
  isCloud: false,
  list: async () => listed(getNotes()),
  count: async () => getStorage<NoteStatistics | ''>('noteStatistics') || {},
  // a note that was listed from the cloud has its copy here
  read: async (id) => getNotes().find((note) => [note.id, String(note.cloud_id)].includes(String(id))),
  async save(note, text) {
    changeLocalNote(note as LocalNote, text.trim())
    return (await saved()) ? '保存成功' : undefined
  },
  async remove(notes) {
    const own = takeOff(notes, mayHaveArrived)
    // a synchronisation may have given one another place since it was shown
    return (await saved()) && (own.length === notes.length ? 'gone' : 'changed')
  },
  async clear() {
    takeOff(getNotes(), mayHaveArrived)
    clearLocalNotes()
    return (await saved()) && 'gone'
  },
}

const inCloud = () => getNotes().filter(({ left, unsent }) => !left || unsent)

/** The same where they stand in for the cloud's, as the line is slow: what is deleted is to go there, too. */
export const standIns: NoteStore = {
  ...localNotes,
  list: async () => listed(inCloud()),
  count: async () => countNotes(inCloud()),
  async remove(notes) {
    const own = takeOff(notes, () => true)
    if (!(await saved())) return false
    const outcome = await outcomeOf(own)
    return own.length === notes.length ? outcome : 'changed'
  },
  clear: (notes) => standIns.remove(notes),
}
