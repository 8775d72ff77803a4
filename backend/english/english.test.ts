/*
 * Calls the English routes directly, without a server: the route tables are merged into one
 * object, and call looks up a handler by its key and passes it a made-up request. Both tests share
 * one account, so what the first leaves behind is still there in the second.
 */
import { expect, test } from 'vitest'
import { addAccount } from '../shared/accounts.ts'
import type { Routes } from '../shared/server.ts'
import { chooseRank, ranks } from './englishRanks.ts'
import { english } from './index.ts'
import { handInEnglishTest } from './mockTests.ts'
import { shipWords } from './shipWords.ts'

const routes: Routes = Object.assign({}, ...english({ VITE_TITLE_KEY: 'SampleTitleKey16' }))
const account = addAccount('15300000031')

// biome-ignore lint/suspicious/noExplicitAny: each test names what it reads
const call = (route: string, body: object = {}, params: Record<string, string> = {}): any =>
  routes[route]?.({ account, params, query: {}, body, origin: '' })

test('as many collected words are listed as are counted, also for the next rank', () => {
  chooseRank(account, '厨师/乘务员')
  const word_id = shipWords().only('galley')[0]?.id
  call('POST /services/api/modify_user_english_word/', { action: 'is_collect', status: 1, word_id })
  chooseRank(account, '值班水手')
  // The row for words is pushed after those of the question collections, so it is the last.
  const counted = call('POST /services/api/get_english_collection_info/').data.results.at(-1)
  expect(counted).toMatchObject({ name: '英语词汇', question_count: 1 })
  expect(call('POST /services/api/get_user_english_word_summary/').data.collect_count).toBe(1)
  expect(call('POST /services/api/get_user_english_word_list/', { action: 'collect' }).data.count).toBe(1)
})

test('every paper asks for what must be right, and the next one for something else', () => {
  const content = String(ranks.find(({ name }) => name === '值班水手')?.id)
  const papers = Array.from({ length: 4 }, () => {
    const PAPER = 'GET /services/api/select_english_extracting_question/:content/:offset'
    const { data, testId } = call(PAPER, {}, { content, offset: '0' })
    // Handing in closes the attempt. An open one would be resumed, and all four calls would return
    // the same paper.
    handInEnglishTest(account, { user_exam_id: testId })
    return data
      .filter((question: { must_be_right: number }) => question.must_be_right)
      .map(({ id }: { id: number }) => id)
  })
  for (const ids of papers) expect(ids).toHaveLength(2)
  // Each attempt moves on by two places, so four attempts take eight places in a row, which differ
  // only if the list holds at least eight questions.
  expect(new Set(papers.flat()).size).toBe(8)
})
