import { expect, test } from 'vitest'
import { identityOf, lockedFields } from './identity'

test('half a card fills in what it says, and locks only that', () => {
  const half = identityOf({ name: '', number: '330903199006124517', sex: '女', timelimit: '长期' })
  expect(half).toEqual({ cardNo: '330903199006124517', sex: '0' })
  expect([...lockedFields(0, half)]).toEqual(['sex', 'cardNo'])
  expect(identityOf({ sex: '?' })).toEqual({})
  expect([...lockedFields(null, half)]).toEqual([])
})
