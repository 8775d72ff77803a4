/**
 * Notes that the user has deleted on the phone, and the cloud still has. `features/review/cloudNotes` deletes them there as
 * soon as it can be reached; until then nobody shows them.
 */
import { getNotes, type LocalNote } from './notes'
import { markOf, whichStands } from './noteTexts'
import { waitingIn } from './sendQueue'

export const DELETED_NOTES = 'deletedNotes'

/** As the user knew it */
export type DeletedNote = Pick<LocalNote, 'note' | 'was' | 'related_id' | 'cloud_id' | 'unsent'>

interface CloudNote {
  id: number
  note: string
  question?: number | null
}

/** A free note's `related_id` is made of the bank and the time, a second one on a question of the question and the text. */
export function questionOf({ related_id }: Pick<DeletedNote, 'related_id'>): string | undefined {
  const [question = ''] = related_id.split('~')
  return question.includes('_') ? undefined : question
}

/**
 * Whether the cloud's note is this one, and nobody has written on it since. Its words tell where no id does: the reply to
 * its saving has got lost, and the user may have written on.
 */
export function isSameNote(own: DeletedNote, there: CloudNote): boolean {
  if (own.cloud_id) return own.cloud_id === there.id && whichStands(own, there) === 'own'
  const marks = [markOf(own.note), ...((own.unsent && own.was) || [])]
  return (
    String(there.question ?? '') === (questionOf(own) ?? '') &&
    marks.includes(markOf(there.note)) &&
    !getNotes().some(({ cloud_id }) => cloud_id === there.id)
  )
}

export function withoutDeleted<Row extends CloudNote>(rows: Row[]): Row[] {
  const deleted = waitingIn<DeletedNote[]>(DELETED_NOTES).flat()
  return rows.filter((row) => !deleted.some((note) => isSameNote(note, row)))
}
