import { $http } from '@/common/ajax'

type Id = number | string

/** A chapter of the sentence course, or a set that is read after a speaker. */
export interface CourseNode {
  id: number
  name: string
  qnum: number
  /** How many of them are practised */
  progress?: number
  parent1?: { id: Id }
  /** A badge, and a line below the name */
  title?: string
  sub_title?: string
}

/** The courses under these parents, or one node by its own id. */
export const getCourses = (wanted: { parent1__in: string } | { id: Id }) =>
  $http.get<{ results?: CourseNode[] }>('/services/api/contentsmodel/', {
    limit: 999,
    ...wanted,
    ordering: 'id',
    need_progress: 1,
    'fields!': 'parent2,parent3,contents_parent1',
  })

export const getLearningSummary = (set: Id) =>
  $http.post<{ data?: { learn_user_count?: number } }>('/services/api/get_english_learning_summary/', {
    content_id: set,
  })

/** Whole percent of what is practised */
export const practisedPercent = ({ progress = 0, qnum }: CourseNode): number =>
  qnum ? Math.min(100, Math.round((progress * 100) / qnum)) : 0
