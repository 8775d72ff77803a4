import { expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { toggleCollected } from './api'
import type { EnglishQuestion } from './types'
import { useSpokenRun } from './useSpokenRun'

vi.mock('./api', async (original) => ({
  ...(await original<typeof import('./api')>()),
  getCollectionPage: async () => ({
    code: 0,
    data: { results: [{ id: 7 } as EnglishQuestion], count: 1, questions: [7] },
  }),
  toggleCollected: vi.fn(),
}))

test('a sentence taken out of its collection by mistake goes back in at the next tap, also after a lost answer', async () => {
  let isIn = true
  vi.mocked(toggleCollected).mockImplementation(async () => {
    isIn = !isIn
    return { code: 0, data: isIn ? 1 : 0 }
  })
  const scope = effectScope()
  const run = scope.run(() =>
    createApp({}).runWithContext(() => useSpokenRun({ query: { collectionType: 'collection' } })),
  ) as ReturnType<typeof useSpokenRun>
  await vi.waitFor(() => expect(run.deck.current.value?.id).toBe(7))
  for (const wanted of [false, true, false]) {
    await run.collectQue()
    expect([isIn, run.deck.current.value?.collected]).toEqual([wanted, wanted])
  }
  // the back end has put it in again, and nobody knows
  isIn = true
  await run.collectQue()
  expect([isIn, run.deck.current.value?.collected]).toEqual([true, true])
  scope.stop()
})
