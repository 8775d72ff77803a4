/** Texts that are heard: read aloud once by `scripts/speak.mjs`, and kept beside this file. */
import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { messages } from './listening.ts'
import { interview, sentences } from './readingTexts.ts'
import { shipWords } from './shipWords.ts'
import { talks } from './talks.ts'

const folder = new URL('./sounds/', import.meta.url)

/** The file name of a text that is read aloud. */
export const soundOf = (text: string): string =>
  `speech-${createHash('md5').update(text).digest('hex').slice(0, 10)}.mp3`

/** Everything that needs a sound. */
export const heardTexts = (): string[] => [
  ...new Set([
    ...messages().flatMap(({ text, questions }) => [text, ...questions.map(({ title }) => title)]),
    ...sentences().flatMap(({ rows }) => rows.map(([text]) => text)),
    ...interview().flatMap(([question, , answer]) => [question, answer]),
    ...shipWords().all.map(({ name_en }) => name_en),
    ...talks.flatMap(({ heard, text, answers = [] }) => (heard ? [text, ...answers.slice(0, 1)] : [])),
  ]),
]

export async function readSound(name: string): Promise<Buffer | undefined> {
  const file = new URL(name, folder)
  return /^speech-\w+\.mp3$/.test(name) && existsSync(file) ? readFile(file) : undefined
}
