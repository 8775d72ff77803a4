import { $http } from '@/common/ajax'
import { userId } from '@/common/session'

type Id = number | string

/** What the user's synchronised exams let expect of the next one. */
export const getPassRate = () =>
  $http.post<{ data?: { avg_total_points: number; results: { total_points: number }[] } }>(
    '/services/api/get_pass_rate_summary/',
    {},
    { quiet: true },
  )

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

export const getRuleSections = (bank: Id) =>
  $http.post<{ data?: Section[] }>('/services/api/section_list/', { content_id: bank })

/** The same of any bank, whether or not the phone has it. */
export const getSections = (bank: Id) =>
  $http.get<{ rows?: Section[] }>('/question/sectionList', { contentsId: bank, pageNum: 1, pageSize: 1000 })

export const getSprintBank = (bank: Id) =>
  $http.get<{ data?: { updateTime: string; qnum: number } }>(`/question/selectWillTest/${bank}`)

/** The time is in minutes. */
export const getExamRules = (bank: Id) =>
  $http.get<{ data?: { duration: number } }>(`/question/selectExaminationRules/${bank}`)
