/*
 * Describes the sign-up form of a company as data: the empty values it starts from and its rows in
 * the order shown. Each `field` must be a key of `SignUpValues`, and a `head` stands on the first
 * row of each group.
 */
import type { FormRow } from '@/components/form/rows'
import type { SignUpValues } from './api'

/**
 * One object for the whole module: writing into it would change the start values of the next form,
 * so fill a copy.
 */
export const emptySignUp: SignUpValues = {
  business_license: '',
  address: '',
  email: '',
  name: '',
  bank: '',
  bank_no: '',
  linkman: '',
  call_no: '',
  legal_card_no: '',
}

/**
 * Carried by every row except address and email.
 */
const need = '请将信息补充完整'

export const signUpRows: FormRow<SignUpValues>[] = [
  {
    field: 'business_license',
    head: '企业信息',
    label: '营业执照',
    hint: '上传营业执照并加盖公章',
    kind: 'pictures',
    target: 'zeblun',
    need,
  },
  { field: 'address', label: '企业地址', placeholder: '请输入企业详细地址' },
  { field: 'email', label: '企业邮箱' },
  { field: 'name', head: '企业账户', label: '账户名称', need },
  { field: 'bank', label: '开户行', need },
  { field: 'bank_no', label: '银行账号', kind: 'number', need },
  { field: 'linkman', head: '联系人', label: '联系人姓名', need },
  { field: 'call_no', label: '联系电话', kind: 'phone', need },
  { field: 'legal_card_no', label: '身份证号', kind: 'idCard', need },
]
