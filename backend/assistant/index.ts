/** The assistant: answers questions from what the back end has written, and sells the credits that they cost. */
import { randomUUID } from 'node:crypto'
import { sampleQuestions } from '../banks/questions.ts'
import { findPassages } from '../knowledge/passages.ts'
import type { Account } from '../shared/accounts.ts'
import type { Seller } from '../shared/pay.ts'
import { AI_QUESTIONS } from '../shared/purchases.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { readMessage, type SocketRoutes, socketUrl } from '../shared/sockets.ts'
import { stored } from '../shared/stored.ts'
import { addCredits, exchanges, outOfCredits } from './exchanges.ts'

const NOTHING_FOUND = 62001
const MORE = 1
const LAST = 2

/** Characters of an answer that are sent at once, and the milliseconds between */
const PIECE = 14
const PACE = 120
const THINKING_TIME = 800

/** Each lets its owner ask one question */
const tickets = stored('assistant tickets', () => new Set<string>())

/**
 * The best passage leads under a heading of up to three of its keywords, or its title if it has
 * none. The other passages follow as related points, and only the best one's source is named.
 */
function answer(question: string): string | undefined {
  const [best, ...others] = findPassages(question)
  if (!best) return undefined
  return [
    `**${best.keywords.slice(0, 3).join('、') || best.title}**`,
    best.text,
    ...(others.length ? ['**相关要点**', ...others.map(({ text }) => text)] : []),
    `出处：${best.source}`,
  ].join('\n\n')
}

export const assistantSockets: SocketRoutes = {
  '/sockets/assistant': (socket, { ticket = '' }) => {
    // Deleting both checks the ticket and uses it up, so a second connection with the same one is
    // closed too. 1008 is the WebSocket code for a policy violation.
    if (!tickets.delete(ticket)) return socket.close(1008)
    const send = (frame: { code: number; status?: number; content?: string }) => socket.send(JSON.stringify(frame))
    // Only the first message is answered; later ones on the same socket are ignored.
    socket.once('message', (message) => {
      const question = String(readMessage(message).messages?.[0]?.content ?? '')
      const text = answer(question)
      let sent = 0
      // Sends one piece and plans the next. A text of 30 characters goes out as 14, 14 and 2 with
      // the statuses MORE, MORE, LAST; one of exactly 28 ends with its second piece, without an
      // empty frame after it.
      const next = () => {
        if (text === undefined) return send({ code: NOTHING_FOUND })
        const content = text.slice(sent, sent + PIECE)
        sent += PIECE
        send({ code: 0, status: sent < text.length ? MORE : LAST, content })
        if (sent < text.length) timer = setTimeout(next, PACE)
      }
      // Declared after next, which is fine because next first runs once this line is done. Since
      // next puts each new timer in the same variable, closing the socket stops whichever is
      // pending.
      let timer = setTimeout(next, THINKING_TIME)
      socket.on('close', () => clearTimeout(timer))
    })
  },
}

/** The product under which credits are sold, as the list of all products has it */
export const creditProduct = {
  id: 170,
  type_commodity_business: AI_QUESTIONS,
  status: 1,
  is_deleted: false,
  name: 'AI问答次数',
  tags: '[]',
  school: { name: '' },
  price: '',
  left_quota: 0,
  end_time: '9999-12-31 23:59:59',
}

/**
 * product_no is what an order names. Where freeDays is set, addCredits extends the free time and
 * adds no credits; the quantity of 1 still matters, as it makes the purchase's consume_count
 * negative, which is how purchases are told from exchanges. The app gets these offers without
 * freeDays.
 */
const packages = [
  { id: 1, name: '10次', price: '9.9', quantity: 10, product_no: 'kelvaro.ai.10', description: '15', freeDays: 0 },
  { id: 2, name: '30次', price: '19.9', quantity: 30, product_no: 'kelvaro.ai.30', description: '45', freeDays: 0 },
  { id: 3, name: '包月', price: '30', quantity: 1, product_no: 'kelvaro.ai.month', description: '60', freeDays: 30 },
]

/**
 * Undefined means that the order is for another product; a refusal means that it is for credits
 * but names no package on the list.
 */
export const sellCredits: Seller = (account, { commodityBusinessId, realProductId, totalFee, payChannel }) => {
  if (Number(commodityBusinessId) !== creditProduct.id) return undefined
  const chosen = packages.find(({ product_no }) => product_no === realProductId)
  if (!chosen) return refused('该套餐已下架，请重新选择')
  const { name, quantity, freeDays } = chosen
  const price = Number(chosen.price)
  return {
    kind: AI_QUESTIONS,
    title: `AI问答次数 ${name}`,
    price,
    totalFee,
    payChannel,
    productId: chosen.product_no,
    // Credits are added only here, not when the order is described. The amount recorded is the
    // package's own price.
    onPaid: (orderNo) => addCredits(account, { quantity, freeDays, amount: price, orderNo }),
  }
}

const reports = stored('answer reports', () => new Map<Account, { exchange: number; text: string }[]>())

const routes = (): Routes => ({
  'POST /services/ai/base/start_spark_url/': signedIn(({ account, origin }) => {
    // Only looks whether a credit is left. It is taken later, by ask, when the app submits the
    // finished exchange.
    const refusal = outOfCredits(account)
    if (refusal) return refusal
    // The socket's handler gets no account, only what the address carries, so the ticket stands
    // for the sign-in checked here.
    const ticket = randomUUID()
    tickets.add(ticket)
    const wssUrl = `${socketUrl(origin, '/sockets/assistant')}?ticket=${ticket}`
    return { code: 0, data: { wssUrl, body: { messages: [{ role: 'user', content: '' }] } } }
  }),
  'POST /services/api/function/submit_ai_report/': signedIn(({ account, body }) => {
    const text = String(body.report ?? '').trim()
    if (!text) return refused('请填写举报内容')
    reports.set(account, [...(reports.get(account) ?? []), { exchange: Number(body.object_id), text }])
    return { code: 0, msg: '举报成功' }
  }),
  'POST /services/api/function/get_ios_pay_list/': ({ body }) => ({
    code: 0,
    data:
      Number(body.type_commodity_business_id) === creditProduct.type_commodity_business
        ? packages.map(({ freeDays, ...offer }) => offer)
        : [],
  }),
})

export const assistant = (env: Record<string, string>): Routes[] => [
  routes(),
  exchanges(sampleQuestions(env.VITE_TITLE_KEY ?? '')),
]
