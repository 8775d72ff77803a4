/*
 * Asks the back end for what it keeps of earlier exams, and has a past paper deleted there. Each
 * reader is a single GET whose rows, results or data may be absent from the reply, so callers must
 * do without them. The deletion is the one call that changes something; its check reads the list
 * of past papers again.
 */
import { $http } from '@/common/ajax'
import { $once, isGone } from '@/common/once'
import { userId } from '@/common/session'
import type { EnglishExam } from './records'

type Id = number | string

/** What each of these kinds is called is the back end's. */
const ENGLISH_TESTS = '0,2,4'
/**
 * The bound itself is asked for too: 40 points are in, 39.5 are not.
 */
const LEAST_SHOWN = 40

/**
 * One request for up to 999 exams, the latest end first; no further page is asked for.
 */
export const getEnglishExams = (content: Id) =>
  $http.get<{ results?: EnglishExam[] }>('/services/api/user_exam/', {
    test_type__in: ENGLISH_TESTS,
    user: userId(),
    total_points__gte: LEAST_SHOWN,
    ordering: '-end_date',
    contents: content,
    limit: 999,
  })

export const getRanking = (bank: Id) =>
  $http.get<{ rows?: { name: string; totalPoints: string }[] }>(`/question/scoresRanking/${bank}`)

export interface ScoreSummary {
  avgNum: number
  validNum: number
  examErrNum: number
  correctNum: number
}
export const getScoreSummary = (bank: Id) => $http.get<{ data?: ScoreSummary }>(`/question/selectRankingList/${bank}`)

export interface ScoreRow {
  totalPoints: number | string
  consumTime: string
  startDate: string
  designation: string
}
export const getScoreHistory = (bank: Id) =>
  $http.get<{ rows?: ScoreRow[] }>(`/question/selectGradeRankingList/${bank}`)

export interface PastPaper {
  id: number
  name: string
  totalPoints: string
  subName: string
  startDate: string
  /** The wrong ones and all of them: "3/50" */
  wrongRate: string
  /** From 0 to 1 */
  correct: number
  /** "1" for an English test */
  urlFlag?: string
}
export const getPastPapers = () =>
  $http.get<{ rows?: PastPaper[] }>('/question/selectPreviousTestList', { pageSize: 1000, pageNum: 1 })
/**
 * `isDone` fetches the list anew and looks for the id in it, so the deletion is judged by what the
 * list still holds.
 */
export const deletePastPaper = (id: number) =>
  $once.get(`/question/delPastDue/${id}`, {}, { isDone: () => isGone(getPastPapers(), id) })
