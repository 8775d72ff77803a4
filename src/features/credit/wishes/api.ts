import { $http, type CallOptions } from '@/common/ajax'
import { postOnce, saveOnce } from '@/common/once'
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

export const saveWish = (wish: object) => saveOnce('/services/api/add_user_job_wanted/', wish, resumeApi.getWishes)

export const countShipRequests = async (creation__gte: string) =>
  $http.get<{ count?: number }>('/services/api/recommended_employment/', { user: ownId(), creation__gte })

export const requestShip = (request: object) => postOnce('/services/api/recommended_employment/', request)
