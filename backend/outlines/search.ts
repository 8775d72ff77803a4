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

/** Chinese has no blanks between its words: pairs of characters serve as such. */
function termsOf(text: string): Set<string> {
  const plain = text.toLowerCase().replace(ASKING, ' ')
  const pairs = (plain.match(/[\u4e00-\u9fff]+/g) ?? []).flatMap((run) =>
    Array.from({ length: Math.max(1, run.length - 1) }, (_, at) => run.slice(at, at + 2)),
  )
  return new Set([...pairs, ...(plain.match(/[a-z\d][a-z\d-]+/g) ?? [])])
}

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
  // a term that hardly any passage has tells most; one that none has tells that the question is about something else
  return { passages, weight: (term: string) => Math.log(1 + passages.length / (uses.get(term) ?? 1)) }
}

/** The best first; none where nothing covers at least half of what was asked. */
export function searchKnowledge(words: string): Passage[] {
  library ??= makeLibrary()
  const { passages, weight } = library
  const terms = [...termsOf(words)].map((term) => ({ term, weight: weight(term) }))
  const all = terms.reduce((sum, term) => sum + term.weight, 0)
  const sum = (chosen: Set<string>) => terms.reduce((sum, { term, weight }) => sum + (chosen.has(term) ? weight : 0), 0)
  return passages
    .map(({ title, text, names, mentions }) => {
      const named = sum(names)
      return { title, text, named, covered: sum(new Set([...names, ...mentions])) }
    })
    .filter(({ covered }) => covered > 0 && covered >= all / 2)
    .sort((a, b) => b.covered + b.named - a.covered - a.named)
    .map(({ title, text }) => ({ title, text }))
}
