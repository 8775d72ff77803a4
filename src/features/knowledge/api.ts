import { $http, accepted } from '@/common/ajax'
import type { ListReply } from '@/common/listReply'
import { withNumbers } from '@/common/numbers'
import { $once } from '@/common/once'
import { userId } from '@/common/session'
import type { Book, Chapter, ExaminationPoint, KnowledgePoint, LinkedQuestion, Outline } from './types'

type Id = number | string

/** All rows of a list that the back end would otherwise send in pieces */
const ALL = 999

/** The books for a group of ranks; of all groups without one. */
export const getBooks = (rank: string, limit: number) =>
  $http.get<{ data?: { results?: Book[] } }>('/services/api/get_knowledge_book_list/', { rank, limit })

export const getBook = (id: Id) =>
  $http.get<{ results?: Book[] }>('/services/api/knowledge_book/', { id, need_extra: 1 })

export const getChapters = (rank: string, subject: string) =>
  $http.get<ListReply<Chapter>>('/services/api/knowledge_chapter/', {
    book__category__icontains: rank,
    book__subject__icontains: subject,
    ordering: 'id',
    limit: ALL,
  })

export const getExaminationPoints = (part: Id) =>
  $http.get<ListReply<ExaminationPoint>>('/services/api/examination_points/', { part, ordering: 'id', limit: ALL })

export const getOutline = (examinationPoint: Id) =>
  $http.get<Outline>(`/services/api/examination_points/${examinationPoint}/`)

/** Of a book or of one examination point; all of them where no piece is named. */
export const getPoints = (of: { point__book: Id } | { point: Id }, piece?: { offset: number; limit: number }) =>
  $http.get<ListReply<KnowledgePoint>>('/services/api/knowledge_points/', { ...of, need_extra: 1, ...piece })

export const getPoint = (id: Id) =>
  $http.get<KnowledgePoint>(`/services/api/knowledge_points/${id}/`, { need_extra: 1 })

/** In reading order. Some tell how the user answered the questions on them. */
export const getPointIds = (of: { book_id: Id } | { point_id: Id }) =>
  $http.post<{ data?: { ids?: { id: number; status?: number }[] } }>('/services/api/get_knowledge_points_id_list/', of)

export interface PointInfo {
  point_id: number
  is_collection: boolean
  relation_question_count: number
}
export const getPointInfo = (point_id: Id) =>
  $http.post<{ data?: PointInfo }>('/services/api/get_knowledge_point_info/', { point_id })

export const getLinkedQuestions = (point: Id) =>
  $http.get<ListReply<LinkedQuestion>>('/services/api/point_relation_question/', { point, limit: ALL })

/** Collects a point, or takes it off the collection; the answer tells which. */
export const toggleCollected = (point_id: Id) =>
  $http.post<{ data?: 'add' | 'cancel' }>(
    '/services/api/user_collection_knowledge/',
    { point_id },
    { patience: 15_000 },
  )

interface ListedPoint extends KnowledgePoint {
  browse_count?: number
  collection_count?: number
}
/** Of every book for this rank. */
export const searchPoints = (rank: string, search: string, { offset, size }: { offset: number; size: number }) =>
  $http.get<ListReply<ListedPoint>>('/services/api/get_knowledge_points_list/', { rank, search, limit: size, offset })

export interface CollectedPoint {
  point_get: KnowledgePoint
  relation_question_count: number
}
export const getCollectedPoints = () =>
  $http.get<ListReply<CollectedPoint>>('/services/api/user_collect_points/', {
    user: userId(),
    ordering: '-id',
    limit: ALL,
  })

export interface Article {
  id: number
  title: string
  /** With commas between them, as the key words */
  label?: string | null
  keyword?: string | null
  /** HTML */
  content?: string | null
  /** Its path on the image host */
  pic?: string | null
  questionCount: number
  likeCount: number
  /** 1: the user has done so */
  likeStatus: number
  collectStatus: number
}
export const getArticle = (id: Id) =>
  withNumbers($http.get<{ data?: Article }>(`/article/getArticleInfo/${id}`), 'likeStatus', 'collectStatus')

export const getArticleQuestions = (id: Id) =>
  $http.get<{ data?: { id: number; title: string }[] }>(`/article/getArticleQuestionList/${id}`)

export const countReading = (id: Id) => $http.post(`/article/addBrowseCount/${id}`, {}, { quiet: true })

type Mark = 'likeStatus' | 'collectStatus'
const marks = { likeStatus: '/article/setGiveThumb', collectStatus: '/article/setUserArticle' }
export const markArticle = (articleId: Id, mark: Mark, status: 0 | 1) =>
  $once.post(
    marks[mark],
    { status, articleId },
    { isDone: async () => accepted(await getArticle(articleId)).data?.[mark] === status },
  )
