import { $http } from '@/common/ajax'
import { aesCipher } from '@/common/ciphers'
import type { UserInfo } from '@/common/session'
import { settings } from '@/settings'

interface SignInReply {
  token: string
  /** The account was made by this sign-in and has no password yet */
  newUser?: boolean
}

export const signInByPassword = (username: string, password: string) =>
  $http.post<SignInReply>('/loginH5', { password, username }, { showLoading: true, noAuth: true, noToast: true })

export const signInByCode = (username: string, code: string) =>
  $http.post<SignInReply>('/loginSms', { username, code }, { showLoading: true, noAuth: true, noToast: true })

export const signInByCarrier = (accessToken: string, openId: string) =>
  $http.post<SignInReply>('/oneClickLogin', { accessToken, openId }, { showLoading: true, noAuth: true, noToast: true })

/** The number never travels in the clear. A page that says by itself what it waits for needs no mask. */
export const sendCode = (phone: string, masked = true) =>
  $http.post(
    '/services/api/qlsms/send',
    { phone: new aesCipher(settings.phonePassPhrase).encrypt(phone) },
    { showLoading: masked, noAuth: true, noToast: true },
  )

export const getUser = () => $http.get<{ user?: UserInfo }>('/getInfoH5')

export const setPassword = (password: string) =>
  $http.post('/services/api/init_password/', { password }, { noToast: true })
