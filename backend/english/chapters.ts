/** What can be practised under which id. */

import { courseChapter, courses, isInterview } from './courses.ts'
import { type EnglishRank, ranks } from './englishRanks.ts'
import { questionLists, type SpokenQuestion } from './questions.ts'

const LISTENING = 1
const CONVERSATION = 2
const EXAM = 1
const WITHOUT_CHAPTERS = 'GMDSS'

const sections: { name: string; type: number; lists: (keyof ReturnType<typeof questionLists>)[] }[] = [
  { name: '第一章 VHF通信与船上口令', type: LISTENING, lists: ['heard'] },
  { name: '第二章 短文听力', type: LISTENING, lists: ['passages'] },
  { name: '第三章 应答选择', type: LISTENING, lists: ['replies'] },
  // a conversation also asks about what was heard
  { name: '会话练习', type: CONVERSATION, lists: ['talks', 'passages'] },
]

/** The rank whose examination has this id: its own, or that of its examination contents. */
export const examRank = (content: unknown): EnglishRank | undefined =>
  ranks.find(
    ({ id, name, contents }) =>
      name !== WITHOUT_CHAPTERS && (id === Number(content) || contents[EXAM]?.id === Number(content)),
  )

/** The app lists the highest id first: the first chapter has it. */
export const sectionsOf = (content: unknown) =>
  examRank(content) &&
  sections.map(({ name, type, lists }, place) => ({
    id: Number(content) * 10 + sections.length - place,
    name,
    type,
    questions: lists.flatMap((list) => questionLists()[list]),
  }))

/** Lists by the ids of chapters. Another kind of practice adds its own. */
const sources: ((chapter: number) => SpokenQuestion[] | undefined)[] = [
  (chapter) => sectionsOf(Math.floor(chapter / 10))?.find(({ id }) => id === chapter)?.questions,
  courseChapter,
]

export function questionsOf(chapter: unknown): SpokenQuestion[] | undefined {
  for (const source of sources) {
    const found = source(Number(chapter))
    if (found) return found
  }
}

/** What one collects, under the names by which the app knows it */
export const collections = {
  考试英语: () => Object.values(questionLists()).flat(),
  面试英语: () => courses().interview,
  '英语提升-练习': () => courses().sets.flatMap(({ groups }) => groups.flatMap(({ questions }) => questions)),
  '英语提升-900句': () => courses().sentences.flatMap(({ questions }) => questions),
}

/** The tests and the interview are both asked for as "exam", and told apart by their contents. */
export function collectionOf(action: unknown, content: unknown): SpokenQuestion[] | undefined {
  const name = action === 'exam' ? (isInterview(content) ? '面试英语' : '考试英语') : String(action)
  return name in collections ? collections[name as keyof typeof collections]() : undefined
}

export const allQuestions = (): SpokenQuestion[] => Object.values(collections).flatMap((list) => list())
