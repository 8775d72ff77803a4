import { $http, accepted } from '@/common/ajax'
import { $once, isGone } from '@/common/once'
import type { Basics } from './basics'
import type { Answer, Problem } from './questions'

const masked = { showLoading: true }

export const countPeople = () => $http.get<{ data?: number }>('/personal/getEvaluationCount')
export const countQuestions = () => $http.get<{ data?: number }>('/personal/getEvaluationProblemCount')

export const getBasics = () => $http.get<{ data?: Partial<Basics> | null }>('/personal/getEvaluationRecordInfo')
/** Begins a new assessment; its `id` goes with the answers. */
export const saveBasics = (basics: Basics) =>
  $once.post<{ data: { id: number } }>('/personal/updEvaluationRecord', basics, masked)
export const getQuestions = () => $http.get<{ data?: Problem[] | null }>('/personal/getEvaluationProblemList')
export const sendAnswers = (recordId: number, list: Answer[]) =>
  $once.post(
    '/personal/addUserProblemOption',
    { recordId, list },
    // what has answers has scores
    { ...masked, isDone: async () => Boolean(accepted(await getScores(recordId)).data?.length) },
  )

export interface AssessmentRecord {
  id: number
  creationTime: string
}
export const getAssessments = () => $http.get<{ data?: AssessmentRecord[] | null }>('/personal/getEvaluationList')
export const deleteAssessment = (id: number) =>
  $once.delete(`/personal/delEvaluationRecord/${id}`, {}, { ...masked, isDone: () => isGone(getAssessments(), id) })

interface Score {
  problemType: string
  /** From 0 to 100 */
  score: number
}
export interface Result {
  problemType: string
  result: string
}
export const getReport = (id: string) =>
  $http.get<{ data?: { userName: string; creationTime: string } | null }>(`/personal/getUserEvaluation/${id}`)
export const getScores = (id: string | number) =>
  $http.get<{ data?: Score[] | null }>(`/personal/getUserEvaluationScore/${id}`)
export const getResults = (id: string) =>
  $http.get<{ data?: Result[] | null }>(`/personal/getUserEvaluationScoreList/${id}`)
