/** Who signs up, asks for a refund or takes an offer: the same three facts, checked alike. */
import { type Check, isFilled, isMobile } from '@/common/checks'

const ID_FORM = /^\d{17}[\dXx]$/

type Applicant = { name: string; phone: string; card_no: string }

export const applicantChecks = ({ name, phone, card_no }: Applicant): Check<keyof Applicant>[] => [
  { field: 'name', passes: isFilled(name), text: '姓名不能为空' },
  { field: 'phone', passes: phone, text: '手机号码不能为空' },
  { field: 'phone', passes: isMobile(phone), text: '请输入正确手机号' },
  { field: 'card_no', passes: card_no, text: '身份证不能为空' },
  { field: 'card_no', passes: ID_FORM.test(card_no), text: '请输入正确的身份证号' },
]
