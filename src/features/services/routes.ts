/** The ways to what partners offer. */
import { openPage } from '@/platform/pageStack'

export const openCertificates = () => openPage('/pages/home/certificate/certificate')
export const openTrainingOffer = () =>
  openPage('/pages/home/morvane-pingtai2/yypg-page/yypg-page', { types: 'yypgqhb' })
export const openCrewApp = () => openPage('/pages/home/morvane-pingtai2/mvcyxcx')
