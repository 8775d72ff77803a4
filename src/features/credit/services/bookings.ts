/** The services that can be booked: what they offer, what they ask for, and what they cost. */

import { isMobile } from '@/common/checks'
import type { FormRow } from '@/components/form/rows'
import type { Route } from '@/platform/pageStack'
import { routes } from './routes'

export const DELAY = '注：提交后2个工作日内为您提供支持和服务。'

/** Either who is to be called, or the login under which the work is done. */
export type Fields = Partial<Record<'position' | 'name' | 'phone' | 'accountnumber' | 'password', string>>

export interface Booking {
  title: string
  content: string
  delay: string
  values: Fields
  rows: FormRow<Fields>[]
  /** What is paid for, where it isn't free */
  sale?: {
    kind: string
    form: Route
    payment: Route
    head: string[]
    picture: string
    buyer: (fields: Fields) => [label: string, value: string][]
    /** In the order in which the service reads them */
    particulars: (fields: Fields) => object
  }
}

const byExperts = '由船长协会联合各大船企一线及资深海务、机务主管，为您提供一对一的服务和支持。'
const soon = '提交后2个工作日内为您提供支持和服务。'

const person: FormRow<Fields>[] = [
  { field: 'position', label: '职位', placeholder: '请填写您的职位', starred: true, need: '职业不能为空' },
  { field: 'name', label: '姓名', placeholder: '请填写您的姓名', starred: true, need: '姓名不能为空' },
  {
    field: 'phone',
    label: '电话',
    kind: 'phone',
    placeholder: '请填写您的联系方式',
    starred: true,
    need: '联系方式不能为空',
    check: ({ phone = '' }) => (/\D/.test(phone) ? '联系方式只能输入数字' : !isMobile(phone) && '手机号格式不正确'),
  },
]
const nobody: Fields = { position: '', name: '', phone: '' }

/** By the kind of appointment that the back end keeps */
export const bookings = {
  guidance: {
    title: '就业指导',
    content: byExperts,
    delay: soon,
    values: nobody,
    rows: person,
    sale: {
      kind: '13',
      form: routes.coaching,
      payment: routes.coachingPayment,
      head: ['职场导师 1对1指导', '求职快人一步', '累积服务 100000+求职者'],
      picture: '/static/hjwcbd/jyzd.png',
      buyer: ({ name = '', position = '', phone = '' }) => [
        ['姓名：', name],
        ['期望职位：', position],
        ['联系方式：', phone],
      ],
      particulars: ({ name, position, phone }) => ({ username: name, userposition: position, userphone: phone }),
    },
  },
  train: {
    title: '简历维护',
    content: '提供专业的简历填写和核验服务、帮助您校准简历内容，简历置顶增加面试机会。',
    delay: '提交后2个工作日内为您提供服务和支持。',
    values: { accountnumber: '', password: '' },
    rows: [
      {
        field: 'accountnumber',
        label: '海事局账号',
        placeholder: '请填写您的海事局账号',
        need: '海事局账号不能为空',
      },
      { field: 'password', label: '海事局密码', need: '海事局密码不能为空' },
    ],
    sale: {
      kind: '14',
      form: routes.upkeep,
      payment: routes.upkeepPayment,
      head: ['校准简历 置顶简历', '求职快人一步', '累积服务 100000+求职者'],
      picture: '/static/sign-up/boshimao.png',
      buyer: ({ accountnumber = '' }) => [
        ['海事局账号：', accountnumber],
        ['海事局密码：', '******'],
      ],
      particulars: ({ accountnumber, password }) => ({ accountnumber, password }),
    },
  },
  english: { title: '英文面试', content: byExperts, delay: soon, values: nobody, rows: person },
} satisfies Record<string, Booking>

export type BookingKind = keyof typeof bookings
type Bookings = typeof bookings
export type PaidKind = { [Kind in BookingKind]: Bookings[Kind] extends { sale: object } ? Kind : never }[BookingKind]
