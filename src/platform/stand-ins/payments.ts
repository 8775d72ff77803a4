/** Plays the payment services where the phone has none: a dialog takes the place of their own views. */
import { request } from '@/platform/http'
import { showModal } from '@/platform/modal'
import type { PaymentApp, PaymentProviders } from '@/platform/payments'

async function call<Fields>(path: string, data: unknown): Promise<Fields> {
  const { body } = await request({ method: 'POST', url: `/stand-ins/${path}`, data })
  const reply = body as { code: number; msg: string } & Fields
  if (reply.code !== 200) throw new Error(reply.msg)
  return reply
}

async function ask(service: string, what: string, price = ''): Promise<void> {
  const content = price ? [`${what} `, { strong: `¥${price}` }] : what
  const pays = await showModal({ title: `${service}（模拟）`, content, cancel: '取消', confirm: '支付' })
  if (!pays) throw new Error('用户取消支付')
}

const app = (service: string): PaymentApp => ({
  async requestPayment(orderInfo) {
    const { title, price } = await call<{ title: string; price: string }>('bill', { orderInfo })
    await ask(service, title, price)
    await call('pay', { orderInfo })
  },
})

export const providers: Required<PaymentProviders> = {
  wxpay: app('微信支付'),
  alipay: app('支付宝'),
  appleiap: {
    requestProduct: async (ids) => ids.map((productid) => ({ productid })),
    async requestPayment(purchase) {
      await ask('App Store', `购买 ${purchase.productid}`)
      return call('app-store', purchase)
    },
    async finishTransaction() {},
  },
}
