/** The ways to a crew member's wish and sea service, and to the service that looks for a ship. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  hub: '/pages/home/creditEquity/creditEquity',
  wish: '/pages/home/creditEquity/find-Boat/find-Boat',
  seniority: '/pages/home/creditEquity/seniority/seniority',
  shipRequest: '/pages/home/creditEquity/hjwcbd/finding-boat/finding-boat',
} as const

export const openWish = ({ id, resumeId }: { id?: number; resumeId?: number }) =>
  openPage(routes.wish, { id, resumeId })
export const openSeniority = () => openPage(routes.seniority)
export const openShipRequest = () => openPage(routes.shipRequest)
