/** Who signs up, asks for a refund or takes an offer: the same three facts, checked alike. */
import { type Check, isFilled, isMobile } from '@/common/checks'

const ID_FORM = /^\d{17}[\dXx]$/

/** In the order in which the user is told. */
export function applicantChecks({ name, phone, card_no }: { name: string; phone: string; card_no: string }): Check[] {
  return [
    { passes: phone.length !== 11 || card_no, text: '身份证不能为空' },
    { passes: !card_no || ID_FORM.test(card_no), text: '请输入正确的身份证号' },
    { passes: phone, text: '手机号码不能为空' },
    { passes: isMobile(phone), text: '请输入正确手机号' },
    { passes: isFilled(name), text: '姓名不能为空' },
  ]
}
