/**
 * Where two texts of one note meet, the one stands whose writer had the other before them. Where neither had, both do.
 * Clocks have no say: phones differ, and a ship's time goes back.
 */

/** What a note says, and marks of the texts that it was written from, the newest first */
export interface NoteText {
  note: string
  was?: string[]
}

/** More than anybody writes between two synchronisations; past it a note is kept twice rather than lost */
const MOST = 50

/** 53 bits of a text; the back end may have cut the blanks at its ends. */
export function markOf(text = ''): string {
  let [high, low] = [0xdeadbeef, 0x41c6ce57]
  for (const letter of text.trim().replace(/\r\n?/g, '\n')) {
    const code = letter.codePointAt(0) ?? 0
    high = Math.imul(high ^ code, 2654435761)
    low = Math.imul(low ^ code, 1597334677)
  }
  high = Math.imul(high ^ (high >>> 16), 2246822507) ^ Math.imul(low ^ (low >>> 13), 3266489909)
  low = Math.imul(low ^ (low >>> 16), 2246822507) ^ Math.imul(high ^ (high >>> 13), 3266489909)
  return (4294967296 * (2097151 & low) + (high >>> 0)).toString(36)
}

/** The history of a text that has grown out of all of these. */
export function historyOf(note: string, ...from: NoteText[]): string[] {
  const marks = [...from.map((text) => markOf(text.note)), ...from.flatMap(({ was = [] }) => was)]
  return [...new Set(marks)].filter((mark) => mark !== markOf(note)).slice(0, MOST)
}

/** What the user writes with a text before them. */
export const writeOn = (note: string, from: NoteText): Required<NoteText> => ({ note, was: historyOf(note, from) })

export function whichStands(own: NoteText, other: NoteText): 'own' | 'other' | 'both' {
  if (own.note === other.note) return 'own'
  const [mark, theirs] = [markOf(own.note), markOf(other.note)]
  if (mark === theirs) return 'own'
  const [isNewer, isOlder] = [own.was?.includes(theirs), other.was?.includes(mark)]
  // a text that was taken back: both phones must say the same
  if (isNewer && isOlder) {
    const [length, others] = [own.was?.length ?? 0, other.was?.length ?? 0]
    return length > others || (length === others && mark > theirs) ? 'own' : 'other'
  }
  if (isNewer || isOlder) return isNewer ? 'own' : 'other'
  // nobody knows how they came about, as with notes of earlier versions; but nothing is lost with the shorter one
  if (own.note.includes(other.note.trim())) return 'own'
  return other.note.includes(own.note.trim()) ? 'other' : 'both'
}
