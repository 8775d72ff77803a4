/** Everything English: listening and conversation, timed tests, courses, words, and the service that scores speech. */
import type { Routes } from '../shared/server.ts'
import { englishRanks } from './englishRanks.ts'
import { improvement } from './improvement.ts'
import { spokenTests } from './mockTests.ts'
import { spokenPractice } from './practice.ts'
import { scoring } from './scoring.ts'
import { vocabulary } from './vocabulary.ts'

export function english(env: Record<string, string>): Routes[] {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  return [englishRanks(), improvement(), scoring(), spokenPractice(titleKey), spokenTests(titleKey), vocabulary()]
}
