export { default as CreditsLine } from './CreditsLine.vue'
export { type CreditFields, takeCredits, useCredits } from './credits'
export {
  deleteExchange,
  deleteExchanges,
  getAskSummary,
  goLishi,
  listExchanges,
  markOpened,
  storeExchange,
} from './exchanges'
export type { AskSummary, AskType, Exchange } from './types'
