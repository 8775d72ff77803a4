import { $http, type ApiResponse, accepted, type CallOptions, done } from '@/common/ajax'
import { $once } from '@/common/once'
import { queuesOf, SOON } from '@/common/sendQueue'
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

export const getWordSummary = (options?: CallOptions) =>
  $http.post<{ data?: WordSummary }>('/services/api/get_user_english_word_summary/', {}, options)

/** The days on which enough words were learnt. */
export const getStudyDays = (options?: CallOptions) =>
  $http.get<{ results?: { plan_date: string }[] }>(
    '/services/api/study_plan/',
    { user: userId(), limit: 9999 },
    options,
  )

export interface Collection {
  name: string
  question_count: number
  content_id: number
}
export const getCollections = (exam: string | number, interview: string | number, options: CallOptions = {}) =>
  $http.post<{ data?: { results?: Collection[]; count?: number } }>(
    '/services/api/get_english_collection_info/',
    { exam_content_id: exam, interview_content_id: interview },
    { reads: true, ...options },
  )

export interface WordRecord {
  id: number
  name_en: string
  name?: string
  symbol?: string
  /** File names */
  img?: string
  src_tts?: string
  baidu?: { part?: string; means?: string[] }[]
  /** The last score, as JSON text */
  answer?: unknown
}

interface WordListRequest {
  action?: string
  limit: number
  offset?: number
  /** Searches all words */
  name?: string
}
export const getWordList = (wanted: WordListRequest) =>
  $http.post<{ data?: { results?: WordRecord[]; count?: number } }>('/services/api/get_user_english_word_list/', wanted)

export const getWord = (id: string) =>
  $http.get<{ results?: WordRecord[] }>('/services/api/english_word/', { id, limit: 999 })

/** Whether the user has hidden or collected a word; no record where neither was ever done. */
export const getWordState = (word: number) =>
  $http.get<{ results?: { is_hide: number; is_collect: number }[] }>(
    '/services/api/user_english_word/',
    { user: userId(), word },
    { quiet: true },
  )

export const markWord = (word: number, action: 'is_hide' | 'is_collect', on: boolean) =>
  $http.post<{ data?: { is_hide: number; is_collect: number } }>(
    '/services/api/modify_user_english_word/',
    { word_id: word, action, status: on ? 1 : 0 },
    { patience: 15_000 },
  )

interface WordScore {
  word_id: number
  action: 'is_learn' | 'is_review'
  status: 1
  answer: string
}
/** Learnt without a network, a word counts as soon as there is one. */
export const wordScores = queuesOf<WordScore>(
  'wordScores',
  (score, options) => $http.post('/services/api/modify_user_english_word/', score, options),
  {
    outdated(aside, { word_id, action, answer }) {
      if (aside.word_id !== word_id) return aside
      // learnt and reviewed are two marks of a word, which has one score
      return aside.action === action ? undefined : { ...aside, answer }
    },
  },
)

/** Lets the review begin anew. Scores that could not be saved before would mark the new one. */
export async function clearReview(): Promise<ApiResponse> {
  const queue = wordScores()
  await queue.flush(SOON)
  const reply = await $http.post(
    '/services/api/clear_user_english_word/',
    { action: 'is_review' },
    { patience: 15_000 },
  )
  if (done(reply)) queue.clear(({ action }) => action === 'is_review')
  return reply
}

export const clearCollections = (exam: string, interview: string) =>
  $once.post(
    '/services/api/clear_english_collection/',
    { content_id: exam, interview_content_id: interview },
    { isDone: async () => accepted(await getCollections(exam, interview)).data?.count === 0 },
  )

/** A text read aloud, as an address. */
export const getSpokenText = (text: string) =>
  $http.post<{ data?: { trans_result?: { src_tts?: string }[] } }>('/services/api/baidu_trans_api/', { query: text })
