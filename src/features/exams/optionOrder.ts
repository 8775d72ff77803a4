/** Options in another order than the bank's. They are lettered as they stand; what is kept are the bank's letters. */
import type { PreparedQuestion } from '@/features/answering'

/** The bank's letters in the order in which they are shown; none for the bank's own order. */
export type Order = readonly string[] | undefined

const LETTERS = ['A', 'B', 'C', 'D']

export function drawOrder({ options }: PreparedQuestion, random = Math.random): string[] {
  const left = options.map(({ option }) => option)
  return options.flatMap(() => left.splice(Math.floor(random() * left.length), 1))
}

export const toBank = (order: Order, shown: string): string => order?.[LETTERS.indexOf(shown)] ?? shown
export const toShown = (order: Order, letter: string): string => LETTERS[order?.indexOf(letter) ?? -1] ?? letter

export function inOrder(question: PreparedQuestion, order: Order): PreparedQuestion {
  if (!order) return question
  const texts = new Map(question.options.map(({ option, value }) => [option, value]))
  const options = order.map((letter, place) => ({ option: LETTERS[place] ?? letter, value: texts.get(letter) ?? '' }))
  return { ...question, options }
}
