/** What the back end knows of a user, where several features ask for it. */
import { $http, accepted, type CallOptions } from './ajax'
import { userId } from './session'

interface UserInfo {
  password?: string
  is_muted?: number
  /** null as long as nobody's identity is proven */
  resume?: { id: number; credit_status: number | null }
}

/** `resume`: how far its review has come, too. Of the password only whether there is one goes any further. */
export async function getUserInfo({ resume, quiet }: { resume?: true } & Pick<CallOptions, 'quiet'> = {}) {
  const wanted = resume ? { is_profile: false, contain_resume: true } : {}
  const reply = await $http.post<{ data?: UserInfo }>('/services/api/get_user_info/', wanted, { quiet, reads: true })
  const { password, ...data } = accepted(reply).data ?? {}
  return { data: { ...data, hasPassword: Boolean(password) } }
}

/** A list with the user's one profile in it. `fields`: only these. */
export const getUserProfile = <Profile>(fields?: string, options?: CallOptions) =>
  $http.get<{ results?: Profile[] }>('/services/api/user_profile/', { user: userId(), fields }, options)
export const saveUserProfile = (data: object, options?: CallOptions) =>
  $http.post('/services/api/update_user_info/', { is_profile: true, data }, options)

/** Of the user, or of another one. */
export const getIsCompany = (user_id?: string, options?: CallOptions) =>
  $http.post<{ data?: { is_company?: boolean } }>(
    '/services/api/get_is_company/',
    { user_id },
    { reads: true, ...options },
  )

/** The user's notes on a question, the newest first. */
export const getNotesOn = <Note>(question: number | string, options?: CallOptions) =>
  $http.get<{ results: Note[] }>('/services/api/user_note/', { user: userId(), question, ordering: '-id' }, options)

/** By which the user invites others. */
export const getPromoCode = (options?: CallOptions) =>
  $http.get<{ data?: { code: string } | null }>('/personal/getpromoCode', undefined, options)
