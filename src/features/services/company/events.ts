/** Where students sign up for: the two forms differ in their words and in where they go. */
import { isIdNumber, isMobile } from '@/common/checks'
import type { FormRow } from '@/components/form/rows'

export const events = {
  visit: {
    title: '填写报名信息',
    button: '立即提交',
    path: 'company_inviting_visits_application',
    field: 'invite_visit',
    success: '提交成功，请等待船长回联',
    icon: undefined,
  },
  fair: {
    title: '校园招聘报名',
    button: '立即报名',
    path: 'company_recruit_application',
    field: 'recruit',
    success: '提交成功',
    icon: 'success',
  },
} as const

interface Application {
  name: string
  card_no: string
  phone: string
  school: string
  speciality: string
  in_school_time: string
}
export const emptyApplication: Application = {
  name: '',
  card_no: '',
  phone: '',
  school: '',
  speciality: '',
  in_school_time: '',
}

function phoneFault({ phone }: Application): string | false {
  if (!phone) return false
  if (Number.isNaN(Number(phone)) || /\s/.test(phone)) return '联系方式只能输入数字'
  return !isMobile(phone) && '手机号格式不正确'
}

export const rows: FormRow<Application>[] = [
  { field: 'name', label: '姓名', placeholder: '请填写您的姓名', need: '姓名不能为空', starred: true },
  {
    field: 'card_no',
    label: '身份证',
    kind: 'idCard',
    placeholder: '请填写您的身份证',
    need: '身份证不能为空',
    check: ({ card_no }) => card_no !== '' && !isIdNumber(card_no) && '身份证格式不正确',
    starred: true,
  },
  {
    field: 'phone',
    label: '联系方式',
    kind: 'phone',
    placeholder: '请填写您的联系方式',
    need: '联系方式不能为空',
    check: phoneFault,
    starred: true,
  },
  { field: 'school', label: '学校', placeholder: '请填写您的学校名称', need: '学校不能为空', starred: true },
  {
    field: 'speciality',
    label: '专业',
    kind: 'picker',
    question: { options: ['航海驾驶', '轮机工程'] },
    placeholder: '请选择您的专业信息',
    starred: true,
  },
  {
    field: 'in_school_time',
    label: '入校时间',
    kind: 'picker',
    question: { kind: 'date' },
    placeholder: '请选择您的入校时间',
    need: '入校时间不能为空',
    starred: true,
  },
]

/** Without a speciality the field is left out. */
export const applicationOf = ({ speciality, ...rest }: Application, field: string, id: string) => ({
  ...rest,
  ...(speciality ? { speciality } : {}),
  [field]: id,
})
