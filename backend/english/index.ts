/** English listening and conversation: chapters, timed tests, what the users have collected. */
import type { Routes } from '../shared/server.ts'
import { spokenPractice } from './practice.ts'
import { spokenTests } from './tests.ts'

export function english(env: Record<string, string>): Routes {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  return {
    ...spokenPractice(titleKey),
    ...spokenTests(titleKey),
  }
}
