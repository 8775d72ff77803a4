/** Messages that are heard, each with its questions, written as cases of a question bank. */
import { readFileSync } from 'node:fs'
import { type Item, parseBank } from '../banks/parseBank.ts'

interface Message {
  chapter: number
  text: string
  questions: Item[]
}

const FILE = 'listening.txt'
const read = () => parseBank(readFileSync(new URL(`./${FILE}`, import.meta.url), 'utf8'), FILE)
let bank: ReturnType<typeof read> | undefined

function listeningBank() {
  bank ??= read()
  return bank
}

export const messages = (): Message[] =>
  listeningBank().questions.map(({ chapter, title, parts }) => ({ chapter, text: title, questions: parts }))
