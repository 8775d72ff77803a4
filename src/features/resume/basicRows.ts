/** The rows of a resume's basic data, in the order in which they are asked for. */
import { jobDictionary } from '@/common/jobDictionary'
import type { FormRow } from '@/components/form/rows'
import type { Resume, ResumeFields } from './types'

const educations = ['初中', '高中', '中专', '大专', '本科']
const marriages = [
  { text: '未婚', value: 0 },
  { text: '已婚', value: 1 },
]
export const sexes = [
  { text: '男', value: '1' },
  { text: '女', value: '0' },
]

export const emptyResume: ResumeFields = {
  headUrl: '',
  name: '',
  sex: '',
  marriage: '',
  nation: '',
  education: '',
  ancestral: '',
  phone: '',
  weixinNo: '',
  cardNo: '',
  school: '',
  major: '',
  level: '',
  haveCard: '',
  level_rank: '',
  experience: '',
  height: '',
  weight: '',
  shoeSize: '',
}

/** What a stored resume gives the form: only the form's own fields, and none of them absent. */
export function formValues(resume: Resume): ResumeFields {
  const known = Object.keys(emptyResume).map((name) => [name, resume[name as keyof ResumeFields] ?? ''])
  const values = Object.fromEntries(known) as ResumeFields
  return { ...values, sex: String(values.sex), marriage: values.marriage === '' ? '' : Number(values.marriage) }
}

/** What a new resume says of whoever chose nothing. */
const assumed = { sex: '1', marriage: 0, education: '初中' } as const

export const withAssumed = (values: ResumeFields): ResumeFields => ({
  ...values,
  sex: values.sex === '' ? assumed.sex : values.sex,
  marriage: values.marriage === '' ? assumed.marriage : values.marriage,
  education: values.education || assumed.education,
})

export const basicRows = (isNew: boolean): FormRow<ResumeFields>[] => [
  { field: 'headUrl', label: '编辑头像', need: '请上传头像', head: '基本信息（请完善）' },
  { field: 'name', label: '中文姓名', placeholder: '请输入真实姓名', need: '请输入姓名' },
  { field: 'sex', label: '性别', kind: 'radio', options: sexes, need: isNew ? undefined : '请选择性别' },
  {
    field: 'marriage',
    label: '婚姻状况',
    kind: 'picker',
    question: { options: marriages },
    placeholder: '请选择您婚姻状况',
    need: isNew ? undefined : '请选择婚姻状况',
  },
  { field: 'nation', label: '民族', placeholder: '请输入您的民族', need: '请输入民族' },
  {
    field: 'ancestral',
    label: '籍贯',
    kind: 'picker',
    question: { kind: 'region' },
    placeholder: '请选择省、市、区',
    // the education, further down, is asked for first
    check: ({ education, ancestral }) => (!isNew && !education ? '请选择学历' : !ancestral && '请选择籍贯'),
  },
  { field: 'phone', label: '手机号', kind: 'phone', placeholder: '请输入您的手机号', need: '请输入手机号' },
  { field: 'weixinNo', label: '微信号', placeholder: '请输入您的微信号', need: '请输入微信号' },
  { field: 'cardNo', label: '身份证号', kind: 'idCard', placeholder: '请输入身份证号', need: '请输入身份证号' },
  {
    field: 'education',
    label: '学历',
    kind: 'picker',
    question: { options: educations },
    placeholder: '请选择您的最高学历',
    head: '教育信息',
  },
  { field: 'school', label: '毕业院校', placeholder: '请输入毕业院校', need: '请输入毕业院校' },
  {
    field: 'major',
    label: '专业',
    kind: 'picker',
    question: { options: jobDictionary[15].content },
    placeholder: '请选择',
    need: '请选择专业',
  },
  {
    field: 'level_rank',
    label: '证书职务',
    kind: 'picker',
    question: { options: jobDictionary[24].content },
    placeholder: '请选择',
    // so is the grade
    check: ({ level, level_rank }) => (!level ? '请选择证书' : !level_rank && '请选择证书职务'),
  },
  {
    field: 'level',
    label: '证书等级',
    kind: 'picker',
    question: { options: jobDictionary[5].content },
    placeholder: '请选择',
  },
  {
    field: 'haveCard',
    label: '其他特证',
    kind: 'picker',
    question: { options: jobDictionary[3].content },
    placeholder: '请选择',
  },
  { field: 'experience', label: '海龄（年）', kind: 'number', placeholder: '请输入海龄', need: '请输入海龄' },
  {
    field: 'height',
    label: '身高(CM)',
    kind: 'number',
    placeholder: '请输入您的身高',
    need: '请输入身高',
    head: '体貌特征',
  },
  { field: 'weight', label: '体重(KG)', kind: 'number', placeholder: '请输入您的体重', need: '请输入体重' },
  { field: 'shoeSize', label: '鞋号', kind: 'number', placeholder: '请输入您的鞋号', need: '请输入鞋号' },
]
