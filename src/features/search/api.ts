import { $http } from '@/common/ajax'
import type { ListReply } from '@/common/listReply'
import type { Wanted } from '@/components/paged-list/usePaged'
import type { KnowledgePoint } from '@/features/knowledge'

interface QuestionHit {
  id: number
  title: string
}

interface PointHit extends KnowledgePoint {
  relation_question_count: number
}

export interface Word {
  id: number
  name_en: string
  /** Its meaning */
  name: string
  /** The address of its sound, whole or on the image host */
  src_tts?: string | null
}

export async function searchQuestions(keyword: string, { page, size }: Wanted): Promise<ListReply<QuestionHit>> {
  const reply = await $http.post<{
    data?: { total?: { value: number }; data?: { id: number; sourceAsMap?: { title?: string } | null }[] }
  }>(`/search/list?pageNum=${page}&pageSize=${size}`, { keyword, pageNum: page, type: 'question' }, { noAuth: true })
  // where nothing is found, the list may be missing
  const rows = (reply.data?.data ?? []).map(({ id, sourceAsMap }) => ({ id, title: sourceAsMap?.title ?? '' }))
  return { ...reply, data: { rows, total: reply.data?.total?.value } }
}

export async function searchPoints(search: string, { offset, size }: Wanted): Promise<ListReply<PointHit>> {
  const reply = await $http.get<{ results?: PointHit[]; count?: number }>('/services/api/knowledge_points_search/', {
    search,
    limit: size,
    // the first rows are asked for without it
    offset: offset || undefined,
  })
  return { ...reply, results: reply.results ?? [] }
}

export async function searchWords(name: string, { size }: Wanted): Promise<ListReply<Word>> {
  const wanted = { limit: size, action: 'all', name }
  const reply = await $http.post<{ data?: { results?: Word[] } }>('/services/api/get_user_english_word_list/', wanted)
  return { ...reply, data: { results: reply.data?.results ?? [] } }
}
