/** Puts a bank together of the text files that it is made of. */
import { existsSync, readFileSync } from 'node:fs'
import { type BankText, MULTIPLE, parseBank } from './parseBank.ts'

const fileOf = (name: string) => new URL(`./${name}.txt`, import.meta.url)
const NUMERALS = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十']

export function numeral(number: number): string {
  const [tens, ones] = [Math.floor(number / 10), number % 10]
  if (!tens) return NUMERALS[number - 1] ?? ''
  return `${tens > 1 ? NUMERALS[tens - 1] : ''}十${ones ? NUMERALS[ones - 1] : ''}`
}

/** The first of these files that isn't there. */
export const missingFile = (sources: string[]) =>
  sources.map((source) => source.split(':')[0] ?? '').find((name) => !existsSync(fileOf(name)))

/**
 * The chapters of all sources, or of `file:1,3` only those, one after the other and numbered anew. Questions with
 * several right answers are left out: the app answers a question by one tap.
 */
export function readBank(sources: string[]): BankText {
  const bank: BankText = { chapters: [], questions: [] }
  for (const source of sources) {
    const [name = '', only] = source.split(':')
    const { chapters, questions } = parseBank(readFileSync(fileOf(name), 'utf8'), `${name}.txt`)
    const places = only ? only.split(',').map((number) => Number(number) - 1) : chapters.keys()
    for (const place of places) {
      const chapter = chapters[place]
      if (!chapter) throw new Error(`${name}.txt has no chapter ${place + 1}`)
      const at = bank.chapters.length
      bank.chapters.push({ ...chapter, name: chapter.name.replace(/^第.+?章/, `第${numeral(at + 1)}章`) })
      bank.questions.push(
        ...questions
          .filter((question) => question.chapter === place && question.type !== MULTIPLE)
          .map((question) => ({ ...question, chapter: at })),
      )
    }
  }
  return bank
}
