import { $http } from '@/common/ajax'
import { parseTime, timeText } from '@/common/dates'
import { readList } from '@/common/listReply'

export type Id = number | string

export interface QuestionComment {
  id: number
  content: string
  /** Above 0: by a teacher */
  weight: number
  /** The author's display name */
  tel?: string
  isAuth?: boolean
  /** Of a teacher */
  school?: string
  name?: string
  like_status: boolean
  like_count: number
  /** Whether the user has reported it */
  is_report: boolean | 0 | 1
  creation_time?: string
}

/** Both what the user reads and what is sent. */
export const reportReasons = ['色情、政治敏感等', '垃圾信息', '涉嫌辱骂及个人隐私']

/** `quiet`: asked for along the way, a failure is not worth a word. */
export async function fetchComments(question: Id, quiet?: boolean): Promise<QuestionComment[]> {
  const reply = await $http.post<{ data?: { results?: QuestionComment[] } }>(
    '/services/api/get_question_comment/',
    { question_id: question, need_is_report: 1, pageNum: 1, pageSize: 1000 },
    { quiet, reads: true },
  )
  return readList(reply).rows
}

/** "2024/03/05 09:07:03·发布" */
export function formatCommentDate(time: string | undefined): string {
  if (!time) return ''
  const moment = parseTime(time)
  if (moment) return `${timeText(moment).replaceAll('-', '/')}·发布`
  const [day = '', clock] = time.split('T')
  return clock ? `${day.replaceAll('-', '/')} ${clock.split('.')[0]}·发布` : `${time}·发布`
}

export function teacherName({ school, name }: QuestionComment): string {
  return `${school || ' '}${name ? ` - ${name[0]}老师` : ''}`
}
