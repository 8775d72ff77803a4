/** Finds the passages that answer a question best: among the knowledge points, and the explanations of questions. */
import { readBank } from '../question-banks/read.ts'
import { outlineFiles, readFile } from './read.ts'

export interface Passage {
  title: string
  /** Markdown */
  text: string
}
interface Indexed extends Passage {
  /** What names the subject counts more than what only mentions it */
  names: Set<string>
  mentions: Set<string>
}

/** Words that a question is made of, whatever it is about */
const ASKING = /什么|怎么样|怎么|怎样|如何|为何|请问|是否|可以|应该|哪些|哪个|多少|一下|解释|介绍|[的了吗呢吧是在和与]/g

/**
 * The terms of a text, each with the places of its characters. Chinese has no blanks between its words: pairs of
 * characters serve as such.
 */
function placedTerms(text: string): { term: string; places: number[] }[] {
  const plain = text.toLowerCase().replace(ASKING, (word) => ' '.repeat(word.length))
  return [...plain.matchAll(/(?=([\u4e00-\u9fff]{2}))|(?<![a-z\d-])([a-z\d][a-z\d-]+)/g)].map((found) => {
    const term = found[1] ?? found[2] ?? ''
    return { term, places: Array.from(term, (_, at) => found.index + at) }
  })
}
const termsOf = (text: string) => new Set(placedTerms(text).map(({ term }) => term))

const indexed = (title: string, text: string, keywords: string[]): Indexed => ({
  title,
  text,
  names: termsOf([title, ...keywords].join(' ')),
  mentions: termsOf(text),
})

let library: { passages: Indexed[]; weight: (term: string) => number } | undefined

function makeLibrary() {
  const points = outlineFiles.flatMap((file) =>
    readFile(file).flatMap(({ parts }) => parts.flatMap(({ topics }) => topics.flatMap((topic) => topic.points))),
  )
  const questions = readBank(outlineFiles).questions.filter(({ explanation }) => explanation)
  const passages = [
    ...points.map(({ title, text, keywords }) => indexed(title, text.trim(), keywords)),
    ...questions.map(({ title, explanation, keywords }) => indexed(title, explanation, keywords)),
  ]
  const uses = new Map<string, number>()
  for (const { names, mentions } of passages) {
    for (const term of new Set([...names, ...mentions])) uses.set(term, (uses.get(term) ?? 0) + 1)
  }
  // the fewer passages have a term, the more it tells
  return { passages, weight: (term: string) => Math.log(1 + passages.length / (uses.get(term) ?? 1)) }
}

/** The best first; none where nothing covers more than half of what was asked. */
export function searchKnowledge(words: string): Passage[] {
  library ??= makeLibrary()
  const { passages, weight } = library
  const asked = placedTerms(words).map(({ term, places }) => ({ places, term, weight: weight(term) }))
  const lengthOf = (terms: typeof asked) => new Set(terms.flatMap(({ places }) => places)).size
  const weightOf = (terms: typeof asked) => terms.reduce((sum, { weight }) => sum + weight, 0)
  const all = lengthOf(asked)
  return passages
    .map(({ title, text, names, mentions }) => {
      const named = asked.filter(({ term }) => names.has(term))
      const found = asked.filter(({ term }) => names.has(term) || mentions.has(term))
      return { title, text, covered: lengthOf(found) / all, score: weightOf(found) + weightOf(named) }
    })
    .filter(({ covered }) => covered > 0.5)
    .sort((a, b) => b.score - a.score)
    .map(({ title, text }) => ({ title, text }))
}
