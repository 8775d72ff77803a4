/** English listening and conversation: chapters, timed tests, what the users have collected. */
import { type Routes, signedIn } from './server.ts'
import { spokenPractice } from './spoken-english/practice.ts'
import { spokenTests } from './spoken-english/tests.ts'

export function english(env: Record<string, string>): Routes {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  return {
    ...spokenPractice(titleKey),
    ...spokenTests(titleKey),
    'POST /services/api/get_english_collection_info/': signedIn(() => ({ code: 0, data: { count: 0 } })),
  }
}
import { findWords } from './words.ts'

/** The ranks that the English tests are taken for */
const ranks = [
  '991甲类船长',
  '992甲类大副',
  '993甲类三副',
  '994沿海船长',
  '995沿海大副',
  '996沿海三副',
  '轮机长/大管轮',
  '三管轮',
  '电子电气员',
  'GMDSS',
  '值班水手',
  '值班机工',
  '电子技工',
  '厨师/乘务员',
].map((name, index) => ({ id: index + 1, name }))

/** What there is for each rank, in the order that the app relies on */
const sets = ['听力与会话', '评估考试', '面试英语']

export const english = (): Routes => ({
  'GET /revarad-api/school/english/typeList': () => ({ code: 200, data: ranks }),
  'GET /revarad-api/school/english/list': ({ query }) => {
    const rank = ranks.find(({ id }) => String(id) === query.typeId)
    const rows = rank ? sets.map((name, index) => ({ id: rank.id * 10 + index, name })) : []
    return { code: 200, total: rows.length, rows }
  },
  'POST /services/api/get_user_english_word_summary/': signedIn(() => ({
    code: 0,
    data: { left_count: 0, learn_count: 0 },
  })),
  'POST /services/api/get_user_english_word_list/': ({ body }) => {
    const found = findWords(String(body.name ?? ''))
    return { code: 0, data: { count: found.length, results: found.slice(0, Number(body.limit) || found.length) } }
  },
  'GET /services/api/study_plan/': signedIn(() => ({ count: 0, results: [] })),
  'POST /services/api/get_english_collection_info/': signedIn(() => ({ code: 0, data: { count: 0 } })),
})
