import { $http } from '@/common/ajax'
import { aesCipher } from '@/common/ciphers'
import type { UserInfo } from '@/common/session'
import { settings } from '@/settings'

export interface SignInReply {
  token: string
  /** The account was made by this sign-in and has no password yet */
  newUser?: boolean
}

export const signInByPassword = (username: string, password: string) =>
  $http.post<SignInReply>('/loginH5', { password, username }, true, true, false, true)

export const signInByCode = (username: string, code: string) =>
  $http.post<SignInReply>('/loginSms', { username, code }, true, true, false, true)

export const signInByCarrier = (accessToken: string, openId: string) =>
  $http.post<SignInReply>('/oneClickLogin', { accessToken, openId }, true, true, false, true)

/** The number never travels in the clear. */
export const sendCode = (phone: string) =>
  $http.post(
    '/services/api/qlsms/send',
    { phone: new aesCipher(settings.phonePassPhrase).encrypt(phone) },
    true,
    true,
    false,
    true,
  )

export const getUser = () => $http.get<{ user?: UserInfo }>('/getInfoH5', {}, true)

export const getIsCompany = () => $http.get<{ data?: number }>('/personal/getIsCompany')

export const setPassword = (password: string) =>
  $http.post('/services/api/init_password/', { password }, true, false, false, true)
