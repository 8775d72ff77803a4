/*
 * Runs `useSpeaking` on a stubbed recorder and holds each score back, so that the list can be
 * started over while an answer is still being scored.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { SpeechScoreResult } from '@/common/speechScoring'
import { decks } from './decks'
import type { Sounds } from './useSounds'
import { useSpeaking } from './useSpeaking'

vi.mock('@/platform/page', () => ({ onPage: vi.fn(), usePage: vi.fn() }))
vi.mock('@/platform/recorder', () => ({
  MicrophoneRefused: class extends Error {},
  record: async () => ({ finished: Promise.resolve({ sound: new Blob(), address: '', seconds: 2 }) }),
}))

test('a score that comes after the list was started over counts no more', async () => {
  const sounds = { isHeard: () => false, stop() {} } as unknown as Sounds
  const kept: number[] = []
  // Resolvers of the scores still awaited; `say` calls one to let its score arrive.
  const asked: ((score: SpeechScoreResult) => void)[] = []
  const speaking = effectScope(true).run(() =>
    useSpeaking<{ id: number }>({
      row: decks.talk,
      sounds: () => sounds,
      async deliver({ id }, _, signal) {
        const score = await new Promise<SpeechScoreResult>((answer) => asked.push(answer))
        // Stops a late score before it gets into `kept`.
        signal.throwIfAborted()
        kept.push(id)
        return score
      },
    }),
  )
  if (!speaking) throw new Error('no scope')
  const say = async (id: number, meanwhile = async () => {}) => {
    const said = speaking.startRecord({ id })
    // The recording resolves asynchronously, so `meanwhile` must wait until `deliver` has asked
    // for a score.
    await vi.waitFor(() => expect(asked).toHaveLength(1))
    await meanwhile()
    asked.pop()?.({ overall: 80 })
    await said
  }
  await say(1)
  // A restart that yields false still drops the pending score of 2, yet the finished score of 1
  // stays.
  await say(2, async () => void (await speaking.startOver(async () => false)))
  expect([kept, speaking.voiceOf(1).score, speaking.voiceOf(2)]).toMatchObject([
    [1],
    { overall: 80 },
    { state: 'ready' },
  ])
  // One that yields true clears the finished score of 1 as well.
  await say(3, async () => void (await speaking.startOver(async () => true)))
  expect([kept, speaking.voiceOf(1).score, speaking.voiceOf(3).score]).toEqual([[1], undefined, undefined])
})
