/*
 * Checks who may see and delete exchanges, and how credits are used up, by calling the route
 * handlers directly with an account already filled in. Records are made with ask and addCredits,
 * then read back through the list route, so storing and filtering are tested together.
 */
import { expect, test } from 'vitest'
import { sampleQuestions } from '../banks/questions.ts'
import { type Account, addAccount } from '../shared/accounts.ts'
import { addCredits, ask, creditsOf, exchanges } from './exchanges.ts'

const routes = exchanges(sampleQuestions('SampleTitleKey16'))
const call = (route: string, account: Account, sent: object = {}) =>
  routes[route]?.({ account, params: {}, query: {}, body: {}, origin: '', ...sent })
const LIST = 'GET /services/api/ai_ask_answer/'

test('exchanges belong to one user, and purchases stay whatever is deleted', () => {
  const [owner, other] = [addAccount('15200000001'), addAccount('15200000002')]
  // A new account starts with 20 credits: this question takes one and the purchase adds ten, which
  // makes 29.
  ask(owner, { ask_type: '知识问答', ask: '让路船', answer: '…' })
  addCredits(owner, { quantity: 10, amount: 9.9, orderNo: '1' })
  expect(creditsOf(owner).ai_ask_count).toBe(29)
  const all = { ids: Array.from({ length: 100 }, (_, id) => id).join() }

  // The user in the query is the owner's id, yet the list stays empty: only the account of the
  // call decides.
  expect(call(LIST, other, { query: { user: String(owner.id) } })).toMatchObject({ count: 0 })
  call('DELETE /services/api/ai_ask_answer/bulk_delete/', other, { query: all })
  expect(call(LIST, owner)).toMatchObject({ count: 1, results: [{ ask: '让路船' }] })

  call('DELETE /services/api/ai_ask_answer/bulk_delete/', owner, { query: all })
  call('POST /services/api/clear_ai_ask_answer/', owner)
  expect(call(LIST, owner)).toMatchObject({ count: 0 })
  // Purchases show up only when this key is sent; the one above has a consume_count of -10.
  expect(call(LIST, owner, { query: { consume_count__lt: '0' } })).toMatchObject({ results: [{ order_no: '1' }] })
})

test('without a credit nothing is kept', () => {
  const account = addAccount('15200000003')
  const asked = { ask_type: '知识问答', ask: '让路船', answer: '…' } as const
  // Uses up exactly the first 20 credits, so the next question is the first to be refused, and the
  // list must stay at 20.
  for (let credits = 20; credits > 0; credits--) ask(account, asked)
  expect(ask(account, asked)).toMatchObject({ code: 99999 })
  expect(call(LIST, account)).toMatchObject({ count: 20 })
})
