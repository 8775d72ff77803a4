/** A paper can show each student the options in an order of their own. */
import { createHash } from 'node:crypto'
import { SINGLE } from '../banks/parseBank.ts'
import type { KnownQuestion } from '../banks/questions.ts'

/** The question as it stands in this attempt, whenever it is asked for: its letters mean the same in test and review. */
export function shuffled(question: KnownQuestion, attempt: number): KnownQuestion {
  const { id, type, options, right, record } = question
  if (type !== SINGLE) return question
  const place = (option: string) => createHash('md5').update(`${attempt} ${id} ${option}`).digest('hex')
  const shown = [...options].sort((a, b) => (place(a) < place(b) ? -1 : 1))
  const rightOption = options['ABCD'.indexOf(right)] ?? ''
  const letter = 'ABCD'.charAt(shown.indexOf(rightOption))
  const option = JSON.stringify(Object.fromEntries(shown.map((text, at) => ['ABCD'.charAt(at), text])))
  return { ...question, options: shown, right: letter, record: { ...record, option, rightkey: letter } }
}
