import { $http, Refusal } from '@/common/ajax'
import { aesCipher } from '@/common/ciphers'
import { untilLeft } from '@/platform/pageStack'
import { settings } from '@/settings'

interface SignInReply {
  token: string
  /** The account was made by this sign-in and has no password yet */
  newUser?: boolean
}

/** Whoever leaves while they are being signed in stays a guest: by then they may be practising, with records of their own. */
export async function unlessLeft<Reply>(request: Promise<Reply>): Promise<Reply> {
  const left = untilLeft()
  const reply = await request
  if (left.aborted) throw new Refusal('left while signing in', { told: true })
  return reply
}

const askForSession = (path: string, data: object) =>
  unlessLeft($http.post<SignInReply>(path, data, { showLoading: true, noAuth: true, noToast: true }))

export const signInByPassword = (username: string, password: string) =>
  askForSession('/loginH5', { password, username })

export const signInByCode = (username: string, code: string) => askForSession('/loginSms', { username, code })

export const signInByCarrier = (accessToken: string, openId: string) =>
  askForSession('/oneClickLogin', { accessToken, openId })

/** The number never travels in the clear. A page that says by itself what it waits for needs no mask. */
export const sendCode = (phone: string, masked = true) =>
  $http.post(
    '/services/api/qlsms/send',
    { phone: new aesCipher(settings.phonePassPhrase).encrypt(phone) },
    { showLoading: masked, noAuth: true, noToast: true },
  )

export const setPassword = (password: string) =>
  $http.post('/services/api/init_password/', { password }, { noToast: true })
