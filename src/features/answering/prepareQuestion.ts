/** Turns a stored question into what the card shows: deciphered, parsed, pictures local. */
import { decryptTitle } from '@/common/ciphers'
import { parseJson, parseList, parseParts } from '@/common/json'
import type { QuestionRecord } from '@/store'
import type { PreparedQuestion, SubQuestion } from './types'

const LETTERS = ['A', 'B', 'C', 'D']

/** A rate as it is stored, cut (not rounded) to four decimals. */
function cutRate(...rates: unknown[]): string {
  const rate = rates.find((value) => Number(value))
  return rate === undefined ? '0' : String(rate).replace(/(\.\d{4})\d+$/, '$1')
}

function optionsOf(option: unknown): PreparedQuestion['options'] {
  const texts = parseJson<Record<string, unknown>>(option, {})
  return LETTERS.map((letter) => ({ option: letter, value: String(texts[letter] ?? '') })).filter(({ value }) => value)
}

/** Hyphens stand for an explanation that is still to be written. */
const explanation = (text: unknown): string => (/^\s*-*\s*$/.test(String(text ?? '')) ? '' : String(text))

function partsOf(children: unknown): SubQuestion[] {
  return parseParts<SubQuestion>(children).map((part) => ({
    ...part,
    title: String(part.title ?? ''),
    option: parseList<SubQuestion['option'][0]>(part.option).map(({ option, value }) => ({
      option,
      value: String(value ?? ''),
    })),
    rightkey: String(part.rightkey ?? ''),
    analysis: explanation(part.analysis),
  }))
}

const prepared = new WeakMap<QuestionRecord, PreparedQuestion>()

/** Done when the question is first needed, and kept for as long as its bank is loaded. */
export function prepareQuestion(record: QuestionRecord): PreparedQuestion {
  const known = prepared.get(record)
  if (known) return known
  const question: PreparedQuestion = {
    id: record.id,
    type: Number(record.type),
    title: decryptTitle(record.title ?? ''),
    title_img: record.title_img ?? '',
    options: optionsOf(record.option),
    rightkey: String(record.rightkey ?? ''),
    analysis: explanation(record.ai_analysis),
    star: Number(record.star) || 0,
    errorRate: cutRate(record.error_rate, record.errorRate),
    children: Number(record.type) === 7 ? partsOf(record.children) : [],
  }
  prepared.set(record, question)
  return question
}
