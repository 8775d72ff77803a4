import { expect, test } from 'vitest'
import { searchKnowledge } from './knowledge.ts'
import { sampleBooks } from './outlines/books.ts'
import { sampleQuestions } from './questions.ts'

test('every bank has an outline, and every knowledge point questions about it', () => {
  const books = sampleBooks(sampleQuestions('SampleTitleKey16'))
  const all = books.ofGroup('').flatMap(({ id }) => books.find(id) ?? [])
  expect(all.filter(({ points }) => !points.length).map(({ id }) => id)).toEqual([])
  const silent = all.flatMap(({ points }) => points).filter(({ questions }) => !questions.length)
  expect(silent.map(({ id, title }) => `${id} ${title}`)).toEqual([])
})

test.each([
  ['什么是倒车冲程？', '停车冲程与倒车冲程'],
  ['雾中航行听到雾号怎么办', '雾中听到他船雾号似在正横以前，不能断定没有碰撞危险。本船应：'],
  ['分油机的比重环怎么选', '比重环选大还是选小'],
  ['船员每天的休息时间是多少', '每天10小时，每周77小时'],
  ['GM', 'GM太大也不好'],
  ['今天股票怎么样', undefined],
  ['？', undefined],
])('%s', (words, title) => {
  expect(searchKnowledge(words)[0]?.title).toBe(title)
})
