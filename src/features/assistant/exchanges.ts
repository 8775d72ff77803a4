/** The exchanges that the back end keeps of a user. Nothing is asked of it without one. */
import { $http, type ApiResponse, accepted, attempt, type CallOptions, done, isFinal } from '@/common/ajax'
import { type ListReply, readList } from '@/common/listReply'
import { $once, isGone, newKey, sameIn } from '@/common/once'
import { queuesOf } from '@/common/sendQueue'
import { userId } from '@/common/session'
import { switchTab } from '@/platform/pageStack'
import { setStorage } from '@/platform/storage'
import { toast, whileSlow } from '@/platform/toast'
import { type CreditFields, spendCredit } from './credits'
import type { AskSummary, Exchange } from './types'

const path = '/services/api/ai_ask_answer/'
/** As many ids as an address holds for certain */
const AT_ONCE = 100

/** `filters`: the back end's own query keys. */
export async function listExchanges<Row = Exchange>(
  filters: Record<string, string | number | undefined>,
  options?: CallOptions,
): Promise<ListReply<Row>> {
  const user = userId()
  return user === ''
    ? { results: [], count: 0 }
    : $http.get<ListReply<Row>>(path, { user, ordering: '-id', ...filters }, options)
}

type NewExchange =
  | { ask_type: '知识问答'; ask: string; answer: string }
  | { ask_type: '提问题'; ask: string; question_id: string | number }
  | { ask_type: '试题攻破'; question_id: string | number; rank: string; subject: string }

const SAVE = '/services/api/submit_ai_ask_answer/'
type Saved = ApiResponse<{ data?: { id: number } & CreditFields }>

const nothing = { question_id: undefined, ask: undefined, answer: undefined }
/** The latest that ask the same, and have the same answer. */
function findEqual(exchange: NewExchange, options?: CallOptions) {
  const { ask_type, question_id: question, ask, answer } = { ...nothing, ...exchange }
  return sameIn(listExchanges({ ask_type, question, limit: 5 }, options), { ask_type, ask, answer })
}

function spent(reply: Saved): Saved {
  if (done(reply)) spendCredit(reply.data)
  return reply
}

/** Costs a credit. */
export const storeExchange = async (exchange: NewExchange) =>
  spent(await $once.post(SAVE, exchange, { find: () => findEqual(exchange) }))

interface Answered {
  key: string
  ask: string
  answer: string
}
/** Of answers that this run of the app has got: none of them was sent before */
const untried = new Set<string>()
const heard = new Map<string, (reply: Saved) => void>()

/** Whole answers that are still to be saved, each once, whatever the line does. */
export const unsavedAnswers = queuesOf<Answered>(
  'aiAnswers',
  async ({ key, ...answered }, options) => {
    const exchange = { ask_type: '知识问答', ...answered } as const
    const [saved] = untried.delete(key) ? [] : await findEqual(exchange, options)
    const reply: Saved = saved ? { data: saved } : await $http.post(SAVE, { ...exchange, request_id: key }, options)
    spent(reply)
    // refused only for now, it is sent again
    if (!done(reply) && !isFinal(reply)) return reply
    heard.get(key)?.(reply)
    heard.delete(key)
    return reply
  },
  { quiet: true },
)

/** `saved` hears how it went, unless the app has ended before. */
export function saveAnswer(ask: string, answer: string, saved: (reply: Saved) => void): void {
  const key = newKey()
  untried.add(key)
  heard.set(key, saved)
  unsavedAnswers().add({ key, ask, answer })
}

type Changes = { status: 2 } | { is_like: 1 } | { is_like: 2; reason: string; desc: string }
export const updateExchange = (id: number, changes: Changes) => $http.put(`${path}${id}/`, changes)

/** What the user thinks of an answer goes to the record that it has on the back end; the built-in ones have none. */
export const judge = async ({ id }: { id?: number }, send: (id: number) => Promise<ApiResponse>): Promise<boolean> =>
  id === undefined || Boolean(await whileSlow(attempt(send(id))))

export const markOpened = (id: number) => updateExchange(id, { status: 2 }).catch((error) => console.error(error))

export const deleteExchange = (id: number) =>
  $once.delete(`${path}${id}/`, {}, { isDone: () => isGone(listExchanges({ id }), id) })

/** Whether all of them are gone; the user has been told of a refusal. `gone` hears of each part, also of those before it. */
export async function deleteExchanges(ids: number[], gone: (ids: number[]) => void): Promise<boolean> {
  for (let from = 0; from < ids.length; from += AT_ONCE) {
    const some = ids.slice(from, from + AT_ONCE)
    const isDone = () => isGone(listExchanges({ limit: 9999 }), ...some)
    if (!(await attempt($once.delete(`${path}bulk_delete/?ids=${some.join()}`, {}, { isDone })))) return false
    gone(some)
  }
  return true
}

/** Worked explanations stay. */
export const clearExchanges = () =>
  $once.post(
    '/services/api/clear_ai_ask_answer/',
    {},
    { isDone: async () => !readList(await listExchanges({ 'ask_type!': '试题攻破', limit: 1 })).rows.length },
  )

/** Nothing for a guest. */
export async function getAskSummary(options?: CallOptions): Promise<AskSummary | undefined> {
  if (userId() === '') return undefined
  const reply = await $http.post<{ data?: AskSummary }>(
    '/services/api/get_ai_ask_answer_summary/',
    {},
    { ...options, reads: true },
  )
  return accepted(reply).data
}

/** What the assistant's tab shows next. */
export const handedOver = { id: 'lishiId', kind: 'lishiAsktype' }

/** Opens an answered exchange in the assistant's tab. */
export function goLishi({ id, ask_type, answer, status }: Exchange): void {
  if (answer === null) {
    toast('该问题暂未回答')
    return
  }
  setStorage(handedOver.id, id)
  setStorage(handedOver.kind, ask_type)
  switchTab('/pages/discover/index')
  if (status === 1) void markOpened(id)
}
