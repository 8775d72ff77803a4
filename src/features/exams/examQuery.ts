/** The query that travels with an exam: from its opener to the engine, to the result, to the review and back. */
import type { Reviewed } from '@/features/answering/routes'
import { routes as classes } from '@/features/classes/routes'
import { routes as practiceHubs } from '@/features/home/routes'
import type { Query, QueryValues, Route } from '@/platform/pageStack'
import { homeRoute } from '@/routes'
import { QUICK, routes } from './routes'
import type { ExamResult, PaperStandard } from './types'

const HOUR = 3600

export interface ExamRequest {
  /** Drawn by the official standard or from the whole bank, listed question by question, or drawn from the sprint set */
  kind: 'normal' | 'quick' | 'listed' | 'sprintSet'
  /** The bank part whose exam it is */
  content: string
  /** The part that its questions come from */
  part: string
  /** The bank under whose records it stands */
  storageId: string
  num: number
  /** Seconds */
  duration: number
  total: number
  passMark: number | null
  /** The least `sprint_count` of the sprint set, or else the set that tells it */
  highId?: string
  simplifyid?: string
  paperId: number
  /** Sat in the exam room: one that was broken off goes on there alone */
  inRoom?: true
}

/** 0, or no number at all, is none. */
const firstNumber = (...values: unknown[]) => values.map(Number).find(Boolean)

/** Seconds; an hour where the opener named none. */
export const durationOf = ({ duration = '' }: Query): number => Number.parseInt(duration, 10) || HOUR

/** The quick test belongs to the home tab. */
export const isQuick = ({ questionType }: Query): boolean => questionType === String(QUICK)

function kindOf({ pageType, questionType, id }: Query): ExamRequest['kind'] {
  if (pageType !== 'chongci') return isQuick({ questionType }) ? 'quick' : 'normal'
  if (questionType !== '1') return 'sprintSet'
  // without the bank that its list belongs to, a sprint paper is an exam like any other
  return id ? 'listed' : 'normal'
}

/** What the opener left out is filled in from the bank's paper standard. */
export function readRequest(query: Query, standard?: PaperStandard): ExamRequest {
  const { content = '', otherId, id, highId, simplifyid } = query
  const kind = kindOf(query)
  return {
    kind,
    content,
    part: otherId ?? content,
    storageId: (kind === 'listed' && id) || content,
    num: firstNumber(query.num, standard?.qnum) ?? 0,
    duration: durationOf(query),
    total: firstNumber(query.total_score, standard?.total_score) ?? 100,
    passMark: firstNumber(query.customs_score, standard?.customs_score) ?? null,
    highId,
    simplifyid,
    paperId: firstNumber(query.paperId, otherId, content) ?? 0,
  }
}

/** What the result page is opened with after an exam on the phone. */
export function resultQuery(query: Query, request: ExamRequest, result: ExamResult, name?: string): QueryValues {
  return {
    id: 0,
    customs_score: result.customsScore,
    total_score: result.total_score,
    num: result.totalCount,
    content: query.content,
    duration: request.duration,
    questionType: query.questionType,
    score: result.score,
    errorNum: result.errorCount,
    paperId: query.paperId,
    real_id: query.real_id,
    simplifyid: query.simplifyid,
    highId: query.highId,
    tiaoType: query.tiaoType,
    pageType: query.pageType,
    name: query.name ?? name,
    otherId: query.otherId,
    chongciId: query.id,
  }
}

const pick = (query: Query, keys: string[]): QueryValues => Object.fromEntries(keys.map((key) => [key, query[key]]))

const SAME = [
  'content',
  'questionType',
  'num',
  'customs_score',
  'total_score',
  'duration',
  'pageType',
  'paperId',
  'name',
  'tiaoType',
]

/** The same exam once more, from its result; none for papers that can be taken once. */
export function againQuery(result: Query): QueryValues | undefined {
  const { pageType, paperType, simplifyid, chongciId } = result
  if (paperType === 'zhenshi') return undefined
  if (pageType === 'normal') return pick(result, [...SAME, 'real_id'])
  if (pageType !== 'chongci') return undefined
  if (simplifyid) return pick(result, [...SAME, 'id', 'simplifyid', 'highId', 'otherId'])
  return { ...pick(result, SAME), id: chongciId, storageId: chongciId }
}

/** The wrong questions of an exam, or all of them, in the answering screen. */
export function reviewQuery(result: Query, pageType: Reviewed): QueryValues {
  return {
    testId: result.id,
    num: pageType === 'viewError' ? result.errorNum : result.num,
    pageType,
    qtype: result.pageType,
    id: result.content,
    storageId: result.chongciId,
    ...pick(result, ['name', 'paperType', 'otherId', 'questionType', 'tiaoType']),
  }
}

/** The bank whose answer sheet belongs to a result: small numbers are no banks. */
export const sheetBank = ({ chongciId = '', content }: Query): string | undefined =>
  [0, 1, 2].includes(Number(chongciId)) ? content : chongciId

/** Where the result page leads back to. `bankId` is the selected bank, `classList` what the class papers left behind. */
export function wayBack(result: Query, bankId?: string, classList: QueryValues = {}): [route: Route, QueryValues?] {
  const { pageType, tiaoType, content } = result
  if (pageType === 'chongci' && tiaoType === 'simplify500') return [routes.sprintSet, { id: content }]
  // a paper may come from the bank's other half, which keeps no records
  if (pageType === 'chongci') return [practiceHubs.sprintPapers, { id: bankId ?? content }]
  if (pageType === 'teacher') return [classes.papers, classList]
  return isQuick(result) ? [homeRoute] : [routes.mockHome, { id: content }]
}
