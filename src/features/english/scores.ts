/** What is asked of the scoring service for a question, and how its scores read. */
import { plainText } from '@/common/plainText'
import {
  keywordRequest,
  openRequest,
  readingRequest,
  type ScoreRequest,
  type SpeechScoreResult,
} from '@/common/speechScoring'
import type { EnglishCard } from './types'

const KEYWORD_TYPES = [5, 8, 9]
const OPEN_TYPE = 10
const READING_TYPE = 6
export const SPOKEN_TYPES = [...KEYWORD_TYPES, READING_TYPE, OPEN_TYPE]

type Asked = Pick<EnglishCard, 'type' | 'title' | 'note' | 'keywords' | 'reftext'>

/** `rank`: the full marks of an answer that is judged by key words. */
export function requestOf({ type, title, note, keywords, reftext }: Asked, rank = 100): ScoreRequest {
  if (KEYWORD_TYPES.includes(type)) return keywordRequest(keywords, reftext, rank)
  const text = plainText(note) || plainText(title)
  return type === OPEN_TYPE ? openRequest(text) : readingRequest(text)
}

export const bands = [
  { from: 85, name: '优秀', colour: 'excellent' },
  { from: 70, name: '良好', colour: 'good' },
  { from: 55, name: '中等', colour: 'fair' },
  { from: 0, name: '待提高', colour: 'poor' },
] as const

/** Whole bounds: 69.5 is not good yet. */
export const bandOf = (score: number) => bands.find(({ from }) => score >= from) ?? bands[3]

type Figure = [label: string, value: number | undefined, unit: string]

export function figuresOf({ overall, details, fluency, integrity, accuracy }: SpeechScoreResult): Figure[] {
  if (details && !Array.isArray(details)) {
    const { flu, grammar, cnt, pron } = details.multi_dim ?? {}
    return [
      ['总评分：', overall, '分'],
      ['流利度：', flu, '分'],
      ['语法维度：', grammar, '分'],
      ['内容维度：', cnt, '分'],
      ['发音维度：', pron, '次'],
    ]
  }
  return [
    ['流利度：', fluency?.overall, '分'],
    ['完整度：', integrity, '分'],
    ['准确度：', accuracy, '分'],
    ['停\u2003顿：', fluency?.pause, '次'],
    ['语\u2003速：', fluency?.speed, '词/分钟'],
  ]
}

/** The least `overall` for each point, by the content that an open answer belongs to. */
const STEPS_OF_20 = [...Array.from({ length: 19 }, (_, step) => 10 + 4 * step), 90]
const STEPS_OF_10 = [20, 27, 34, 41, 48, 60, 67, 74, 81, 90]
const openSteps: Record<number, number[]> = {
  ...Object.fromEntries([600052, 600064, 600065].map((content) => [content, STEPS_OF_20])),
  ...Object.fromEntries([600054, 600055, 600056, 600057, 600058, 600059].map((content) => [content, STEPS_OF_10])),
}

/** The points of a spoken answer in a mock test; never more than its question has. */
export function speakingPoints(overall: number, { type, points }: { type: number; points: number }, content: number) {
  const steps = type === READING_TYPE ? [70] : type === OPEN_TYPE ? openSteps[content] : undefined
  // an open answer is scored out of 100, whatever it is worth
  const share = type === OPEN_TYPE && points ? (overall * points) / 100 : overall
  const reached = steps ? steps.filter((least) => overall >= least).length : share
  return points ? Math.min(reached, points) : reached
}
