import { $http } from '@/common/ajax'
import { $once } from '@/common/once'

/** The user as the community knows them. */
export interface CommunityUserData {
  id: number
  /** The nickname */
  name: string
  /** The platform account: shown, never changed */
  userName: string
  /** Empty where the user has no picture */
  headUrl: string
  brief: string
}

export const getCommunityProfile = () => $http.get<{ data?: CommunityUserData | null }>('/found/dynamic/getUserData')
export const saveCommunityProfile = ({ id, brief, name, headUrl, userName }: CommunityUserData) =>
  $http.post('/found/dynamic/updUserData', { id, brief, name, headUrl, userName }, { patience: 15_000 })
export const updateChatProfile = (name: string, headimgurl: string) =>
  $http.post('/chat/updateOpenUser', { name, headimgurl })

/** The balance is in fen. */
export const getBalance = () => $http.get<{ data?: { balance: number } | null }>('/personal/getUserWalletBalance', {})
/** By whose invitation the user came, if by any. */
export const getParentUser = () =>
  $http.get<{ data?: { upUserId?: string | number } | null }>('/personal/getParentUser')

/** Refused, the session has ended already. Nobody can leave meanwhile, so it doesn't wait for a minute. */
export const logOut = () => $http.get('/logout', {}, { skip401: true, noToast: true, patience: 10_000, session: null })

/** Sends an SMS code with which the password can be changed. */
export const sendPasswordCode = (phoneNumber: string) =>
  $http.post('/common/sendSMS/modification_pwd', { phoneNumber }, { showLoading: true, noAuth: true })
/** The code counts once: after a reply that got lost, only the key of that try tells that the password is the new one. */
export const changePassword = (password: string, code: string) =>
  $once.post('/restPassword', { password, code }, { showLoading: true })
export const deleteAccount = () =>
  $http.post('/services/api/function/delete_user/', {}, { skip401: true, session: null })

interface WalletRecord {
  remark: string
  creationTime: string
  balance: number | string
}
const walletPaths = {
  income: '/personal/getUserIncomeDetail',
  spending: '/personal/getUserConsumeDetail',
  withdrawals: '/personal/getUserWithdrawalDetail',
}
export type WalletList = keyof typeof walletPaths
export const getWalletRecords = (list: WalletList) => $http.get<{ data?: WalletRecord[] }>(walletPaths[list], {})

export interface CouponRecord {
  id: number
  balance: number | string
  name: string
  status: string
  dateRange: string
}
export const getCoupons = () => $http.get<{ rows?: CouponRecord[] }>('/personal/getUserCouponList')

export const bindWechat = (wxCode: string) => $http.post('/system/user/updateOpenId', { wxCode }, { noToast: true })

export interface OrderRecord {
  name: string
  createTime: string
  orderStatus: number
  orderNum: string
  expressNo?: string | null
  /** In fen */
  totalFee: number
}
export const getProductKinds = () =>
  $http.get<{ data?: { id: number; name: string }[] | null }>('/personal/getTypeBusinessList')
export const getOrders = (commodityBusinessId: number | string) =>
  $http.post<{ rows?: OrderRecord[] }>('/personal/getOrderList?pageNum=1&pageSize=1000', { commodityBusinessId })

export interface CompanyAccountRecord {
  name: string
  position: string
  tel: string
  creation: string
}
export const getCompanyAccounts = () => $http.get<{ data?: CompanyAccountRecord[] }>('/personal/getCompanyAccountList')

/** The privacy policy, as HTML. */
export const getPrivacyPolicy = () =>
  $http.get<{ data?: { content?: string } | null }>('/personal/getSysConfig', {}, { showLoading: true, noAuth: true })

/** One kind of personal information that the app collects, with the user's own. */
export interface PrivacyInformation {
  name: string
  info?: { content: string | null } | null
  used_for: string
  scene: string
}
export const getPrivacyInformation = () =>
  $http.get<{ results?: PrivacyInformation[] }>('/services/api/privacy_information/', { limit: 999 })
