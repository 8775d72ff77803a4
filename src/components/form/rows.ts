/** A form as a table: one row for each field, in the order in which they are shown and checked. */
import { type Check, isFilled } from '@/common/checks'
import type { UploadTarget } from '@/common/uploadPicture'
import type { Option, Question } from '@/components/picker/questions'

interface Row<Values> {
  field: keyof Values & string
  label: string
  placeholder?: string
  /** A red star stands behind the label */
  starred?: true
  /** At the end of the label's line, where the control stands below it */
  hint?: string
  /** Begins a new card, under this heading where it isn't empty */
  head?: string
  /** What the user is told while the field is empty. Without it the field may stay so */
  need?: string
  /** What is wrong with the value, if anything is */
  check?: (values: Values) => string | false | undefined
  /** What `check` finds is told as a toast, wherever the form's other errors stand */
  toasts?: true
  /** Stands below the row */
  note?: string
  disabled?: boolean
}

interface TextRow {
  kind?: 'text' | 'number' | 'phone' | 'idCard' | 'textarea'
  /** Most characters; a textarea counts them */
  max?: number
}

type Untitled<Asked> = Asked extends Question ? Omit<Asked, 'title'> & { title?: string } : never

interface PickerRow {
  kind: 'picker'
  /** The sheet has the row's label as its title, unless it is given another */
  question: Untitled<Question>
  /** Stands for a value whose options have yet to be asked for */
  text?: string
}

interface RadioRow {
  kind: 'radio'
  options: readonly Option[]
}

interface SwitchRow {
  kind: 'switch'
}

interface PictureRow {
  kind: 'pictures'
  /** With one picture, as when not given, the value is its address; with more it is a list */
  limit?: number
  target?: UploadTarget
  noticeKey?: string
}

export type FormRow<Values> = Row<Values> & (TextRow | PickerRow | RadioRow | SwitchRow | PictureRow)

/** The checks of a form in the order of its rows. */
export function checksOf<Values>(rows: readonly FormRow<Values>[], values: Values): Check<keyof Values & string>[] {
  return rows.flatMap(({ field, need, check, toasts }) => {
    const wrong = check?.(values)
    return [
      { field, passes: !need || isFilled(values[field]), text: need ?? '' },
      { field, passes: !wrong, text: wrong || '', toasts },
    ]
  })
}

/** The rows that share a card. */
export function cardsOf<Values>(rows: readonly FormRow<Values>[]): FormRow<Values>[][] {
  const cards: FormRow<Values>[][] = []
  for (const row of rows) {
    const card = cards.at(-1)
    if (card && row.head === undefined) card.push(row)
    else cards.push([row])
  }
  return cards
}
