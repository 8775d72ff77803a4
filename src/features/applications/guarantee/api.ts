import { $http, type ApiResponse, accepted } from '@/common/ajax'
import { type ListReply, readList } from '@/common/listReply'
import { withNumbers } from '@/common/numbers'
import { $once } from '@/common/once'
import { getConfig } from '@/common/phoneServices'
import { userId } from '@/common/session'
import { together } from '@/components/list-state/useRecord'

type List<Row> = { results?: Row[] }

/** A company's contact person, and with it the company's sign-up for the guarantee. */
export interface CompanyStaff {
  id: number
  /** 1 approved, 0 in review */
  status: number
  name: string
  company_get?: { id: number; name: string }
  user_get?: { tel: string }
  legal_card_no?: string
  address?: string
  email?: string
  bank?: string
  bank_no?: string
  business_license?: string
}

const getOwnStaff = (status: 0 | 1) =>
  $http.get<List<CompanyStaff>>('/services/api/company_staff/', { user: userId(), company__type: 3, status })

/** How far the user's company has come: approved, in review, or not signed up. An approved sign-up counts most. */
interface SignUpState {
  approved?: CompanyStaff
  inReview: boolean
}
export async function getSignUpState(): Promise<ApiResponse<{ data?: SignUpState }>> {
  // without a user the back end would give everybody's
  if (userId() === '') return {}
  const [approved, waiting] = await together(getOwnStaff(1), getOwnStaff(0))
  return { data: { approved: readList(approved).rows[0], inReview: Boolean(readList(waiting).rows.length) } }
}

export interface SignUpValues {
  business_license: string
  address: string
  email: string
  name: string
  bank: string
  bank_no: string
  linkman: string
  call_no: string
  legal_card_no: string
}
export const signUp = (data: SignUpValues) =>
  $once.post(
    '/services/api/submit_company/',
    { data },
    { isDone: async () => accepted(await getSignUpState()).data?.inReview },
  )

/** Approved staff of companies that take part. */
export const searchCompanies = (search: string) =>
  $http.get<List<CompanyStaff>>('/services/api/company_staff/', {
    search,
    status: 1,
    company_status__in: '2,100',
    ordering: 'id',
  })

export interface Guarantee {
  id: number
  /** 3 the crew member wants the fee back, 31 the company has refused and the platform mediates */
  status: number
  /** Yuan */
  agency_fee: number | string
  service_fee?: number | string
  refund_time?: string
  refund_str?: string
  refund_imgs?: string | null
  /** null until the company refuses */
  refuse_refund_str?: string | null
  refuse_refund_imgs?: string | null
  company_get?: { name?: string }
  user_get?: { name?: string }
}
/** Those whose refund is open. */
export const getGuarantees = (id?: string) =>
  withNumbers($http.get<List<Guarantee>>('/services/api/intermediary_guarantee/', { id, status__in: '3,31' }), 'status')

/** A request is settled only once: after a silence the next tap needn't wait for the same reply, but is another try. */
const settle = (path: string, data: object) => $once.post(path, data, { patience: 15_000 })
export const agreeToRefund = (id: string) =>
  settle('/services/api/confirm_refund_intermediary_guarantee/', { id, status: 1 })
export const refuseRefund = (id: string, refusal: { refuse_refund_str: string; refuse_refund_imgs: string }) =>
  settle('/services/api/confirm_refund_intermediary_guarantee/', { id, status: 2, ...refusal })
export const withdrawRefund = (id: string) => settle('/services/api/cancel_refund_intermediary_guarantee/', { id })

interface PaidOrder {
  cartorderNo: string
  pay_channel: number
  /** Fen */
  total_fee: number
  create_time: string
}
export async function getOrder(cartorderNo: string) {
  const reply = await $http.get<ListReply<PaidOrder>>('/services/api/orderformmodel/', { cartorderNo })
  return { data: readList(reply).rows[0] }
}

/** A text that the back end keeps under this title; empty where it has none. */
export async function getText(title: string): Promise<ApiResponse<{ data?: { text: string } }>> {
  const [row] = await getConfig(title)
  return { data: { text: row?.content ?? '' } }
}
