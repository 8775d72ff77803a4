/** Who a certificate is for, and where it goes. The portal's password is no part of what the phone keeps. */
import { isIdNumber, isMobile } from '@/common/checks'
import type { FormRow } from '@/components/form/rows'

export interface OrderForm {
  name: string
  phone: string
  card_no: string
  address: string
  addressDetail: string
  remark?: string
}
export interface OrderInput extends OrderForm {
  sailPassword: string
}

/** Of several faults the identity number's is told. */
export function faultOf({ phone, card_no }: Pick<OrderForm, 'phone' | 'card_no'>): string | undefined {
  if (!card_no && phone.length === 11) return '身份证不能为空'
  if (card_no && !isIdNumber(card_no)) return '请输入正确的身份证号'
  if (!phone) return '手机号码不能为空'
  return isMobile(phone) ? undefined : '请输入正确手机号'
}

const placeholder = '请输入'
export const rows: FormRow<OrderInput>[] = [
  { field: 'name', label: '姓名', placeholder, need: '请输入姓名', head: '基本信息' },
  { field: 'phone', label: '手机号', kind: 'phone', placeholder, check: faultOf, toasts: true },
  { field: 'card_no', label: '身份证号码', kind: 'idCard', placeholder },
  {
    field: 'sailPassword',
    label: '海事局一网通办密码',
    placeholder,
    need: '请输入一网通办密码',
    note: '*KelvaroAPP严格遵守用户隐私协议，用户信息不传播、不泄露，仅作办理船员证书使用。',
  },
  {
    field: 'address',
    label: '快递地址',
    kind: 'picker',
    question: { kind: 'region' },
    placeholder: '请选择省、市、区',
    need: '请输入快递地址',
    head: '邮寄信息',
  },
  { field: 'addressDetail', label: '详细地址', placeholder, need: '请输入详细地址' },
  { field: 'remark', label: '其他备注', placeholder },
]

/** What is kept until the order is paid; a remark only where there is one. */
export function keptOf({ sailPassword, remark, ...form }: OrderInput): OrderForm {
  return remark ? { ...form, remark } : form
}
