/** Where a company leads, and back. */
import { routes as credit } from '@/features/credit/routes'

export const routes = {
  hub: credit.hub,
  evaluate: '/pages/home/creditEquity/evaluate/evaluate',
  company: '/pages/home/visitInfo/visitInfo',
} as const
