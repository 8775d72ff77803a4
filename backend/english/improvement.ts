/** The courses as the app lists them, and what a user has collected of everything English. */
import type { Account } from '../shared/accounts.ts'
import { type Call, type Routes, signedIn } from '../shared/server.ts'
import { collections } from './chapters.ts'
import { type Chapter, courses, SENTENCES, SETS } from './courses.ts'
import { answeredIn, learnersOf, progressOf } from './practice.ts'
import { collectedWords } from './vocabulary.ts'

/** Both courses as nodes of the tree of contents, with how much of each the user has practised */
function nodes(account?: Account) {
  // Progress is kept by chapter, so that of a set is the sum over its groups. Without an account
  // it is 0.
  const done = (chapters: Chapter[]) =>
    chapters.reduce((sum, { id }) => sum + (account ? answeredIn(account, id) : 0), 0)
  const { sentences, sets } = courses()
  return [
    ...sentences.map((chapter) => ({
      id: chapter.id,
      name: chapter.name,
      parent1: { id: SENTENCES },
      qnum: chapter.questions.length,
      progress: done([chapter]),
    })),
    ...sets.map(({ id, name, title, sub_title, groups }) => ({
      id,
      name,
      title,
      sub_title,
      parent1: { id: SETS },
      qnum: groups.reduce((sum, { questions }) => sum + questions.length, 0),
      progress: done(groups),
    })),
  ].sort((one, other) => one.id - other.id)
}

/** The courses under these parents, or the one with this id. */
export function courseNodes({ account, query: { parent1__in, id } }: Call) {
  // With parent1__in, a list such as "1,2", the id is ignored. With neither of them no node
  // matches, and the list is empty.
  const parents = parent1__in?.split(',')
  return nodes(account).filter((node) => (parents ? parents.includes(String(node.parent1.id)) : String(node.id) === id))
}

/** The groups of a course's set. */
export const courseSections = (set: unknown, account?: Account) =>
  courses()
    .sets.find(({ id }) => id === Number(set))
    ?.groups.map(({ id, name, questions }) => ({
      id,
      name,
      qnum: questions.length,
      answerNum: account ? answeredIn(account, id) : 0,
    }))

export const improvement = (): Routes => ({
  'POST /services/api/get_english_learning_summary/': ({ body }) => {
    const set = courses().sets.find(({ id }) => id === Number(body.content_id))
    // A user who has practised in several groups of the set counts once. An unknown set gives
    // undefined in place of a reply.
    return set && { code: 0, data: { learn_user_count: learnersOf(set.groups.map(({ id }) => id)) } }
  },

  'POST /services/api/get_english_collection_info/': signedIn(({ account, body }) => {
    const { collected } = progressOf(account)
    // The type asks for a key for each entry of collections, so a collection added there without
    // its id here fails the type check.
    const contents: Record<keyof typeof collections, unknown> = {
      考试英语: body.exam_content_id,
      面试英语: body.interview_content_id,
      '英语提升-练习': SETS,
      '英语提升-900句': SENTENCES,
    }
    // Counted list by list rather than by the size of the set: an id in two lists counts in both,
    // and one in no list is left out.
    const results = Object.entries(collections).map(([name, list]) => ({
      name,
      question_count: list().filter(({ id }) => collected.has(id)).length,
      content_id: Number(contents[name as keyof typeof collections]),
    }))
    // Collected words are kept apart from collected questions. Their row must be there before the
    // total below is summed.
    results.push({ name: '英语词汇', question_count: collectedWords(account).count, content_id: 0 })
    return { code: 0, data: { count: results.reduce((sum, { question_count }) => sum + question_count, 0), results } }
  }),
  'POST /services/api/clear_english_collection/': signedIn(({ account }) => {
    // This is the stored set itself, so emptying it in place is enough. Answers and schedules stay
    // as they are.
    progressOf(account).collected.clear()
    collectedWords(account).clear()
    return { code: 0, msg: '清空成功' }
  }),
})
