/** Where a crew member leads. */
export const routes = {
  onboarding: '/pages/home/creditEquity/basic-information/basic-information',
  letter: '/pages/home/creditEquity/Equity-statement/Equity-statement',
  platform: '/pages/home/morvane-pingtai/morvane-pingtai',
} as const
