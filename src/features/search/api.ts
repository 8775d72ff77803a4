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
  const { code, msg, data } = await $http.post<{
    data?: { total?: { value: number }; data?: { id: number; sourceAsMap: { title?: string } }[] }
  }>(`/search/list?pageNum=${page}&pageSize=${size}`, { keyword, pageNum: page, type: 'question' }, { noAuth: true })
  const rows = data?.data?.map(({ id, sourceAsMap }) => ({ id, title: sourceAsMap.title ?? '' }))
  return { code, msg, data: { rows, total: data?.total?.value } }
}

export const searchPoints = (search: string, { offset, size }: Wanted) =>
  $http.get<ListReply<PointHit>>('/services/api/knowledge_points_search/', {
    search,
    limit: size,
    // the first rows are asked for without it
    offset: offset || undefined,
  })

export const searchWords = (name: string, { size }: Wanted) =>
  $http.post<ListReply<Word>>('/services/api/get_user_english_word_list/', { limit: size, action: 'all', name })
