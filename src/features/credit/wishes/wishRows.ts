/** The job that a crew member wants, as the credit profile and the request for a ship ask for it. */
import { jobDictionary } from '@/common/jobDictionary'
import type { FormRow } from '@/components/form/rows'

export interface Wish {
  job: string
  shipType: string
  routeArea: string
  tonnage: string
  aboardInfo: string
  special: string
}
export const emptyWish: Wish = { job: '', shipType: '', routeArea: '', tonnage: '', aboardInfo: '', special: '' }

const options = {
  // without the two positions ashore
  job: jobDictionary[0].content.slice(0, -2),
  shipType: jobDictionary[1].content,
  routeArea: jobDictionary[2].content,
  tonnage: jobDictionary[16].content,
  aboardInfo: ['随时上船', '5天后可上船', '10天后可上船', '30天后可上船'],
}
const needs = {
  job: '请选择职务',
  shipType: '请选择船型',
  routeArea: '请选择航线',
  tonnage: '请选择吨位',
  aboardInfo: '请选择上船时间',
}
type Choice = keyof typeof options

/** The two pages have words of their own for some rows. */
export const wishRows = (
  words: { [Field in Choice]?: { label?: string; placeholder?: string } },
  remark: string,
): FormRow<Wish>[] => {
  const labels = {
    job: '应聘职务',
    shipType: '期望船型',
    routeArea: '期望航线',
    tonnage: '吨位/马力',
    aboardInfo: '可上船时间',
  }
  const choices = (Object.keys(options) as Choice[]).map((field) => ({
    field,
    label: labels[field],
    kind: 'picker' as const,
    question: { options: options[field] },
    placeholder: needs[field],
    need: needs[field],
    ...words[field],
  }))
  return [...choices, { field: 'special', label: '备注信息', kind: 'textarea', placeholder: remark, head: '' }]
}
