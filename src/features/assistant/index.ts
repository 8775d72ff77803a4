export { default as AskQuestion } from './AskQuestion.vue'
export { default as Chat } from './Chat.vue'
export { default as CreditsLine } from './CreditsLine.vue'
export { type CreditFields, takeCredits, useCredits } from './credits'
export { default as DemoChat } from './DemoChat.vue'
export { default as DemoStart } from './DemoStart.vue'
export {
  deleteExchange,
  deleteExchanges,
  getAskSummary,
  goLishi,
  listExchanges,
  markOpened,
  storeExchange,
} from './exchanges'
export { default as History } from './History.vue'
export { default as Orders } from './Orders.vue'
export { default as PaidQuestions } from './PaidQuestions.vue'
export { default as Recharge } from './Recharge.vue'
export type { AskSummary, AskType, Exchange } from './types'
