import { $http } from '@/common/ajax'
import { toFen } from '@/common/money'
import { $once } from '@/common/once'
import { getProducts } from '@/common/publicApi'
import { userId } from '@/common/session'
import { sendOrder } from '@/components/checkout/sale'
import type { PayType } from '@/components/payment/variants'
import { systemInfo } from '@/platform/device'

export interface StreamSession {
  /** The address of the socket for this one answer */
  wssUrl: string
  /** The request: the service's own, but for the question */
  body: { messages: { content: string }[] } & Record<string, unknown>
}

/** Code 99999 is a refusal, as for want of credits. */
export const startStream = (question: string) =>
  $http.post<{ data?: StreamSession }>(
    '/services/ai/base/start_spark_url/',
    { ask_type: '知识问答', user_id: userId(), words: question },
    { patience: 15_000 },
  )

export const reportAnswer = (exchange: number, text: string) =>
  $once.post('/services/api/function/submit_ai_report/', { object_id: exchange, report: text })

/** Whether an answer has come that the user hasn't opened yet. */
export async function hasNewAnswers(): Promise<boolean> {
  if (userId() === '') return false
  const reply = await $http.get<{ data?: { ask_count?: number } }>('/services/api/get_question_test_info/', undefined, {
    quiet: true,
  })
  return Number(reply.data?.ask_count) > 0
}

export interface CreditPackage {
  id: number
  /** "包月" gives a time in which asking is free */
  name: string
  /** Yuan */
  price: number | string
  /** Credits */
  quantity: number
  /** Also its name in Apple's store */
  product_no: string
  /** What it costs elsewhere, in yuan */
  description: string
}

/** The product of which the packages are pieces */
const CREDITS = 17

const channel = () => (systemInfo().system === 'ios' ? 'ios' : 'android')

export const getPackages = () =>
  $http.post<{ data?: CreditPackage[] }>('/services/api/function/get_ios_pay_list/', {
    type_commodity_business_id: CREDITS,
    channel: channel(),
  })

/** Nothing where credits aren't sold at present. */
export async function orderPackage({ price, quantity, product_no }: CreditPackage, payChannel: PayType) {
  const { results } = await getProducts<{ id: number }>({ type_commodity_business: CREDITS, status: 1 })
  if (!results?.[0]) return undefined
  const order = {
    channel: channel(),
    commodityBusinessId: results[0].id,
    price,
    totalFee: toFen(price),
    number: quantity,
    payChannel,
    realProductId: product_no,
  }
  return { ...(await sendOrder(order)), order }
}
