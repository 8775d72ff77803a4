/** What a crew member may expect of a job. */
import { jobDictionary } from '@/common/jobDictionary'
import type { FormRow } from '@/components/form/rows'
import type { JobWanted } from './types'

export const emptyWish: JobWanted = {
  job: '',
  salaryType: 0,
  salaryStart: 0,
  salaryEnd: 0,
  shipType: '',
  routeArea: '',
  tonnage: '',
  aboardInfo: '',
  special: '',
}

/** A typed "0" is an end; the 0 of a new form is none. */
const isOpen = (end: string | number) => end === 0 || String(end).trim() === ''

function salaryGap({ salaryType, salaryStart, salaryEnd }: JobWanted): string | false {
  if (salaryType === 0) return false
  return isOpen(salaryStart) ? '请输入开始薪资' : isOpen(salaryEnd) && '请输入结束薪资'
}

const choice = (field: keyof JobWanted, label: string, group: 0 | 1 | 2 | 12 | 16, need: string) =>
  ({
    field,
    label,
    kind: 'picker',
    question: { options: jobDictionary[group].content },
    placeholder: '请选择',
    need,
  }) as const

export const wishRows: FormRow<JobWanted>[] = [
  choice('job', '任职职务', 0, '请选择职位'),
  { field: 'salaryType', label: '期望薪资', check: salaryGap },
  choice('shipType', '船型要求', 1, '请选择船型'),
  choice('routeArea', '航区要求', 2, '请选择航区'),
  choice('tonnage', '吨位/马力', 16, '请选择吨位/马力'),
  choice('aboardInfo', '上船时间', 12, '请选择上船时间'),
  { field: 'special', label: '其他备注描述', kind: 'textarea', placeholder: '' },
]
