import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { $http } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { orderList } from '@/components/payment/variants'
import { openPage, relaunch } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { goBack, pageMounted, setUpPages, topPage } from '@/platform/pageStack'
import { providers } from '@/platform/stand-ins/payments'
import { openStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { createOrder } from './api'
import ConfirmOrder from './ConfirmOrder.vue'
import { useOrder } from './useOrder'

const ADDRESS = { name: '王海', phone: '13812345678', area: '上海市', detail: '东大名路 1 号' }
vi.mock('@/common/confirm', () => ({ confirm: vi.fn() }))
vi.mock('@/common/network', async (original) => ({ ...(await original<object>()), requireNetwork: async () => true }))
vi.mock('@/platform/toast', async (original) => ({ ...(await original<object>()), toast: vi.fn(() => () => {}) }))
vi.mock('./boughtGoods', () => ({ boughtGoods: vi.fn() }))
vi.mock('./api', () => ({
  createOrder: vi.fn(),
  getGoods: async (id: number) => ({ code: 200, data: { id, priceVip: 20 } }),
  getStoredAddress: async () => ({ code: 200, data: { particulars: JSON.stringify(ADDRESS) } }),
}))

const COINS = 1
const tellCoins = vi.fn(async () => {})
const answer = (...answers: boolean[]) => {
  vi.mocked(confirm).mockReset()
  for (const one of answers) vi.mocked(confirm).mockResolvedValueOnce(one)
}
const asked = () => vi.mocked(confirm).mock.calls.map(([{ title }]) => title)
const WARNING = '上一次航运币支付没有收到结果'

async function choose(id: number) {
  setStorage('updateCart', [{ id, number: 1, name: '避碰规则', price: 20, isInCart: false }])
  const order = createApp({}).runWithContext(() => useOrder(async () => false))
  await vi.waitFor(() => expect(order.address).toEqual(ADDRESS))
  return order
}

/** The coins are taken, and the phone never hears. By then it may be the next user's. */
async function loseReply(next = 41) {
  await openStorage('order')
  setStorage('user_id', 41)
  const order = await choose(7)
  vi.mocked(createOrder).mockImplementationOnce(async () => {
    setStorage('user_id', next)
    throw new Error('the line is down')
  })
  answer(true)
  await order.handlePay(COINS, tellCoins)
  expect(createOrder).toHaveBeenCalledTimes(1)
  return order
}
beforeEach(() => {
  vi.clearAllMocks()
})

test('after a lost reply every try is warned of, also after a look at the orders or a refusal', async () => {
  const order = await loseReply()
  answer(false)
  await order.handlePay(COINS, tellCoins)
  answer(true, true)
  vi.mocked(createOrder).mockResolvedValueOnce({ code: 500 })
  await order.handlePay(COINS, tellCoins)
  expect([asked(), vi.mocked(createOrder).mock.calls.length]).toEqual([[WARNING, '提示'], 2])
  answer(false)
  await order.handlePay(COINS, tellCoins)
  expect(asked()).toEqual([WARNING])
})

test('the next user of the phone hears nothing of it, and takes the warning from nobody', async () => {
  const order = await loseReply(42)
  expect(toast).not.toHaveBeenCalled()
  vi.mocked(createOrder).mockResolvedValueOnce({ code: 200 })
  answer(true)
  await order.handlePay(COINS, tellCoins)
  expect(createOrder).toHaveBeenCalledTimes(2)
  setStorage('user_id', 41)
  answer(false)
  await order.handlePay(COINS, tellCoins)
  expect(asked()).toEqual([WARNING])
})

test('who buys something else is warned still before the same goods are paid for again', async () => {
  await loseReply()
  vi.mocked(createOrder).mockResolvedValueOnce({ code: 200 })
  answer(true, true)
  await (await choose(8)).handlePay(COINS, tellCoins)
  expect(tellCoins).toHaveBeenCalledTimes(1)
  for (const [id, question] of [
    [8, '提示'],
    [7, WARNING],
  ] as const) {
    answer(false)
    await (await choose(id)).handlePay(COINS, tellCoins)
    expect(asked()).toEqual([question])
  }
})

test('coins are not taken once more where a late reply comes while the user is asked', async () => {
  await openStorage('order')
  setStorage('user_id', 44)
  const order = await choose(7)
  vi.useFakeTimers()
  let take = (_: { code: number }) => {}
  vi.mocked(createOrder).mockReturnValueOnce(new Promise((resolve) => (take = resolve)))
  answer(true, true)
  const first = order.handlePay(COINS, tellCoins)
  await vi.advanceTimersByTimeAsync(15_000)
  await first
  vi.mocked(confirm).mockImplementationOnce(async () => {
    take({ code: 200 })
    return true
  })
  await order.handlePay(COINS, tellCoins)
  vi.useRealTimers()
  expect([createOrder, tellCoins].map((call) => vi.mocked(call).mock.calls.length)).toEqual([1, 1])
})

test.each([{ left: 41 }, { left: [41] }])(
  'the warning that an earlier version has left as $left stands',
  async ({ left }) => {
    await openStorage('order')
    setStorage('user_id', 41)
    setStorage('unsureCoinOrder', left)
    const order = await choose(7)
    answer(false)
    await order.handlePay(COINS, tellCoins)
    expect(asked()).toEqual([WARNING])
  },
)

const route = '/pages/home/shop/shop-order/shop-order'
async function openOrder() {
  await openStorage('order')
  setStorage('user_id', 43)
  setStorage('updateCart', [{ id: 7, number: 1, name: '避碰规则', price: 20, isInCart: false }])
  setUpPages(
    { routes: { '/home': {}, [route]: {}, [orderList]: {} }, tabs: ['/home'], entry: '', home: '/home' },
    () => {},
  )
  relaunch('/home')
  openPage(route)
  const page = topPage()
  if (!page) throw new Error('not opened')
  const seller = defineComponent(() => {
    providePage(page)
    return () => h(ConfirmOrder)
  })
  const app = createApp(seller)
  const screen = document.body.appendChild(document.createElement('div'))
  app.mount(screen)
  pageMounted(page)
  await vi.waitFor(() => expect(screen.textContent).toContain(ADDRESS.name))
  const leave = () => {
    goBack()
    app.unmount()
  }
  return { pay: () => screen.querySelector<HTMLElement>('.confirm')?.click(), screen, leave }
}

test('no way back offers again what is paid', async () => {
  const { pay } = await openOrder()
  vi.spyOn(providers.wxpay, 'requestPayment').mockResolvedValue()
  vi.spyOn($http, 'post').mockResolvedValue({ code: 200 })
  vi.mocked(createOrder).mockResolvedValueOnce({ code: 200, data: { orderNo: '2601' } })
  pay()
  await vi.waitFor(() => expect(topPage()?.route).toBe(orderList), 8000)
  goBack()
  expect(topPage()?.route).toBe('/home')
})

test('coins that were taken late are told with their order, and before the same is paid for again', async () => {
  const dialog = () => document.querySelector('.van-dialog:not([class*=leave])')?.textContent
  const left = await openOrder()
  left.screen.querySelector<HTMLElement>('input[value="1"]')?.click()
  let take = (_: { code: number; data: { orderNo: string } }) => {}
  vi.mocked(createOrder).mockReturnValueOnce(new Promise((resolve) => (take = resolve)))
  answer(true)
  left.pay()
  await vi.waitFor(() => expect(createOrder).toHaveBeenCalled())
  left.leave()
  take({ code: 200, data: { orderNo: '2602' } })
  await vi.waitFor(() => expect(dialog()).toBe('上一笔订单已支付成功交易号：2602确定'))
  document.querySelector<HTMLElement>('.van-dialog__confirm')?.click()
  const { pay } = await openOrder()
  pay()
  await vi.waitFor(() => expect(dialog()).toContain('上一笔订单已支付成功交易号：2602不再支付再买一单'))
  expect(createOrder).toHaveBeenCalledTimes(1)
})
