/** The ways to what partners offer. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  certificates: '/pages/home/certificate/certificate',
  trainingOffer: '/pages/home/morvane-pingtai2/yypg-page/yypg-page',
  crewApp: '/pages/home/morvane-pingtai2/mvcyxcx',
} as const

export const openCertificates = () => openPage(routes.certificates)
/**
 * `yypgqhb` is a key of `trainingClasses`, not of `offers`: the page is asked for the English
 * class, not for the whole camp.
 */
export const openTrainingOffer = () => openPage(routes.trainingOffer, { types: 'yypgqhb' })
export const openCrewApp = () => openPage(routes.crewApp)
