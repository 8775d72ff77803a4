import { $http, type ApiResponse } from '@/common/ajax'
import { withoutDeleted } from '@/common/deletedNotes'
import { $once } from '@/common/once'
import { getNotesOn } from '@/common/userApi'
import { listExchanges } from '@/features/assistant'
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

interface BackEndList {
  getIds(bankId: Id): Promise<ApiResponse<{ data?: number[] }>>
  getPage(bankId: Id, offset: number): Promise<ApiResponse<{ data?: QuestionRecord[] }>>
  /** `isOut`: whether the list is without it by now */
  remove?(question: Id, isOut: () => Promise<boolean>): Promise<ApiResponse>
}

export const backEndLists: Record<'chongci' | 'myError' | 'myCollect', BackEndList> = {
  /** The sprint practice, whose answers and place are kept there too */
  chongci: {
    getIds: (bankId) => $http.get(`/school/english/selectQuestionIdList/${bankId}`),
    getPage: (bankId, offset) => $http.get(`/question/selectOrderTest/${bankId}/${offset}`),
  },
  myError: {
    getIds: (bankId) => $http.get('/services/api/my_error_questions/', { content_id: bankId }),
    getPage: (bankId, offset) => $http.get(`/question/getMyWrongTopic/${bankId}/${offset}`),
    remove: (question, isOut) =>
      $once.delete(`/question/clearMyWrongQuestionAndCorrectAnswer/${question}`, {}, { isDone: isOut }),
  },
  myCollect: {
    getIds: (bankId) => $http.get(`/question/myCollectQuestionId/${bankId}`),
    getPage: (bankId, offset) => $http.get(`/question/selectCollectQuestionTest/${bankId}/${offset}`),
    remove: (question, isOut) => $once.post(`/question/closeQuestionCollect/${question}`, {}, { isDone: isOut }),
  },
}

export const getSprintProgress = (bankId: Id) =>
  $http.get<{ data?: { answerData?: string; errAnswer?: string; currIndex?: number } }>(
    `/school/english/selectHearingSchedule/${bankId}`,
  )

/** Clears the answers of one of the lists that are made of question kinds. */
export const clearListAnswers = (kind: string, bankId: Id) =>
  $http.post('/services/api/function/reset_user_all_answer/', { type: `${kind}_${bankId}` })

export const clearAnswers = (contentId: number) =>
  $http.post('/services/api/clear_answer_content_record/', { content_id: contentId })

/** What comes along with every swipe fails without a word. */
const silently = { quiet: true }

/** The newest note of the user on a question. */
export async function getNote(question: Id) {
  const { results } = await getNotesOn<{ id: number; note: string; question: number }>(question, silently)
  return { results: results && withoutDeleted(results) }
}

export interface KnowledgePoint {
  book_subject: string
  /** HTML */
  content: string
}

export const getKnowledge = (question: Id) =>
  $http.get<{ results?: { point_get: KnowledgePoint }[] }>(
    '/services/api/point_relation_question/',
    { question },
    silently,
  )

/** Requests to have this question explained in depth that still wait for their answer. */
export const getOpenBreakings = (question: Id) => listExchanges({ status: 0, ask_type: '试题攻破', question }, silently)

export type Explanation = 'jiangjie' | 'fenxi' | 'gonggu' | 'cihui'

export const getExplanation = (question: Id, type: Explanation) =>
  $http.post<{ data?: Partial<Record<Explanation, string>> }>(
    '/services/ai/base/get_ai_question/',
    { question_id: question, type },
    { patience: 15_000 },
  )
