/*
 * Checks the zoom buttons from the starting size up to both ends.
 */
import { expect, test } from 'vitest'
import { larger, START, sizesAt, smaller } from './zoom'

test('the size that the exam starts with lies between two others; no button leads back to it, nor beyond the ends', () => {
  const sizes = (...steps: ((step: number) => number)[]) =>
    sizesAt(steps.reduce((at, step) => step(at), START)).question
  // From 3.5 the next step is 4, which is 1.3rem.
  expect(sizes(larger)).toContain('1.3rem')
  // Back from 4 comes 3, not the 3.5 of the start.
  expect(sizes(larger, smaller)).toContain('1.2rem')
  expect(sizes(...Array(9).fill(larger))).toContain('1.6rem')
  expect(sizes(...Array(9).fill(smaller))).toContain('0.9rem')
})
