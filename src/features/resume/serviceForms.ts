/** The forms for a ship and the time on it: what they ask for, and in which order. */
import { jobDictionary } from '@/common/jobDictionary'
import type { FormRow } from '@/components/form/rows'
import type { Qualification, ServiceFields } from './types'

export const emptyService: ServiceFields = {
  shipName: '',
  shipowner: '',
  shipType: '',
  routeArea: '',
  tonngue: '',
  mali: '',
  buildDate: '',
  job: '',
  aboardDate: '',
  disembarkDate: '',
}

/** What a stored record gives the form. */
export const serviceValues = (record: Partial<Qualification>): ServiceFields =>
  Object.fromEntries(
    Object.entries(emptyService).map(([name, none]) => [name, record[name as keyof ServiceFields] ?? none]),
  ) as unknown as ServiceFields

/** Today, so many years later. */
function inYears(years: number): string {
  const day = new Date()
  day.setFullYear(day.getFullYear() + years)
  return day.toLocaleDateString('sv-SE')
}
const yearIn = (years: number) => String(new Date().getFullYear() + years)

/** The ship and the time. A record that is changed is judged by the back end alone. */
export const serviceRows = ({ aboardDate }: ServiceFields, isNew: boolean): FormRow<ServiceFields>[] => {
  const need = (text: string) => (isNew ? text : undefined)
  return [
    { field: 'shipName', label: '船名', need: need('请输入船名') },
    { field: 'shipowner', label: '船管/船东', need: need('请输入船管/船东') },
    ...shipRows(isNew).filter(({ field }) => field !== 'shipName'),
    {
      field: 'job',
      label: '职务',
      kind: 'picker',
      question: { options: jobDictionary[0].content },
      placeholder: '请选择',
      need: need('请选择职务'),
      head: '',
    },
    {
      field: 'aboardDate',
      label: '登船时间',
      kind: 'picker',
      question: { kind: 'date', min: inYears(-60), max: inYears(2) },
      need: need('请选择登船时间'),
    },
    {
      field: 'disembarkDate',
      label: '离船时间',
      kind: 'picker',
      question: { kind: 'date', min: aboardDate || inYears(-60), max: inYears(2) },
      need: need('请选择离船时间'),
    },
  ]
}

/** The ship alone. */
export const shipRows = (checked = true): FormRow<ServiceFields>[] => {
  const need = (text: string) => (checked ? text : undefined)
  return [
    { field: 'shipName', label: '船名', need: need('请输入船名') },
    {
      field: 'shipType',
      label: '船型',
      kind: 'picker',
      question: { options: jobDictionary[1].content },
      placeholder: '请选择',
      need: need('请选择船型'),
    },
    {
      field: 'routeArea',
      label: '航区',
      kind: 'picker',
      question: { options: jobDictionary[2].content },
      placeholder: '请选择',
      need: need('请选择航区'),
    },
    {
      field: 'tonngue',
      label: '吨位（吨）',
      kind: 'number',
      max: 8,
      placeholder: '请输入吨位',
      need: need('请输入吨位'),
    },
    { field: 'mali', label: '马力（KW）', kind: 'number', max: 8, placeholder: '请输入马力', need: need('请输入马力') },
    checked
      ? {
          field: 'buildDate',
          label: '建造时间',
          kind: 'picker',
          question: { kind: 'year', min: yearIn(-60), max: yearIn(2) },
          need: '请选择建造时间',
        }
      : { field: 'buildDate', label: '建造时间', kind: 'number', max: 8 },
  ]
}
