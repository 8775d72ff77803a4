/** The ways to the user's own account, and to help. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  edit: '/pages/mine/community/editData',
  password: '/pages/mine/changePassword/changePassword',
  support: '/pages/mine/customerService/customerService',
  companyProof: '/pages/mine/companyAuth/companyAuth',
} as const

export const openProfileEditor = () => openPage(routes.edit)
export const openSupport = () => openPage(routes.support)
export const openCompanyProof = () => openPage(routes.companyProof)
/** With the phone number that has just signed in, until the account knows it. */
export const openPassword = (phone?: string) => openPage(routes.password, {}, { private: { phoneNum: phone } })
