/**
 * The notes on the phone: one list for all banks, one note for each question. They belong to the user who wrote
 * them, and outlive the banks.
 */
import { askToKeep } from '@/platform/keeping'
import { getStorage, peekStorage, removeStorage, setStorage } from '@/platform/storage'
import { timeText } from './dates'
import { historyOf, markOf, type NoteText, whichStands, writeOn } from './noteTexts'
import { claim, forgetOwner } from './owners'

export interface LocalNote extends NoteText {
  /** "note_", the time of the save, "_" and a number that makes it unique */
  id: string
  /** YYYY-MM-DD HH:mm:ss, local */
  note_time: string
  /**
   * The question's id; for a free note the bank's id, "_" and the time of the save. A second note on the same has "~" and
   * the mark of its text behind it
   */
  related_id: string
  /** The question as its opener handed it over */
  question_get?: unknown
  /** The note in the cloud that holds the same text, or will */
  cloud_id?: number
  /** Under which it goes to the cloud until its id there is known, however often it is sent and changed */
  key?: string
  /** The cloud has had this text, so that it isn't lost with the phone's copy */
  sent?: true
  /** The user has deleted it in the cloud: it is there for times without a network */
  left?: true
  /** Addresses of the pictures that still have to go along */
  imgs?: string
  /** Not yet on the back end. Stays on the phone: uploads leave it out */
  unsent?: true
  /** Written while nobody was signed in. Stays on the phone too */
  byGuest?: true
  /** The note of a user that a guest has written on. Should somebody else sign in, it is still that user's */
  owned?: LocalNote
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

export function countNotes(notes: LocalNote[]): NoteStatistics {
  const today = timeText(Date.now()).slice(0, 10)
  return {
    total_count: notes.length,
    today_count: notes.filter(({ note_time }) => note_time?.startsWith(today)).length,
  }
}

const calculateTodayNoteCount = (notes: LocalNote[]) =>
  setStorage(STATISTICS, { ...getStorage<NoteStatistics>(STATISTICS), ...countNotes(notes) })

/** Of a note that takes its place beside the one in the cloud: under its own key the back end would give that one again. */
export const keyBeside = ({ key, cloud_id }: Pick<LocalNote, 'key' | 'cloud_id'>) =>
  key && cloud_id ? `${key}~${cloud_id}` : key

const secondOn = ({ related_id, note }: LocalNote) => `${String(related_id).split('~')[0]}~${markOf(note)}`

/** Texts that two phones had, by the notes that have been written in their places since */
type Agreed = Map<LocalNote, string>

/** Two entries on the same: one of them, or both with the second as a note of its own. The same on every phone. */
function joined(own: LocalNote, other: LocalNote, agreed: Agreed): LocalNote[] {
  const since = (note: LocalNote) => ({
    ...note,
    ...writeOn(note.note, { ...note, note: agreed.get(note) ?? note.note }),
  })
  const stands = whichStands(since(own), since(other))
  if (stands !== 'both') {
    const [text, former] = stands === 'own' ? [own, other] : [other, own]
    const cloud_id = text.cloud_id ?? former.cloud_id
    const isSent = text.sent || (former.sent && markOf(former.note) === markOf(text.note))
    // the cloud's note gives way only to what was surely written from it
    const was = whichStands(own, other) === stands ? historyOf(text.note, text, former) : text.was
    const { unsent, ...rest } = { ...text, ...(cloud_id && { cloud_id }), was }
    if (isSent) return [{ ...rest, sent: true }]
    return [unsent || former.unsent ? { ...rest, key: own.key ?? other.key, unsent: true } : rest]
  }
  const isAtHome = (note: LocalNote) => note.related_id === secondOn(note)
  const order = (note: LocalNote) => `${Number(isAtHome(note))} ${note.note_time} ${note.note}`
  const [first, second] = order(own) > order(other) ? [own, other] : [other, own]
  const { cloud_id, ...apart } = { ...second, id: `${second.id}~${markOf(second.note)}`, related_id: secondOn(second) }
  return [first, cloud_id === first.cloud_id ? { ...apart, key: keyBeside(second) } : { ...apart, cloud_id }]
}

/** One entry on each question, and no text lost. */
function settle(notes: LocalNote[], agreed: Agreed = new Map()): LocalNote[] {
  const settled = new Map<string, LocalNote>()
  const place = (note: LocalNote) => {
    const there = settled.get(note.related_id)
    const [first = note, second] = there ? joined(there, note, agreed) : []
    settled.set(note.related_id, first)
    if (second) place(second)
  }
  notes.forEach(place)
  return [...settled.values()]
}

interface Known extends Pick<LocalNote, 'cloud_id' | 'key' | 'imgs'> {
  /** What the user had before them; if not given, the phone's note */
  from?: NoteText
}

/** Adds the note, or puts it in the place of the question's former one. It waits for `markNoteSent`. */
export function saveLocalNote(text: string, relatedId: string, question: unknown, known: Known = {}): LocalNote {
  const now = Date.now()
  const notes = getNotes()
  const at = notes.findIndex(({ related_id }) => related_id === relatedId)
  const former = notes[at]
  const from = known.from ?? former ?? { note: '' }
  // as the cloud gave it, it has no history
  const isFormer = former && markOf(former.note) === markOf(from.note)
  const written = { note: text, was: historyOf(text, from, ...(isFormer ? [former] : [])) }
  // a text that may be nowhere else, and that the user hasn't seen
  const isUnseen = former && !former.sent && whichStands(written, former) !== 'own'
  const before = isUnseen ? undefined : former
  const cloud_id = known.cloud_id ?? before?.cloud_id
  const imgs = known.imgs ?? before?.imgs
  const owned = before?.byGuest ? before.owned : before
  const id = newId('note', now)
  const entry: LocalNote = {
    id,
    ...written,
    note_time: timeText(now),
    related_id: relatedId,
    question_get: question ?? {},
    ...(cloud_id && { cloud_id }),
    ...(imgs && { imgs }),
    key: known.key ?? before?.key ?? id,
    unsent: true,
    ...(getStorage('user_id') === '' && { byGuest: true, owned }),
  }
  notes.splice(at < 0 ? notes.length : at, 1, entry)
  write(isUnseen ? settle([...notes, { ...former, related_id: secondOn(former) }]) : notes)
  askToKeep()
  return entry
}

/** Changes some notes in place. The counters are those of the last saved note. */
function changeNotes(change: (note: LocalNote) => LocalNote): void {
  setStorage(LIST, getNotes().map(change))
}

/** `seen` is what the user has before them: since then it may have got another place, or other words, which stay. */
export function changeLocalNote(seen: LocalNote, text: string): void {
  const isSeen = (note: LocalNote) => secondOn(note) === secondOn(seen)
  if (!getNotes().some(isSeen)) {
    saveLocalNote(text, seen.related_id, seen.question_get, { from: seen })
    return
  }
  changeNotes((note) => {
    if (!isSeen(note)) return note
    const { sent: _, ...rest } = note
    return { ...rest, ...writeOn(text, note), key: note.key ?? newId('note', Date.now()), unsent: true }
  })
}

/** The cloud has this text now, or one that holds it. Where the user has written on meanwhile, the note still waits. */
export function markNoteSent({ related_id, note: text, imgs }: LocalNote, cloudId?: number, inCloud = text): void {
  changeNotes((note) => {
    if (note.related_id !== related_id || !note.unsent) return note
    const { unsent, key: _key, imgs: _imgs, left: _left, ...rest } = { ...note, ...(cloudId && { cloud_id: cloudId }) }
    // pictures that were added meanwhile still have to go along
    if (note.imgs && note.imgs !== imgs) return { ...rest, imgs: note.imgs, unsent }
    return note.note === text ? { ...rest, note: inCloud, sent: true } : { ...rest, unsent }
  })
}

/** Takes up what has been written in the cloud since. A text that may not be there stays until it is sent. */
export function followCloud(rows: { id: number; note: string }[]): void {
  const texts = new Map(rows.map(({ id, note }) => [id, note]))
  const newer = ({ cloud_id, note, was, sent, unsent }: LocalNote) => {
    const text = cloud_id && sent && !unsent && texts.get(cloud_id)
    // a reply that comes late may tell of what was before
    return text && text !== note && !was?.includes(markOf(text)) ? text : undefined
  }
  if (!getNotes().some(newer)) return
  changeNotes((note) => {
    const text = newer(note)
    return text ? { ...note, note: text, was: [] } : note
  })
}

/** The user has deleted these there: the phone's copies stand by themselves, and aren't sent again. */
export function leaveCloud(seen: { id: number | string; note: string }[]): void {
  const texts = new Map(seen.map(({ id, note }) => [Number(id), note]))
  changeNotes((note) => {
    const text = note.cloud_id && texts.get(note.cloud_id)
    if (text === undefined) return note
    const { unsent, cloud_id: _, ...rest } = note
    return unsent && markOf(rest.note) !== markOf(String(text))
      ? { ...rest, unsent }
      : { ...rest, sent: true, left: true }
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
 * Both lists together. What was `agreed` on and is missing in one of them has been deleted there, unless the other has
 * written on.
 */
export function mergeNotes(own: LocalNote[], restored: LocalNote[], agreed: LocalNote[] = []): LocalNote[] {
  const texts = new Map(agreed.map((note) => [note.related_id, note.note]))
  const ids = [own, restored].map((list) => new Set(list.map(({ related_id }) => related_id)))
  const since: Agreed = new Map()
  const left = [own, restored].flatMap((list, side) => {
    const [here, there] = side ? [ids[1], ids[0]] : ids
    return list.filter((note) => {
      const base = texts.get(note.related_id)
      if (base === note.note) return note.unsent || there?.has(note.related_id)
      // unless that one has become a second note
      if (base !== undefined && !here?.has(secondOn({ ...note, note: base }))) since.set(note, base)
      return true
    })
  })
  return settle(left, since)
}

export function restoreNotes(restored: LocalNote[], agreed?: LocalNote[]): void {
  write(mergeNotes(getNotes(), restored, agreed))
}

/** What travels to the back end with every bank's records. */
export function notesToUpload(): { noteQuestionIds: LocalNote[]; noteStatistics: NoteStatistics } {
  return {
    noteQuestionIds: getNotes().map(({ unsent: _unsent, byGuest: _byGuest, key: _key, imgs: _imgs, ...note }) => note),
    noteStatistics: getStorage<NoteStatistics | ''>(STATISTICS) || {},
  }
}

/** Their user is no more, and neither are the notes in the cloud: as a guest's, they go to whoever signs in next. */
export function releaseNotes(): void {
  changeNotes(({ cloud_id: _, sent: _sent, ...note }) => ({ ...note, key: note.key ?? note.id, unsent: true }))
  forgetOwner('notes')
}

/** A user signs in: the phone's notes become theirs, with those that a guest wrote into another's list. */
export function claimNotes(userId: number | string): void {
  const notes = getNotes()
  const guests = notes.filter(({ byGuest }) => byGuest)
  if (guests.length)
    setStorage(
      LIST,
      notes.flatMap((note) => (note.byGuest ? (note.owned ?? []) : note)),
    )
  const merge = (_: string, own: unknown, waiting: unknown) => mergeNotes(own as LocalNote[], waiting as LocalNote[])
  const isAnother = claim('notes', userId, [LIST], merge)
  if (!isAnother && !guests.length) return
  const written = guests.map(({ byGuest: _, owned, ...note }) => {
    if (!isAnother || !owned) return note
    // the note in the cloud, and its pictures, are still those of the user before
    const { cloud_id: _cloud, imgs: _imgs, ...text } = note
    return text
  })
  write(mergeNotes(written, getNotes()))
}
