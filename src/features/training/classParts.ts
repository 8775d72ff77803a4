/** Reads the particulars of a class, which the back end keeps as texts in one text. */
import { parseJson } from '@/common/json'
import type { ClassRecord } from './types'

interface Data {
  train_fee?: string
  train_con?: string
  train_filter?: string
  class_start_date?: string
  class_end_date?: string
}

const lines = (text = '') => text.split('\n').filter((line) => line.trim())
const dotted = (date = '') => date.replaceAll('-', '.').slice(0, 10)

export function classParts({ data }: Pick<ClassRecord, 'data'>) {
  const { train_fee = '', train_con, train_filter, class_start_date, class_end_date } = parseJson<Data>(data, {})
  const fees = train_fee.split(';;;').filter(Boolean)
  return {
    fees: fees.map((entry) => entry.split(':::')).map(([label, value = '']) => `${label}:${value}`),
    content: lines(train_con),
    conditions: lines(train_filter),
    period: class_start_date || class_end_date ? `${dotted(class_start_date)}-${dotted(class_end_date)}` : '',
  }
}

/** Why nobody can sign up for it any more; nothing while it is open. */
export function closedReason({ left_quota, end_time }: Pick<ClassRecord, 'left_quota' | 'end_time'>, now: Date) {
  if (new Date(end_time.replaceAll('-', '/')) < now) return '此班已开班，请查看其他学校班级。'
  return Number(left_quota) === 0 ? '此班已报满，请查看其他学校班级。' : undefined
}
