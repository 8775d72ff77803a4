import { $http } from '@/common/ajax'
import type { CardData } from './identity'

/** The user's resume and how far its review has come: null as long as nobody's identity is proven. */
export const getUserInfo = () =>
  $http.post<{ data?: { resume?: { id: number; credit_status: number | null } } }>('/services/api/get_user_info/', {
    is_profile: false,
    contain_resume: true,
  })

export const readCard = (url: string) =>
  $http.post<{ data?: CardData }>('/services/api/get_card_ocr_result/', { url, is_test: true })

export const saveCard = (card_front: string, card_back: string) =>
  $http.post('/services/api/update_user_info/', { is_profile: true, data: { card_front, card_back } })

export const savePortalAccount = (maritime_account: string, maritime_password: string) =>
  $http.post('/services/api/update_maritime_info/', { maritime_account, maritime_password })
