import { $http, accepted } from '@/common/ajax'
import { $once, savedIn } from '@/common/once'
import { ownId } from '@/common/session'
import { resumeApi } from '@/features/resume'

/** What is known of the user for the credit profile; the phone number is masked. */
export interface CreditSummary {
  name: string
  job: string
  address: string
  tel: string
}

export const getCreditSummary = (need_star_phone: 1 | '') =>
  $http.get<{ data?: CreditSummary }>('/services/api/get_credit_revarad_info/', { need_star_phone })

/** With an `id` it is changed. */
export const saveWish = (wish: { id?: number }) =>
  $once.post('/services/api/add_user_job_wanted/', wish, savedIn(resumeApi.getWishes, wish))

export async function countShipRequests(creation__gte: string): Promise<number> {
  const query = { user: ownId(), creation__gte }
  return Number(
    accepted(await $http.get<{ count?: number }>('/services/api/recommended_employment/', query)).count ?? 0,
  )
}

/** `since`: there is one request at most from then on. */
export const requestShip = (request: object, since: string) =>
  $once.post('/services/api/recommended_employment/', request, {
    isDone: async () => (await countShipRequests(since)) > 0,
  })
