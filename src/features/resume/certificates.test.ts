import { expect, test } from 'vitest'
import { cardsOf, readContent } from './certificates'

const item = { 培训项目名称: '高级消防', 证书号码: '旧' }
const certificate = { 证书号码: 'HG1', 证书状态: '有效' }

test('training items carry the number of their certificate; without one they keep their own', () => {
  const numbers = (content: object) =>
    readContent(JSON.stringify(content))?.海船合格证项目?.map((entry) => entry.证书号码)
  expect(numbers({ 海船合格证: [certificate, { 证书号码: 'HG2' }], 海船合格证项目: [item, item] })).toEqual([
    'HG1',
    'HG1',
  ])
  expect(numbers({ 海船合格证项目: [item] })).toEqual(['旧'])
})

test('what is no longer valid is not shown, but still handed in', () => {
  const content = readContent(JSON.stringify({ 海员证: [{ 证书状态: '失效' }, certificate], 海船合格证项目: [item] }))
  expect(content?.海员证).toHaveLength(2)
  expect(cardsOf(content ?? {}).map(({ label }) => label)).toEqual(['高级消防', '海员证'])
})

test.each([undefined, '', '{}', '[]', 'null', '"无"', '<html>'])('%s holds no certificates', (text) => {
  expect(readContent(text)).toBeUndefined()
})
