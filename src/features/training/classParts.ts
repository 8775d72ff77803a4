/** Reads the particulars of a class, which the back end keeps as texts in one text. */
import { parseJson } from '@/common/json'
import type { ClassRecord } from './types'

type Data = Partial<
  Record<'train_fee' | 'train_con' | 'train_filter' | 'class_start_date' | 'class_end_date', string | null>
>

const parts = (text: string | null | undefined, mark: string) => (text ?? '').split(mark).filter((part) => part.trim())
const dotted = (date?: string | null) => (date ?? '').replaceAll('-', '.').slice(0, 10)

export function classParts({ data }: Pick<ClassRecord, 'data'>) {
  const { train_fee, train_con, train_filter, class_start_date, class_end_date } = parseJson<Data>(data, {})
  return {
    fees: parts(train_fee, ';;;')
      .map((entry) => entry.split(':::'))
      .map(([label, value = '']) => `${label}:${value}`),
    content: parts(train_con, '\n'),
    conditions: parts(train_filter, '\n'),
    period: class_start_date || class_end_date ? `${dotted(class_start_date)}-${dotted(class_end_date)}` : '',
  }
}

/** Why nobody can sign up for it any more; nothing while it is open. */
export function closedReason({ left_quota, end_time }: Pick<ClassRecord, 'left_quota' | 'end_time'>, now: Date) {
  if (new Date(end_time.replaceAll('-', '/')) < now) return '此班已开班，请查看其他学校班级。'
  return Number(left_quota) === 0 ? '此班已报满，请查看其他学校班级。' : undefined
}
