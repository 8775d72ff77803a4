/** The users' questions to the AI, its answers, and the credits that they cost. */

import { explanations } from '../answering/explanations.ts'
import type { KnownQuestion, SampleQuestions } from '../banks/questions.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/** 试题攻破: a worked explanation of a question that the user keeps getting wrong */
type Kind = '知识问答' | '提问题' | '试题攻破' | '笔记' | '购买次数' | '包月'

const WAITING = 0
const ANSWERED = 1
const OPENED = 2

interface Exchange {
  id: number
  ask_type: Kind
  ask: string
  answer: string | null
  status: number
  question: number | null
  question_get: unknown
  /** Of the question's bank */
  subject: string
  imgs: string
  creation: string
  answer_time: string | null
  /** Credits; below 0 where the record is a purchase of some */
  consume_count: number
  is_like?: number
  reason?: string
  desc?: string
  /** Of a purchase only */
  name?: string
  count?: number
  amount?: number
  order_no?: string
}

interface Waiting {
  exchange: Exchange
  answer: string
  due: number
}

const FIRST_CREDITS = 20
/** How long an answer that isn't there at once takes */
const WRITING_TIME = 15_000
const NO_CREDITS = 99999

interface Own {
  credits: number
  /** Until then asking is free; empty where it never was */
  freeUntil: string
  exchanges: Exchange[]
  waiting: Waiting[]
}
const kept = stored('exchanges', () => new Map<Account, Own>())
const ids = stored('exchange ids', () => ({ last: 0 }))

const timeText = (time = Date.now()) => new Date(time).toLocaleString('sv-SE')

/** What the back end keeps of this user, with the answers that are due by now. */
function ownOf(account: Account): Own {
  const own = kept.get(account) ?? { credits: FIRST_CREDITS, freeUntil: '', exchanges: [], waiting: [] }
  kept.set(account, own)
  for (const { exchange, answer, due } of own.waiting.filter(({ due }) => due <= Date.now()))
    Object.assign(exchange, { answer, status: ANSWERED, answer_time: timeText(due) })
  own.waiting = own.waiting.filter(({ due }) => due > Date.now())
  return own
}

const isFree = ({ freeUntil }: Own) => freeUntil > timeText()

/** As the user's profile has them: -1 stands for as many as one likes until the date. */
export function creditsOf(account: Account) {
  const own = ownOf(account)
  return isFree(own)
    ? { ai_ask_count: -1, ai_ask_expire_time: own.freeUntil }
    : { ai_ask_count: own.credits, ai_ask_expire_time: null }
}

export const outOfCredits = (account: Account) =>
  creditsOf(account).ai_ask_count === 0 ? refused('您的问答次数已用完，请先购买次数', NO_CREDITS) : undefined

function add(own: Own, record: Partial<Exchange> & Pick<Exchange, 'ask_type' | 'consume_count'>): Exchange {
  ids.last += 1
  const blank = { ask: '', answer: null, status: WAITING, question: null, question_get: null, subject: '', imgs: '' }
  const added: Exchange = { ...blank, id: ids.last, creation: timeText(), answer_time: null, ...record }
  own.exchanges.unshift(added)
  return added
}

export interface Asked {
  ask_type: Kind
  ask?: string
  question?: KnownQuestion
  subject?: string
  answer: string
  /** The answer comes later, and the user is shown that it is new */
  takesTime?: boolean
}

/** Keeps an exchange and takes its credit; the reply is what the app gets. Without a credit it is refused. */
export function ask(account: Account, asked: Asked) {
  const refusal = outOfCredits(account)
  if (refusal) return refusal
  const own = ownOf(account)
  if (!isFree(own)) own.credits -= 1
  // what the AI adds to a note is kept with the note
  const id = asked.ask_type === '笔记' ? undefined : keep(own, asked).id
  return { code: 0, msg: '提交成功', data: { id, ...creditsOf(account) } }
}

function keep(own: Own, { ask_type, ask = '', question, subject = question?.subject, answer, takesTime }: Asked) {
  // the banks lock their titles, the lists of exchanges don't
  const about = question && { question: question.id, question_get: { ...question.record, title: question.title } }
  const exchange = add(own, { ask_type, ask, subject: subject ?? '', ...about, consume_count: 1 })
  if (takesTime) own.waiting.push({ exchange, answer, due: Date.now() + WRITING_TIME })
  else Object.assign(exchange, { answer, status: OPENED, answer_time: exchange.creation })
  return exchange
}

/** Hands over bought credits: a number of them, or a time in which asking is free. */
export function addCredits(
  account: Account,
  { quantity, freeDays = 0, amount, orderNo }: { quantity: number; freeDays?: number; amount: number; orderNo: string },
): void {
  const own = ownOf(account)
  if (freeDays) {
    const from = isFree(own) ? new Date(own.freeUntil).getTime() : Date.now()
    own.freeUntil = timeText(from + freeDays * 24 * 60 * 60 * 1000)
  } else own.credits += quantity
  const purchase = { name: '充值次数', count: quantity, amount, order_no: orderNo }
  add(own, { ask_type: freeDays ? '包月' : '购买次数', status: OPENED, consume_count: -quantity, ...purchase })
}

type Test = (exchange: Exchange, value: string) => boolean
const dated =
  (from: number, to: number): Test =>
  ({ creation }, value) =>
    creation.slice(from, to) === value

/** By the query keys that choose among exchanges. Whose they are is settled by the token alone. */
const filters: Record<string, Test> = {
  id: ({ id }, value) => id === Number(value),
  ask_type: ({ ask_type }, value) => ask_type === value,
  'ask_type!': ({ ask_type }, value) => ask_type !== value,
  status: ({ status }, value) => status === Number(value),
  status__gte: ({ status }, value) => status >= Number(value),
  question: ({ question }, value) => question === Number(value),
  ask__icontains: ({ ask }, value) => ask.toLowerCase().includes(value.toLowerCase()),
  consume_count__lt: ({ consume_count }, value) => consume_count < Number(value),
  creation__year: dated(0, 4),
  creation__month: dated(5, 7),
  creation__day: dated(8, 10),
}

const isPurchase = ({ consume_count }: Exchange) => consume_count < 0
const isBreaking = ({ ask_type }: Exchange) => ask_type === '试题攻破'

function list(account: Account, query: Record<string, string>) {
  const given = Object.entries(filters).filter(([name]) => query[name])
  const found = ownOf(account).exchanges.filter(
    (exchange) =>
      // purchases are no exchanges: only who asks for them sees them
      isPurchase(exchange) === 'consume_count__lt' in query &&
      given.every(([name, test]) => test(exchange, query[name] ?? '')),
  )
  // what still waits has the latest answer of all
  const answered = ({ answer_time }: Exchange) => answer_time ?? '~'
  if (query.ordering?.startsWith('-answer_time'))
    found.sort((a, b) => (answered(a) === answered(b) ? b.id - a.id : answered(a) < answered(b) ? 1 : -1))
  const offset = Number(query.offset ?? 0)
  return { count: found.length, results: found.slice(offset, offset + Number(query.limit ?? 20)) }
}

function remove(account: Account, goes: (exchange: Exchange) => boolean) {
  const own = ownOf(account)
  own.exchanges = own.exchanges.filter((exchange) => isPurchase(exchange) || !goes(exchange))
  own.waiting = own.waiting.filter(({ exchange }) => own.exchanges.includes(exchange))
  return { code: 0, msg: '删除成功' }
}

function summary(account: Account) {
  const exchanges = ownOf(account).exchanges.filter((exchange) => !isPurchase(exchange))
  const breakings = exchanges.filter(isBreaking)
  const asks = exchanges.filter((exchange) => !isBreaking(exchange))
  return {
    today_count: asks.filter(({ creation }) => creation.slice(0, 10) === timeText().slice(0, 10)).length,
    total_count: asks.length,
    undone_count: breakings.filter(({ status }) => status === WAITING).length,
    done_count: breakings.filter(({ status }) => status !== WAITING).length,
    view_count: breakings.filter(({ status }) => status === ANSWERED).length,
  }
}

export function exchanges(questions: SampleQuestions): Routes {
  /** Answered later, from what is written about the question */
  function askAbout(account: Account, kind: '提问题' | '试题攻破', body: Record<string, unknown>) {
    const question = questions.find(body.question_id)
    const explain = explanations.jiangjie
    if (!question || !explain) return refused('试题不存在', NO_CREDITS)
    const isUnderWay = ownOf(account).waiting.some(
      ({ exchange }) => isBreaking(exchange) && exchange.question === question.id,
    )
    if (kind === '试题攻破' && isUnderWay) return refused('该题正在攻破中，请耐心等待', NO_CREDITS)
    const answer = explain(question, questions.ofBank(question.record.contentsId))
    const asked = kind === '提问题' ? String(body.ask ?? '') : question.title
    const subject = body.subject ? String(body.subject) : undefined
    return ask(account, { ask_type: kind, ask: asked, question, subject, answer, takesTime: true })
  }

  return {
    'POST /services/api/submit_ai_ask_answer/': signedIn(({ account, body }) => {
      const { ask_type } = body
      if (ask_type === '提问题' || ask_type === '试题攻破') return askAbout(account, ask_type, body)
      if (ask_type !== '知识问答' || !String(body.ask ?? '').trim()) return refused('请输入您的问题', NO_CREDITS)
      return ask(account, { ask_type, ask: String(body.ask), answer: String(body.answer ?? '') })
    }),
    'GET /services/api/ai_ask_answer/': signedIn(({ account, query }) => list(account, query)),
    'PUT /services/api/ai_ask_answer/:id/': signedIn(({ account, params, body }) => {
      const exchange = ownOf(account).exchanges.find(({ id }) => id === Number(params.id))
      if (!exchange || isPurchase(exchange)) return refused('记录不存在')
      const { is_like, reason, desc } = body
      if (is_like) Object.assign(exchange, { is_like, reason, desc })
      if (body.status === OPENED && exchange.status === ANSWERED) exchange.status = OPENED
      return { code: 0, msg: '操作成功' }
    }),
    'DELETE /services/api/ai_ask_answer/bulk_delete/': signedIn(({ account, query }) => {
      const ids = new Set((query.ids ?? '').split(',').map(Number))
      return remove(account, ({ id }) => ids.has(id))
    }),
    'DELETE /services/api/ai_ask_answer/:id/': signedIn(({ account, params }) =>
      remove(account, ({ id }) => id === Number(params.id)),
    ),
    // worked explanations have a list of their own, and are deleted there
    'POST /services/api/clear_ai_ask_answer/': signedIn(({ account }) =>
      remove(account, (exchange) => !isBreaking(exchange)),
    ),
    'POST /services/api/get_ai_ask_answer_summary/': signedIn(({ account }) => ({ code: 0, data: summary(account) })),
    'GET /services/api/get_question_test_info/': signedIn(({ account }) => {
      const unread = ownOf(account).exchanges.filter((it) => it.status === ANSWERED && !isBreaking(it))
      return { code: 0, data: { ask_count: unread.length } }
    }),
  }
}
