/** Reads the questions of every English list. */
import { decryptTitle } from '@/common/ciphers'
import { parseJson, parseList, parseParts } from '@/common/json'
import type { SpeechScoreResult } from '@/common/speechScoring'
import type { EnglishCard, EnglishOption, EnglishPart, EnglishQuestion, StoredAnswer } from './types'

const LETTERS = ['A', 'B', 'C', 'D']
export const PASSAGE = 7

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** An answer that is in no known form counts as none: it must not take its page with it. */
export function readAnswer(answer: unknown): StoredAnswer {
  if (typeof answer === 'string' && /^[A-D]+$/.test(answer)) return { letter: answer }
  const value = parseJson<unknown>(answer, undefined)
  if (!isRecord(value)) return {}
  if ('overall' in value) return { score: value as unknown as SpeechScoreResult }
  const letters = Object.entries(value).filter(([, letter]) => typeof letter === 'string' && letter)
  return letters.length ? { parts: Object.fromEntries(letters) as Record<string, string> } : {}
}

function optionOf(letter: string, value: unknown): EnglishOption {
  if (!isRecord(value)) return { option: letter, value: String(value ?? '') }
  return { option: letter, value: String(value.text ?? ''), sound: String(value.audio ?? '') }
}

function optionsOf(option: unknown): EnglishOption[] {
  const values = parseJson<Record<string, unknown>>(option, {})
  return LETTERS.filter((letter) => values[letter]).map((letter) => optionOf(letter, values[letter]))
}

interface PartRecord {
  id: number | string
  title?: string
  hide_title?: string
  audio_url?: string
  option?: unknown
  rightkey?: unknown
}
const partOf = ({ id, title, hide_title, audio_url, option, rightkey }: PartRecord): EnglishPart => ({
  id,
  title: title ?? '',
  hidden: hide_title ?? '',
  sound: audio_url ?? '',
  options: parseList<{ option: string; value: unknown }>(option).map(({ option, value }) => optionOf(option, value)),
  rightkey: String(rightkey ?? ''),
})

/** `plain`: the list comes with titles that are not enciphered. */
export function readQuestion(record: EnglishQuestion, { plain = false } = {}): EnglishCard {
  const type = Number(record.type)
  const title = record.title ?? ''
  return {
    id: record.id,
    type,
    title: plain ? title : decryptTitle(title),
    note: record.note ?? '',
    picture: record.title_img || record.titleImg || '',
    sounds: [record.audio_url || record.audioUrl || '', record.audio_url2 || record.audioUrl2 || ''],
    tips: record.tips ?? '',
    tipsSound: record.answer_audio ?? '',
    expandTitle: record.expand_title ?? '',
    expandContent: record.expand_content ?? '',
    options: optionsOf(record.option),
    rightkey: String(record.rightkey ?? ''),
    analysis: record.analysis ?? '',
    aiAnalysis: record.ai_analysis ?? '',
    keywords: record.keywords,
    reftext: record.reftext,
    mustBeRight: Number(record.must_be_right) === 1,
    parts: type === PASSAGE ? parseParts<PartRecord>(record.children).map(partOf) : [],
    collected: Number(record.status) === 1,
    stored: readAnswer(record.answer),
    points: Number(record.singleScore) || 0,
  }
}
