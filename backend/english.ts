/** English listening and conversation: chapters, timed tests, what the users have collected. */
import type { Routes } from './server.ts'
import { spokenPractice } from './spoken-english/practice.ts'
import { spokenTests } from './spoken-english/tests.ts'

export function english(env: Record<string, string>): Routes {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  return {
    ...spokenPractice(titleKey),
    ...spokenTests(titleKey),
  }
}
