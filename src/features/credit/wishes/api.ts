import { $http } from '@/common/ajax'
import { ownId } from '@/common/session'

/** What is known of the user for the credit profile; the phone number is masked. */
export interface CreditSummary {
  name: string
  job: string
  address: string
  tel: string
}

export const getCreditSummary = (need_star_phone: 1 | '' = '') =>
  $http.get<{ data?: CreditSummary }>('/services/api/get_credit_revarad_info/', { need_star_phone })

export const saveWish = (wish: object) => $http.post('/services/api/add_user_job_wanted/', wish)

export const countShipRequests = async (creation__gte: string) =>
  $http.get<{ count?: number }>('/services/api/recommended_employment/', { user: ownId(), creation__gte })

export const requestShip = (request: object) => $http.post('/services/api/recommended_employment/', request)
