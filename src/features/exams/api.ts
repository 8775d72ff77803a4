import { $http, accepted } from '@/common/ajax'
import { queuesOf } from '@/common/sendQueue'
import { userId } from '@/common/session'
import type { QuestionRecord } from '@/store'
import { PATIENCE } from './attempts'
import { shownPoints } from './sheet'

type Id = number | string

interface PassRateSummary {
  avg_total_points?: number
  avg_10_total_points?: number
  results?: { total_points: number }[]
}

/** What the user's synchronised exams let expect of the next one: their points, and the averages of all and of the last ten. */
export async function getPassRate() {
  const address = '/services/api/get_pass_rate_summary/'
  const { data } = accepted(await $http.post<{ data?: PassRateSummary }>(address, {}, { quiet: true, reads: true }))
  return {
    average: shownPoints(data?.avg_total_points),
    latestAverage: shownPoints(data?.avg_10_total_points),
    points: data?.results?.map(({ total_points }) => shownPoints(total_points)) ?? [],
  }
}

/** The user's own rule for the papers of a bank. */
export const getPaperRule = (bank: Id) =>
  $http.get<{ results?: { rule?: string }[] }>('/services/api/user_test_setting/', { content: bank, user: userId() })

export const savePaperRule = (bank: Id, rule: Record<string, number>) =>
  $http.post('/services/api/create_rule_test_paper/', {
    content_id: bank,
    rule,
    is_manual: Object.keys(rule).length ? 1 : 0,
  })

export interface Section {
  id: number
  name: string
  qnum: number
}

/** In the order of `ordering`, where one is wanted. */
export const getRuleSections = <Row = Section>(bank: Id, ordering?: string) =>
  $http.post<{ data?: Row[] }>('/services/api/section_list/', { content_id: bank, ordering })

/** The same of any bank, whether or not the phone has it. */
export const getSections = (bank: Id) =>
  $http.get<{ rows?: Section[] }>('/question/sectionList', { contentsId: bank, pageNum: 1, pageSize: 1000 })

export const getSprintBank = (bank: Id) =>
  $http.get<{ data?: { updateTime: string; qnum: number } }>(`/question/selectWillTest/${bank}`)

/** The time is in minutes. */
export const getExamRules = (bank: Id) =>
  $http.get<{ data?: { duration: number } }>(`/question/selectExaminationRules/${bank}`)

/** An answer as the back end keeps it. */
export interface SavedAnswer {
  questionId: Id
  userExamId: number
  /** A letter, or the letters of a composite question's parts as JSON text */
  answer: string
  score: number
  /** Seconds left */
  consumTime: number
}

interface Attempt {
  id: number
  contents?: number | null
  /** The answers given so far, in no certain order */
  lastQuestion?: SavedAnswer[] | null
}

/** Begins a class paper, or gives back the attempt that is still open. */
export const beginAttempt = (paper: Id | undefined) =>
  $http.post<{ data?: Attempt }>('/services/api/create_teacher_test/', { paper_id: paper })

/** The questions of an attempt, in the order of the paper, without their texts. */
export const getAttemptSlots = (attempt: number) =>
  $http.post<{ data?: { id: number; answer: string; q_type: number; sprint_count: number }[] }>(
    '/services/api/get_userexam_banks/',
    { exam_id: attempt },
  )

export type AttemptQuestion = QuestionRecord & { titleImg?: string; singleScore?: number | string }

/** Ten questions from this place on. */
export const getAttemptQuestions = (content: Id, attempt: number, from: number) =>
  $http.get<{ data?: AttemptQuestion[] }>(
    `/services/api/select_extracting_question/${content}/${content}/1/${attempt}/${from}`,
    undefined,
    // the clock runs: a call that hangs gives way to another try
    { patience: PATIENCE },
  )

/** The answers to a paper, until the back end has them. `name`: under which the phone keeps those of this kind. */
export const answerQueues = <Saved extends Pick<SavedAnswer, 'questionId'>>(name: string) =>
  queuesOf<Saved>(name, (answer, options) => $http.post('/services/api/function/save_answer/', answer, options), {
    outdated: (aside, { questionId }) => (aside.questionId === questionId ? undefined : aside),
  })
export const classAnswers = answerQueues<SavedAnswer>('classTest')

export interface AttemptResult {
  answer_num: number
  consum_time: number
  total_points: number
  exam_err_num: number
}

/** Hands a paper in. `is_test`: 1 for a quick test of a class, 0 for its other papers. */
export const submitAttempt = <Result = AttemptResult>(attempt: Id, seconds: number, is_test?: 0 | 1) =>
  $http.post<{ data?: Result }>(
    '/services/api/submit_answer/',
    { user_id: userId(), user_exam_id: attempt, is_test, consum_time: seconds },
    // a toast would lie under the dialog that tells the end of the time
    { patience: PATIENCE, noToast: true },
  )
