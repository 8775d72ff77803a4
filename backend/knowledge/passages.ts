/** Finds what the sample back end has written on a subject, by the words of a question. */
import { readBank } from '../banks/readBank.ts'

export interface Passage {
  title: string
  /** Markdown */
  text: string
  keywords: string[]
  /** Where it stands */
  source: string
}

const BANKS = ['colregs', 'handling', 'management-a', 'management-b', 'engine', 'auxiliary', 'english']

/** What questions are wrapped in and says nothing about their subject */
const WRAPPING =
  /请问|什么是|是什么|什么|怎么样?|怎样|如何|为何|为什么|哪些|哪种|多少|介绍|解释|说明|一下|可以|应该|主要|包括|吗|呢|呀|的/g

/** Chinese has no blanks between its words: two neighbouring characters come close to one. */
function placedWords(text: string): { word: string; at: number }[] {
  const plain = text.toLowerCase().replace(WRAPPING, (wrapping) => ' '.repeat(wrapping.length))
  const found = plain.matchAll(/(?=(\p{Script=Han}{2}))|[a-z][a-z-]+|\d+/gu)
  return Array.from(found, ({ 0: word, 1: pair, index }) => ({ word: pair ?? word, at: index }))
}
const wordsOf = (text: string) => new Set(placedWords(text).map(({ word }) => word))

interface Entry {
  passage: Passage
  named: Set<string>
  said: Set<string>
}

const entryOf = (passage: Passage): Entry => ({
  passage,
  named: wordsOf(passage.keywords.join(' ')),
  said: wordsOf([passage.title, passage.text, ...passage.keywords].join(' ')),
})

const explained = (): Passage[] =>
  BANKS.flatMap((name) => {
    const { chapters, questions } = readBank([name])
    return questions
      .filter(({ explanation }) => explanation)
      .map(({ title, explanation, keywords, chapter }) => ({
        title,
        text: explanation,
        keywords,
        source: chapters[chapter]?.name ?? '',
      }))
  })

const writers: (() => Passage[])[] = [explained]
let entries: Entry[] | undefined

/** Whoever writes something worth finding says so, once. */
export function addPassages(write: () => Passage[]): void {
  writers.push(write)
  entries = undefined
}

/** So much of what a question is about must be found */
const ENOUGH = 0.55
const MOST = 3

/** The passages that fit, the best first; none where nothing does. */
export function findPassages(question: string): Passage[] {
  entries ??= writers.flatMap((write) => write()).map(entryOf)
  const all = entries
  const asked = placedWords(question)
  // by characters, as a pair may be the end of one word and the beginning of the next, which stands nowhere
  const lengthOf = (words: typeof asked) =>
    new Set(words.flatMap(({ word, at }) => Array.from(word, (_, place) => at + place))).size
  const whole = lengthOf(asked)
  if (!whole) return []
  // a rare word says more than one that stands everywhere, unless it is the seam between two words
  const weights = [...new Set(asked.map(({ word }) => word))].map((word) => {
    const count = all.filter(({ said }) => said.has(word)).length
    const isTerm = all.some(({ named }) => named.has(word))
    return { word, weight: Math.log((all.length + 1) / (count + 1)) * (isTerm ? 1 : 0.2) }
  })
  const found = all
    .map(({ passage, named, said }) => {
      const weigh = (has: (word: string) => boolean) =>
        weights.reduce((sum, { word, weight }) => sum + (has(word) ? weight : 0), 0)
      const held = weigh((word) => said.has(word))
      const covered = lengthOf(asked.filter(({ word }) => said.has(word))) / whole
      return { passage, covered, score: 2 * held + weigh((word) => named.has(word)) }
    })
    .filter(({ covered }) => covered >= ENOUGH)
    .sort((a, b) => b.score - a.score)
  const best = found[0]?.score ?? 0
  return found
    .filter(({ score }) => score > 0.7 * best)
    .slice(0, MOST)
    .map(({ passage }) => passage)
}
