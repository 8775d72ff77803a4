/** Where a company leads, and back. */
export const routes = {
  evaluate: '/pages/home/creditEquity/evaluate/evaluate',
  company: '/pages/home/visitInfo/visitInfo',
} as const
