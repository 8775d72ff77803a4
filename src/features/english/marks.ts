/** How answers stand in the grid, and what a letter does to them. */
import { parseJson } from '@/common/json'
import { PASSAGE } from './questions'
import type { Answers, EnglishCard, EnglishPart } from './types'

export const WRONG = 0
export const ANSWERED = 1
export const OPEN = 3
/** Never answered, in a test that is over */
const LEFT_OUT = 4

export const statusOf = (id: number, answers: Answers, wrong: Answers): number => {
  if (id in wrong) return WRONG
  return id in answers ? ANSWERED : OPEN
}

/** In a test that is over. */
export function reviewStatus({ type, rightkey, parts, stored }: EnglishCard): number {
  if (type !== PASSAGE) {
    if (stored.letter) return stored.letter === rightkey ? ANSWERED : WRONG
    // what was said has no right and wrong, only a score
    return stored.score ? ANSWERED : LEFT_OUT
  }
  if (!stored.parts) return LEFT_OUT
  return parts.every(({ id, rightkey }) => stored.parts?.[id] === rightkey) ? ANSWERED : WRONG
}

export const isRight = (letter: string, { rightkey }: { rightkey: string }): boolean => letter === rightkey

/** The answer of a question once this letter is added; nothing where that was answered before. */
export function withLetter(
  answers: Answers,
  { id }: { id: number },
  letter: string,
  part?: EnglishPart,
): Answers[string] | undefined {
  const earlier = answers[id]
  if (!part) return earlier ? undefined : letter
  const letters = typeof earlier === 'object' ? earlier : {}
  return part.id in letters ? undefined : { ...letters, [part.id]: letter }
}

/** What is said aloud stands as "A", but never in place of letters: a passage keeps them, and its mistakes. */
export function markSpoken({ answers, wrong }: Record<'answers' | 'wrong', Answers>, id: number): void {
  if (answers[id]) return
  answers[id] = 'A'
  delete wrong[id]
}

/** Answers as the back end gives them back. Entries without a value, which old records have, answer nothing. */
export function readAnswers(text: unknown): Answers {
  const answers = parseJson<Record<string, unknown>>(text, {})
  return Object.fromEntries(Object.entries(answers).filter(([, answer]) => answer)) as Answers
}
