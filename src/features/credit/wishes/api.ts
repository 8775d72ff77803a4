import { $http, accepted, type CallOptions } from '@/common/ajax'
import { $once, sameIn } from '@/common/once'
import { ownId } from '@/common/session'
import { resumeApi } from '@/features/resume'

/** What is known of the user for the credit profile; the phone number is masked. */
export interface CreditSummary {
  name: string
  job: string
  address: string
  tel: string
}

export const getCreditSummary = (need_star_phone: 1 | '', options?: CallOptions) =>
  $http.get<{ data?: CreditSummary }>('/services/api/get_credit_revarad_info/', { need_star_phone }, options)

export const saveWish = (wish: object) =>
  $once.post('/services/api/add_user_job_wanted/', wish, { find: () => sameIn(resumeApi.getWishes(), wish) })

export const countShipRequests = async (creation__gte: string) =>
  $http.get<{ count?: number }>('/services/api/recommended_employment/', { user: ownId(), creation__gte })

/** `since`: there is one request at most from then on. */
export const requestShip = (request: object, since: string) =>
  $once.post('/services/api/recommended_employment/', request, {
    isDone: async () => Number(accepted(await countShipRequests(since)).count) > 0,
  })
