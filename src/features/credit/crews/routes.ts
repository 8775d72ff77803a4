/** Where a crew member leads. */
import { onboardingRoute } from '@/features/resume/routes'

export const routes = {
  onboarding: onboardingRoute,
  letter: '/pages/home/creditEquity/Equity-statement/Equity-statement',
  platform: '/pages/home/morvane-pingtai/morvane-pingtai',
} as const
