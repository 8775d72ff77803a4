import { $http, type CallOptions } from '@/common/ajax'
import { userId } from '@/common/session'

/** How far the user is with the words of the rank; a count may be missing. */
export interface WordSummary {
  learn_count?: number
  word_count?: number
  left_count?: number
  hide_count?: number
  collect_count?: number
  today_learn_count?: number
  day_count?: number
  total_learn_count?: number
}

export const getWordSummary = (options: CallOptions) =>
  $http.post<{ data?: WordSummary }>('/services/api/get_user_english_word_summary/', {}, options)

/** The days on which enough words were learnt. */
export const getStudyDays = (options: CallOptions) =>
  $http.get<{ results?: { plan_date: string }[] }>(
    '/services/api/study_plan/',
    { user: userId(), limit: 9999 },
    options,
  )

/** Lets the review begin anew. */
export const clearReview = () => $http.post('/services/api/clear_user_english_word/', { action: 'is_review' })

export interface Collection {
  name: string
  question_count: number
  content_id: number
}
export const getCollections = (exam: string | number, interview: string | number, options: CallOptions = {}) =>
  $http.post<{ data?: { results?: Collection[]; count?: number } }>(
    '/services/api/get_english_collection_info/',
    { exam_content_id: exam, interview_content_id: interview },
    options,
  )
