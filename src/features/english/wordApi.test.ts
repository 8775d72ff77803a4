/*
 * Checks that a learn score the back end refuses stays queued and takes over the answer of a later
 * review of the same word.
 */
import { expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { wordScores } from './wordApi'

test('a word still counts as learnt where its review arrived first, with the newer score', async () => {
  await openStorage('words')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(window, 'fetch').mockImplementation(async (_, call) => {
    // The body names its action, so the learn score fails while the review gets through.
    return new Response('{}', { status: String(call?.body).includes('is_learn') ? 500 : 200 })
  })
  const queue = wordScores()
  queue.add({ word_id: 5, action: 'is_learn', status: 1, answer: 'old' })
  queue.add({ word_id: 5, action: 'is_review', status: 1, answer: 'new' })
  await queue.flush()
  expect(queue.waiting).toEqual([{ word_id: 5, action: 'is_learn', status: 1, answer: 'new' }])
})
