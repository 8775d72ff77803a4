/** Texts that are read after a speaker, and what a shipowner asks. */
import { readFileSync } from 'node:fs'

const read = (name: string) => readFileSync(new URL(`./${name}.txt`, import.meta.url), 'utf8')
const rowsOf = (text: string) =>
  text
    .split('\n')
    .filter((line) => line.includes(' | '))
    .map((line) => line.split(' | '))

/** By chapter: a sentence and what it means */
export const sentences = () =>
  read('sentences')
    .split('\n[')
    .slice(1)
    .map((block) => ({ name: block.split(']')[0] ?? '', rows: rowsOf(block) as [text: string, meaning: string][] }))

/** A question, what it means, and how one may answer */
export const interview = () => rowsOf(read('interview')) as [question: string, meaning: string, answer: string][]
