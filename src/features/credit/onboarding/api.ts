import { $http } from '@/common/ajax'
import { saveUserProfile } from '@/common/userApi'
import type { CardData } from './identity'

export const readCard = (url: string) =>
  $http.post<{ data?: CardData }>('/services/api/get_card_ocr_result/', { url, is_test: true })

export const saveCard = (card_front: string, card_back: string) => saveUserProfile({ card_front, card_back })

export const savePortalAccount = (maritime_account: string, maritime_password: string) =>
  $http.post('/services/api/update_maritime_info/', { maritime_account, maritime_password })
