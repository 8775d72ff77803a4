/*
 * Scores real sound files against the text of the first message, to hold that markReading tells a
 * full reading from a short one and from silence.
 */
import { expect, test } from 'vitest'
import { messages } from './listening.ts'
import { listen, markReading } from './scoring.ts'
import { readSound, soundOf } from './sounds.ts'

test('a score depends on what was said: all of a text, a part of it, or nothing', async () => {
  const { text = '', questions = [] } = messages()[0] ?? {}
  const spoken = await readSound(soundOf(text))
  const short = await readSound(soundOf(questions[1]?.title ?? ''))
  if (!spoken || !short) throw new Error('no sounds')
  // 5000 zero bytes stand for silence, which must score exactly 0.
  const [whole, part, silence] = [spoken, short, Buffer.alloc(5000)].map(
    (mp3) => markReading(text, listen(mp3)).overall,
  )
  expect(whole).toBeGreaterThan(75)
  expect(part).toBeLessThan(60)
  expect(silence).toBe(0)
})
