import { $http } from '@/common/ajax'
import { userId } from '@/common/session'
import type { QuestionRecord } from '@/store'

type Id = number | string

/** A question of a class test with the answer that the student gave. */
type AnsweredQuestion = QuestionRecord & { answer?: unknown }

export const getClassErrors = (testId: Id) =>
  $http.post<{ data?: AnsweredQuestion[] }>('/services/api/get_user_err_question_list/', { id: testId })

export const getClassReview = (testId: Id) =>
  $http.post<{ data?: AnsweredQuestion[] }>('/services/api/get_review_question_list/', { id: testId })

export const getClassPaper = (paperId: Id) =>
  $http.post<{ data?: { results?: QuestionRecord[] } }>('/services/admin/teachers/get_test_teacher_paper_question/', {
    paper_id: paperId,
  })

/** The sprint practice keeps its list, the answers and the place reached on the back end. */
export const getSprintIds = (bankId: Id) =>
  $http.get<{ data?: number[] }>(`/school/english/selectQuestionIdList/${bankId}`)

export const getSprintProgress = (bankId: Id) =>
  $http.get<{ data?: { answerData?: string; errAnswer?: string; currIndex?: number } }>(
    `/school/english/selectHearingSchedule/${bankId}`,
  )

export const getSprintPage = (bankId: Id, offset: number) =>
  $http.get<{ data?: QuestionRecord[] }>(`/question/selectOrderTest/${bankId}/${offset}`)

export const clearAnswers = (contentId: number) =>
  $http.post('/services/api/clear_answer_content_record/', { content_id: contentId })

/** What comes along with every swipe fails without a word. */
const silently = [false, false, false, true, true] as const

/** The newest note of the user on a question. */
export const getNote = (question: Id) =>
  $http.get<{ results?: { id: number; note: string }[] }>(
    '/services/api/user_note/',
    { user: userId(), question, ordering: '-id' },
    ...silently,
  )

export const getComments = (question: Id) =>
  $http.post<{ data?: { results?: unknown[] } }>(
    '/services/api/get_question_comment/',
    { question_id: question, need_is_report: 1, pageNum: 1, pageSize: 1000 },
    ...silently,
  )

export interface KnowledgePoint {
  book_subject: string
  /** HTML */
  content: string
}

export const getKnowledge = (question: Id) =>
  $http.get<{ results?: { point_get: KnowledgePoint }[] }>(
    '/services/api/point_relation_question/',
    { question },
    ...silently,
  )

/** Requests to have this question explained in depth that still wait for their answer. */
export const getOpenBreakings = (question: Id) =>
  $http.get<{ results?: unknown[] }>(
    '/services/api/ai_ask_answer/',
    { user: userId(), status: 0, ask_type: '试题攻破', question },
    ...silently,
  )

export type Explanation = 'jiangjie' | 'fenxi' | 'gonggu' | 'cihui'

export const getExplanation = (question: Id, type: Explanation) =>
  $http.post<{ data?: Partial<Record<Explanation, string>> }>('/services/ai/base/get_ai_question/', {
    question_id: question,
    type,
  })

export const getUserInfo = () => $http.post<{ data?: { is_muted?: number } }>('/services/api/get_user_info/', {})
