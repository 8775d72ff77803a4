/**
 * The three lists of a bank that the user keeps: what each counts, which selections its counts open, what clearing it
 * empties. The answering screen makes its lists of the same records.
 */
import type { OfflineExamData } from '@/features/answering'

type Ids = readonly (number | string)[]

export interface HubRecords {
  record: Readonly<OfflineExamData>
  collected: Ids
  hidden: Ids
  /** YYYY-MM-DD */
  today: string
}

/** A number on the page, and the selection of the list that it opens. */
interface HubCount {
  type: string
  label: string
  /** Shown beside the label */
  stars?: number
}

interface HubTab {
  id: number
  /** By which an opener asks for it */
  key: string
  name: string
  pageType: 'myError' | 'myCollect' | 'myHide'
  totals: HubCount[]
  parts: HubCount[]
  /** Questions by selection */
  select: (records: HubRecords) => Record<string, Ids>
  clears: { maps: (keyof OfflineExamData)[]; list?: 'collectedQuestionIds' | 'hiddenQuestionIds' }
}

const MOST_ERRORS = 5

const keysOf = (...maps: (object | undefined)[]) => maps.flatMap((map) => Object.keys(map ?? {}))

function byErrors({ errorCounts = {} }: Readonly<OfflineExamData>): Record<string, string[]> {
  const counted = Object.entries(errorCounts).filter(([, count]) => typeof count === 'number')
  const withCount = (wanted: number) => counted.filter(([, count]) => Math.min(count, MOST_ERRORS) === wanted)
  return Object.fromEntries([1, 2, 3, 4, 5].map((count) => [`count_${count}`, withCount(count).map(([id]) => id)]))
}

function byStars({ record: { questionStarMark = {} }, collected }: HubRecords): Record<string, Ids> {
  const starsOf = (id: number | string) => questionStarMark[String(id).trim()] ?? 0
  return {
    collect_mark_none: collected.filter((id) => starsOf(id) !== 4 && starsOf(id) !== 5),
    collect_mark_4: collected.filter((id) => starsOf(id) === 4),
    collect_mark_5: collected.filter((id) => starsOf(id) === 5),
  }
}

export const hubTabs: HubTab[] = [
  {
    id: 1,
    key: 'error',
    name: '错题',
    pageType: 'myError',
    totals: [
      { type: 'total', label: '错题总数' },
      { type: 'today', label: '今日错题' },
    ],
    parts: [
      { type: 'count_5', label: '错5次及以上' },
      { type: 'count_4', label: '错4次' },
      { type: 'count_3', label: '错3次' },
      { type: 'count_2', label: '错2次' },
      { type: 'count_1', label: '错1次' },
    ],
    select: ({ record, today }) => ({
      total: keysOf(record.errorAnswers, record.simplifyerrorAnswers),
      today: keysOf(record.dailyErrors?.[today]),
      ...byErrors(record),
    }),
    // the answers given in the list go too: a question that is wrong again would come up already answered
    clears: { maps: ['errorAnswers', 'dailyErrors', 'simplifyerrorAnswers', 'errorCounts', 'myErrorAnswers'] },
  },
  {
    id: 2,
    key: 'collect',
    name: '收藏',
    pageType: 'myCollect',
    totals: [
      { type: 'total', label: '收藏总数' },
      { type: 'today', label: '今日收藏' },
    ],
    parts: [
      { type: 'collect_mark_none', label: '未分类/1-3星' },
      { type: 'collect_mark_4', label: '较难', stars: 4 },
      { type: 'collect_mark_5', label: '困难', stars: 5 },
    ],
    select: (records) => ({
      total: records.collected,
      today: records.record.dailyCollectQuestions?.[records.today] ?? [],
      ...byStars(records),
    }),
    clears: { maps: ['dailyCollectQuestions', 'collectAnswers'], list: 'collectedQuestionIds' },
  },
  {
    id: 3,
    key: 'yincang',
    name: '隐藏',
    pageType: 'myHide',
    totals: [
      { type: 'total', label: '隐藏总数' },
      { type: 'today', label: '今日隐藏' },
    ],
    parts: [],
    select: ({ record, hidden, today }) => ({
      total: hidden,
      today: record.dailyHiddenQuestions?.[today] ?? [],
    }),
    clears: { maps: ['dailyHiddenQuestions'], list: 'hiddenQuestionIds' },
  },
]

/**
 * How many questions each selection of a tab opens. `known` are those of the bank: an update may have taken back one
 * that the records still name.
 */
export function countQuestions(tab: HubTab, records: HubRecords, known?: ReadonlySet<string>): Record<string, number> {
  const count = (ids: Ids) => {
    const texts = new Set(ids.map((id) => String(id).trim()))
    return known ? [...texts].filter((id) => known.has(id)).length : texts.size
  }
  return Object.fromEntries(Object.entries(tab.select(records)).map(([type, ids]) => [type, count(ids)]))
}
