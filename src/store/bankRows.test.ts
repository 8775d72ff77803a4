import { beforeAll, expect, test } from 'vitest'
import { openStorage } from '@/platform/storage'
import { $store } from '.'
import { type BankIds, bankGroup, bankRows, rowKeys } from './bankRows'

test.each<[string, BankIds, string[], string]>([
  ['a single bank', { contentsId: 77, relations: [] }, ['77'], '77_extra_data'],
  ['a two-part bank', { contentsId: '31', relations: ' 31, 32' }, ['31', '32'], '3132_extra_data'],
  ['its other half', { contentsId: 32, relations: [31, 32] }, ['31', '32'], '3132_extra_data'],
  ['a half that only names the other', { contentsId: 31, relations: ['32'] }, ['31', '32'], '3132_extra_data'],
  ['the other half as otherId', { contentsId: 31, otherId: 32 }, ['31', '32'], '3132_extra_data'],
  ['no real relations', { contentsId: 5, relations: ['', 'undefined'], otherId: '' }, ['5'], '5_extra_data'],
])('the group of %s', (_, bank, group, extra) => {
  expect(bankGroup(bank)).toEqual(group)
  expect(rowKeys(group).extra).toBe(extra)
})

test('more than two parts are refused', () => {
  expect(() => bankGroup({ contentsId: 1, relations: [2, 3] })).toThrow()
})

const question = (id: number) => ({ id, type: 1, title: `it's 锚 ${id}` })
const questions = (from: number, count: number) => Array.from({ length: count }, (_, index) => question(from + index))

test('a piece of text never ends within a character', () => {
  // the extra text begins with {"t":" so that an odd or an even start would cut an anchor in two
  for (const lead of ['', 'x']) {
    const rows = bankRows(['1'], { results: { 1: [] }, extra_data: { t: lead + '⚓️🚢'.repeat(200_000) } })
    expect(rows.length).toBeGreaterThan(1)
    expect(rows.every(({ content }) => content.isWellFormed())).toBe(true)
  }
})

test('a bank is read back as it was written, in order; writing it again stores nothing twice', async () => {
  await openStorage('bank-rows')
  const group = ['31', '32']
  const bank = { results: { 31: questions(1, 501), 32: questions(9001, 3) }, extra_data: { downloads: ['a.zip'] } }
  await $store.writeBankRows(group, bank)
  await $store.writeBankRows(['77'], { results: { 77: questions(1, 2) }, extra_data: {} })
  await $store.writeBankRows(group, bank)
  expect(await $store.SELECT_SQL_All({ contentsId: 32, relations: group })).toEqual(bank)

  await expect($store.writeBankRows(group, { results: { 31: [] }, extra_data: {} })).rejects.toThrow()
  expect(await $store.SELECT_SQL_All({ contentsId: 31, relations: group })).toEqual(bank)

  await $store.needDel(group)
  expect((await $store.SELECT_SQL_All({ contentsId: 31, relations: group })).results).toEqual({ 31: [], 32: [] })
  expect((await $store.SELECT_SQL_All({ contentsId: 77 })).results[77]).toHaveLength(2)
})

beforeAll(() => {
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
})
