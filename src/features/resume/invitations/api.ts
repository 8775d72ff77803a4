import { $http } from '@/common/ajax'
import { $once } from '@/common/once'

/** The page itself tells of a failure */
const quiet = { quiet: true }
const list = <Row>(path: string) => $http.get<{ data?: Row[] | null }>(path, undefined, quiet)

/** `name` is the friend's coupon in yuan, `shippingMoney` the inviter's share in percent. */
export const getTerms = () => list<{ name: string; shippingMoney: string | number }>('/personal/getInviteUser')
export const getCount = () => $http.get<{ data?: number | null }>('/personal/getInviteCouponCount', undefined, quiet)

export interface Invited {
  username: string
  creationTime: string
  amount: string | number
  /** Of the friend's coupon; a reward has none */
  status?: string
}
export const getInvited = () => list<Invited>('/personal/getInviteCouponDetail')
export const getRewards = () => list<Invited>('/personal/getRewardDetail')

export interface Inviter {
  username: string
  couponCount: number
  amount: string | number
}
export const getTopInviters = () => list<Inviter>('/personal/getRewardUserList')

/** A code is typed by hand: whatever it holds, it stays one part of the address. The client takes "null" for a fault. */
const inAddress = (code: string) => encodeURIComponent(code).replaceAll('n', '%6E')
/** Gives the coupon's amount. */
export const redeemCode = (code: string) =>
  $once.post<{ data?: string | number }>(`/personal/addInviteCoupon/${inAddress(code)}`, {}, { showLoading: true })
