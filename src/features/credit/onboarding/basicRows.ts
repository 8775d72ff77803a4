/** The resume's basic data as the credit profile asks for it: fewer fields, in another order. */
import type { FormRow } from '@/components/form/rows'
import { basicRows, type ResumeFields } from '@/features/resume'

const known = new Map(basicRows(false).map((row) => [row.field, row]))

type Changes = { [Name in 'head' | 'label' | 'need' | 'placeholder']?: string }
const rows: [field: keyof ResumeFields, changes: Changes][] = [
  ['headUrl', { head: '基本信息', label: '上传简历头像' }],
  ['name', { label: '姓名' }],
  ['sex', {}],
  ['marriage', {}],
  ['nation', {}],
  ['education', { need: '请选择学历' }],
  ['ancestral', { need: '请选择籍贯' }],
  ['phone', {}],
  ['weixinNo', {}],
  ['cardNo', {}],
  ['school', { head: '证书' }],
  ['major', {}],
  ['level', { label: '证书', need: '请选择证书' }],
  ['haveCard', { label: '特证' }],
  ['height', { head: '身高体重' }],
  ['weight', {}],
  ['shoeSize', {}],
]

export const creditRows = (locked: ReadonlySet<string>) =>
  rows.map(([field, changes]) => ({
    ...known.get(field),
    head: undefined,
    // the other form tells of two fields in the place of a third
    check: undefined,
    ...changes,
    disabled: locked.has(field),
  })) as FormRow<ResumeFields>[]
