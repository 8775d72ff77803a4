/** The search over the questions of all banks. */
import { ranks } from '../banks/catalogue.ts'
import { idsOf } from '../banks/makeBank.ts'
import { type KnownQuestion, sampleQuestions } from '../banks/questions.ts'
import { type Routes, refused } from '../shared/server.ts'

/**
 * Answers keyword searches from an index of lower-case texts. The index is built from the banks of
 * all ranks at the first search with a word in it, and then kept for as long as these routes live.
 * A request passes through find, which puts matches in order, and is then cut to the page asked
 * for.
 */
const lower = (text: string) => text.toLowerCase()

export function search(env: Record<string, string>): Routes {
  const questions = sampleQuestions(env.VITE_TITLE_KEY ?? '')
  let index: { question: KnownQuestion; title: string; rest: string }[] | undefined

  /** Many ranks learn the same questions: each is found once. */
  function makeIndex() {
    const byTitle = new Map<string, KnownQuestion>()
    for (const bank of ranks.flatMap(({ banks }) => banks.flatMap(idsOf))) {
      for (const question of questions.ofBank(bank)) {
        // Questions with the same title but different options stay apart. Of true duplicates the
        // first one met is kept, with its number.
        const key = [question.title, ...question.options].join('\n')
        if (!byTitle.has(key)) byTitle.set(key, question)
      }
    }
    return [...byTitle.values()].map((question) => {
      const { title, options, keywords, parts } = question
      // Joined by line breaks, which no search word can contain, so a word never matches across
      // two texts.
      const rest = [...options, ...keywords, ...parts.flatMap((part) => [part.title, ...part.options])]
      return { question, title: lower(title), rest: lower(rest.join('\n')) }
    })
  }

  /** All words must occur. Who has them in the question itself comes before who has them in an option. */
  function find(keyword: string): KnownQuestion[] {
    const words = lower(keyword).split(/\s+/).filter(Boolean)
    if (!words.length) return []
    index ??= makeIndex()
    // The words may be spread: "fire pump" finds a title with "fire" whose option has "pump", but
    // it comes after titles holding both.
    const found = index.filter(({ title, rest }) => words.every((word) => title.includes(word) || rest.includes(word)))
    const isNamed = ({ title }: { title: string }) => words.every((word) => title.includes(word))
    return [...found.filter(isNamed), ...found.filter((entry) => !isNamed(entry))].map(({ question }) => question)
  }

  return {
    'POST /revarad-api/search/list': ({ query, body }) => {
      if (body.type !== 'question') return refused('搜索类型有误')
      // A size of 500 becomes 100, -3 becomes 1, and 0 or no number becomes 20.
      const size = Math.min(100, Math.max(1, Number(query.pageSize) || 20))
      const page = Math.max(1, Number(query.pageNum) || 1)
      const found = find(String(body.keyword ?? ''))
      const data = found
        .slice((page - 1) * size, page * size)
        .map(({ id, title }) => ({ id, sourceAsMap: { id, title } }))
      // The total counts all matches, not just those on this page.
      return { code: 200, data: { total: { value: found.length }, data } }
    },
  }
}
