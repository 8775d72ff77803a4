import {
  changeLocalNote,
  clearLocalNotes,
  getNotes,
  type LocalNote,
  type NoteStatistics,
  removeLocalNotes,
} from '@/common/notes'
import { getStorage, saved } from '@/platform/storage'
import type { Note, NoteStore } from './noteStore'

/** Newest first, those without a time last */
const byTime = (a: Note, b: Note) => (b.note_time ?? '').localeCompare(a.note_time ?? '')

export const localNotes: NoteStore = {
  isCloud: false,
  async list() {
    const rows = getNotes().sort(byTime)
    return { rows, total: rows.length }
  },
  count: async () => getStorage<NoteStatistics | ''>('noteStatistics') || {},
  // a note that was listed from the cloud has its copy here
  read: async (id) => getNotes().find((note) => [note.id, String(note.cloud_id)].includes(String(id))),
  async save(note, text) {
    changeLocalNote(note as LocalNote, text.trim())
    return (await saved()) ? '保存成功' : undefined
  },
  async remove(notes) {
    const ids = notes.map(({ id }) => String(id))
    const there = getNotes().map(({ id }) => id)
    removeLocalNotes(ids)
    // a synchronisation may have given one another place since it was shown
    return (await saved()) && (ids.every((id) => there.includes(id)) || 'changed')
  },
  async clear() {
    clearLocalNotes()
    return saved()
  },
}
