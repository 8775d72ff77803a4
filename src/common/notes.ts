/**
 * The notes on the phone: one list for all banks, one note for each question. They belong to the user who wrote
 * them, and outlive the banks.
 */
import { getStorage, peekStorage, removeStorage, setStorage } from '@/platform/storage'
import { timeText } from './dates'
import { claim } from './owners'

export interface LocalNote {
  /** "note_", the time of the save, "_" and a number that makes it unique */
  id: string
  note: string
  /** YYYY-MM-DD HH:mm:ss, local */
  note_time: string
  /** The question's id; for a free note the bank's id, "_" and the time of the save */
  related_id: string
  /** The question as its opener handed it over */
  question_get?: unknown
  /** The note in the cloud that holds the same text, or will */
  cloud_id?: number
  /** Under which it goes to the cloud until its id there is known, however often it is sent and changed */
  key?: string
  /** Not yet on the back end. Stays on the phone: uploads leave it out */
  unsent?: true
  /** Written while nobody was signed in. Stays on the phone too */
  byGuest?: true
}

export interface NoteStatistics {
  total_count?: number
  today_count?: number
}

const LIST = 'noteQuestionIds'
const STATISTICS = 'noteStatistics'

let lastId = 0
/** Deletes go by id, so two notes of one millisecond must differ. */
const newId = (kind: 'note' | 'old', now: number) => `${kind}_${now}_${lastId++ % 1000}`

/** Earlier versions kept the texts by question id, and here and there a whole entry. */
type NoteMap = Record<string, string | Partial<LocalNote>>

function fromMap(map: NoteMap, now: number): LocalNote[] {
  return Object.entries(map).map(([related_id, value]) => ({
    id: newId('old', now),
    note: '',
    note_time: timeText(now),
    related_id,
    ...(typeof value === 'string' ? { note: value } : value),
  }))
}

export function getNotes(): LocalNote[] {
  const stored = getStorage<LocalNote[] | NoteMap | ''>(LIST) || []
  if (Array.isArray(stored)) return stored
  const notes = fromMap(stored, Date.now())
  setStorage(LIST, notes)
  return notes
}

/** The phone's note on a question. Asked for each question that comes up, so the list is not copied. */
export function noteOf(relatedId: number | string): LocalNote | undefined {
  const stored = peekStorage<LocalNote[]>(LIST)
  const notes = Array.isArray(stored) ? stored : getNotes()
  return notes.find(({ related_id }) => related_id === String(relatedId))
}

function write(notes: LocalNote[]): void {
  setStorage(LIST, notes)
  calculateTodayNoteCount(notes)
}

function calculateTodayNoteCount(notes: LocalNote[]): void {
  const today = timeText(Date.now()).slice(0, 10)
  setStorage(STATISTICS, {
    ...getStorage<NoteStatistics>(STATISTICS),
    total_count: notes.length,
    today_count: notes.filter(({ note_time }) => note_time?.startsWith(today)).length,
  })
}

/** Adds the note, or puts it in the place of the question's former one. It waits for `markNoteSent`. */
export function saveLocalNote(
  note: string,
  relatedId: string,
  question: unknown,
  known: Pick<LocalNote, 'cloud_id' | 'key'> = {},
): LocalNote {
  const now = Date.now()
  const notes = getNotes()
  const at = notes.findIndex(({ related_id }) => related_id === relatedId)
  const cloud_id = known.cloud_id ?? notes[at]?.cloud_id
  const id = newId('note', now)
  const entry: LocalNote = {
    id,
    note,
    note_time: timeText(now),
    related_id: relatedId,
    question_get: question ?? {},
    ...(cloud_id && { cloud_id }),
    key: known.key ?? notes[at]?.key ?? id,
    unsent: true,
    ...(getStorage('user_id') === '' && { byGuest: true }),
  }
  notes.splice(at < 0 ? notes.length : at, 1, entry)
  write(notes)
  return entry
}

/** Changes some notes in place. The counters are those of the last saved note. */
function changeNotes(change: (note: LocalNote) => LocalNote): void {
  setStorage(LIST, getNotes().map(change))
}

export function changeLocalNote(id: string, text: string): void {
  changeNotes((note) => (note.id === id ? { ...note, note: text, unsent: true } : note))
}

/** The back end has this text now. Where the user has written on meanwhile, the note still waits. */
export function markNoteSent({ related_id, note: text }: LocalNote, cloudId?: number): void {
  changeNotes((note) => {
    if (note.related_id !== related_id) return note
    const { unsent, key: _key, ...rest } = { ...note, ...(cloudId && { cloud_id: cloudId }) }
    return unsent && note.note !== text ? { ...rest, unsent } : rest
  })
}

/** The cloud's note has another text, or is gone without one: then the phone's copy stands by itself, and isn't sent again. */
export function followCloud(cloudId: number, text?: string): void {
  changeNotes((note) => {
    if (note.cloud_id !== cloudId) return note
    const { unsent: _unsent, cloud_id, ...rest } = note
    return text === undefined ? rest : { ...rest, cloud_id, note: text }
  })
}

export function removeLocalNotes(ids: string[]): void {
  write(getNotes().filter(({ id }) => !ids.includes(id)))
}

export function clearLocalNotes(): void {
  removeStorage(LIST)
  removeStorage(STATISTICS)
}

/**
 * Both lists together: of two notes on one question the later one, but never in place of one that is only here. What was
 * `agreed` on and is missing in one of them has been deleted there, unless the other has written on.
 */
export function mergeNotes(own: LocalNote[], restored: LocalNote[], agreed: LocalNote[] = []): LocalNote[] {
  const texts = new Map(agreed.map((note) => [note.related_id, note.note]))
  const missingIn = (list: LocalNote[]) => {
    const ids = new Set(list.map(({ related_id }) => related_id))
    return ({ related_id, note, unsent }: LocalNote) =>
      !unsent && !ids.has(related_id) && texts.get(related_id) === note
  }
  const [isDeletedThere, isDeletedHere] = [missingIn(restored), missingIn(own)]
  const notes = new Map(own.filter((note) => !isDeletedThere(note)).map((note) => [note.related_id, note]))
  for (const note of restored.filter((note) => !isDeletedHere(note))) {
    const known = notes.get(note.related_id)
    if (!known || (!known.unsent && known.note_time < note.note_time)) notes.set(note.related_id, note)
  }
  return [...notes.values()]
}

export function restoreNotes(restored: LocalNote[], agreed?: LocalNote[]): void {
  write(mergeNotes(getNotes(), restored, agreed))
}

/** What travels to the back end with every bank's records. */
export function notesToUpload(): { noteQuestionIds: LocalNote[]; noteStatistics: NoteStatistics } {
  return {
    noteQuestionIds: getNotes().map(({ unsent: _unsent, byGuest: _byGuest, key: _key, ...note }) => note),
    noteStatistics: getStorage<NoteStatistics | ''>(STATISTICS) || {},
  }
}

/** A user signs in: the phone's notes become theirs, with those that a guest wrote into another's list. */
export function claimNotes(userId: number | string): void {
  const notes = getNotes()
  const guests = notes.filter(({ byGuest }) => byGuest)
  if (guests.length)
    setStorage(
      LIST,
      notes.filter(({ byGuest }) => !byGuest),
    )
  const merge = (_: string, own: unknown, waiting: unknown) => mergeNotes(own as LocalNote[], waiting as LocalNote[])
  if (!claim('notes', userId, [LIST], merge) && !guests.length) return
  write(
    mergeNotes(
      guests.map(({ byGuest: _, ...note }) => note),
      getNotes(),
    ),
  )
}
