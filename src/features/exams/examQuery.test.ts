/*
 * Checks how a result's query is turned into the way back, into the same exam once more, and into
 * the bank of its answer sheet. Content '5' is the fallback bank throughout, so a '6' shows that
 * another id took precedence.
 */
import { expect, test } from 'vitest'
import { againQuery, sheetBank, wayBack } from './examQuery'

test.each([
  [{ pageType: 'chongci', tiaoType: 'simplify500' }, 'simplify500', '5'],
  // the paper came from the bank's other half
  [{ pageType: 'chongci' }, 'Machine-test-paper', '6'],
  [{ pageType: 'normal', questionType: '3' }, 'index', undefined],
  [{ pageType: 'normal', questionType: '1', duration: '600' }, 'test-start', '5'],
])('the result of %o leads back to %s', (result, page, id) => {
  // The '6' stands for the selected bank, which only the sprint papers lead back to.
  const [route, query] = wayBack({ content: '5', ...result }, '6')
  expect([route.split('/').at(-1), query?.id]).toEqual([page, id])
})

test('the same exam again: its kind decides which bank keeps the records', () => {
  const result = { id: '0', content: '5', chongciId: '6', otherId: '7' }
  const again = (more: object) => againQuery({ ...result, ...more })
  // The result's own id '0' must not travel on, or it would pass for a bank.
  expect(again({ pageType: 'normal' })).not.toHaveProperty('id')
  expect(again({ pageType: 'chongci' })).toMatchObject({ id: '6', storageId: '6' })
  const set = { simplifyid: '9', highId: '3' }
  expect(again({ pageType: 'chongci', ...set })).toMatchObject({ ...set, otherId: '7' })
  expect([again({ pageType: 'teacher' }), again({ pageType: 'normal', paperType: 'zhenshi' })]).toEqual([
    undefined,
    undefined,
  ])
})

test('small numbers name no bank whose answer sheet could be read', () => {
  expect(['0', '1', '2', undefined, '6'].map((chongciId) => sheetBank({ content: '5', chongciId }))).toEqual([
    '5',
    '5',
    '5',
    '5',
    '6',
  ])
})
