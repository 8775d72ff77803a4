import { expect, test } from 'vitest'
import { maskCard } from './exposures'

test('readers see the ends of an identity number only', () => {
  expect(maskCard('370202199001011234')).toBe('370***********1234')
  expect(maskCard('370***********1234')).toBe('370***********1234')
  expect(maskCard('')).toBe('')
})
