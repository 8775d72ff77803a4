import { expect, test } from 'vitest'
import { cardsOf, kinds, readContent, trainingOf } from './lookup'

const entry = (fields: object) => ({
  证书状态: '有效',
  签发日期: '2024-05-06',
  有效日期: '2029-05-05',
  截止日期: '2026-05-05',
  签发机关: '浙江海事局',
  授权海事机关: '宁波海事局',
  ...fields,
})
const expired = { 证书状态: '失效' }

test('every kind of certificate is shown with its own dates and authority, and only while it is valid', () => {
  const entries = [entry({ 证书号码: 'A1' }), entry({ 证书号码: 'A2', ...expired })]
  const content = Object.fromEntries(kinds.map(({ id }) => [id, entries]))
  expect(kinds.map((kind) => cardsOf(content, kind).map((card) => Object.values(card).join(' ')))).toEqual([
    ['A1 2024-05-06 浙江海事局'],
    ['A1 2024-05-06至2029-05-05 浙江海事局'],
    ['A1 2024-05-06至2029-05-05 浙江海事局'],
    ['A1 2024-05-06至2026-05-05 宁波海事局'],
  ])
})

test('training items stand with a certificate that is no longer valid, but never alone', () => {
  const [proficiency, competency] = kinds as [(typeof kinds)[0], (typeof kinds)[0]]
  const items = {
    海船合格证项目: [entry({ 培训项目名称: '高级消防' }), entry({ 培训项目名称: '精通急救', ...expired })],
  }
  const content = { ...items, 海船合格证: [entry(expired)] }
  expect(cardsOf(content, proficiency)).toEqual([])
  expect(trainingOf(content, proficiency)?.map(({ title }) => title)).toEqual(['高级消防'])
  expect([trainingOf(items, proficiency), trainingOf(content, competency)]).toEqual([undefined, undefined])
})

test('no certificates are something else than a text that nobody can read', () => {
  expect(['{}', '', '[]', '<html>'].map(readContent)).toEqual([{}, undefined, undefined, undefined])
})
