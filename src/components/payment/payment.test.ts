/*
 * Mounts the payment dialog on a page of the page stack and drives it through confirmPay or real
 * taps, to see who is charged, told and led on. Most tests mock the provider's requestPayment and
 * the back end's $http.post, whose code 200 means paid and 500 not yet. What comes out is read
 * from the toast, the dialog text, the route on top and the unsettledOrders list in storage. Where
 * patience matters, only setTimeout and clearTimeout are faked, so promises and rendering still
 * take real time. Storage, page stack and mounted apps are shared, so they are put back around
 * each test.
 */
import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { createApp, defineComponent, h, nextTick, reactive, ref } from 'vue'
import { $http } from '@/common/ajax'
import { refreshUser } from '@/common/session'
import { onPaid, overlap, settleOrders } from '@/common/unsettledOrders'
import { openPage, relaunch } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { goBack, pageMounted, setUpPages, topPage } from '@/platform/pageStack'
import { providers } from '@/platform/stand-ins/payments'
import { getStorage, openStorage, removeStorage, setStorage } from '@/platform/storage'
import Payment from './payment.vue'
import type { PaymentOptions, PayOrderReply } from './rules'
import type { ConfirmPay } from './usePayment'
import { orderList, purchasePages } from './variants'

/**
 * Taken once at load: the spies sit on these objects, while one test below replaces the getter on
 * providers instead.
 */
const { wxpay, appleiap } = providers
const ORDER = { orderNo: '2601' }
/**
 * An element that isn't displayed has no offsetParent, so a hidden dialog or toast that is still
 * in the document doesn't count.
 */
const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].find((element) => element.offsetParent)
// a closed dialog fades for a moment
const dialogText = () => visible('.van-dialog:not([class*=leave])')?.textContent ?? ''
/**
 * The text must match exactly, so a loading toast, or a dialog that tells of an earlier order, is
 * not taken for this success.
 */
const told = () => visible('.van-toast')?.textContent === '支付成功'
/**
 * Vant puts this class on the body while a toast forbids taps, which makes it the sign that the
 * screen is covered.
 */
const blocked = () => document.body.classList.contains('van-toast--unclickable')
const press = (selector: string) => userEvent.click(visible(selector) as HTMLElement)

/** Lets real work be done while the clock hardly moves. */
const soon = (check: () => unknown) => vi.waitFor(check, { interval: 1, timeout: 8000 })
/**
 * The async variant lets promise callbacks run between the timers, so a chain of check, answer and
 * next check goes on within one call.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
/**
 * Waits for the question, answers it and waits until it is gone. Without the last step a second
 * question with the same words could be taken for the first.
 */
async function answer(question: string, button: 'confirm' | 'cancel') {
  await soon(() => expect(dialogText()).toContain(question))
  // A missing button is passed over here, but then the question stays and the wait below fails.
  visible(`.van-dialog__${button}`)?.click()
  await soon(() => expect(dialogText()).not.toContain(question))
}

/** Opens a seller's page, on which the payment dialog stands. */
function sell(options: PaymentOptions) {
  openPage('/seller')
  const page = topPage()
  if (!page) throw new Error('not opened')
  // Filled by Vue on mounting and emptied on unmounting, so confirmPay below answers false once
  // the app is gone.
  const dialog = ref<{ confirmPay: ConfirmPay }>()
  // Returned as `given`, so that a test can change the options under a mounted dialog. The render
  // function spreads them anew and so passes the change on.
  const given = reactive(options)
  const seller = defineComponent(() => {
    // Must run in the setup of the parent: what is provided here reaches the dialog below it, not
    // the component itself.
    providePage(page)
    return () => h(Payment, { ref: dialog, ...given })
  })
  const app = createApp(seller)
  app.mount(document.body.appendChild(document.createElement('div')))
  pageMounted(page)
  open.push(app)
  // Passes the call on when it is made, not when the page is built, because the ref has no dialog
  // before mounting.
  const confirmPay: ConfirmPay = async (...order) => dialog.value?.confirmPay(...order) ?? false
  return { confirmPay, given }
}
/**
 * The apps that afterEach has to unmount. It may stand below sell, which runs only once the module
 * has been evaluated.
 */
const open: { unmount(): void }[] = []

// Storage is opened before the token goes into it, and the token is there before the user is
// fetched. Some tests then store orders under this user's user_id.
beforeAll(async () => {
  await openStorage('payment')
  const reply = await $http.post<{ token: string }>('/loginSms', { username: '15100000113', code: '123456' })
  setStorage('token', reply.token)
  await refreshUser()
})
/**
 * Listens for paid orders: its number of calls says how often a payment was announced, however
 * often the user is asked about it afterwards.
 */
const withdrawn = vi.fn(async () => {})
// An order left in storage would bring up the question about an earlier payment in the next test,
// so the list goes first. mockReset returns the mock itself, which is emptied and registered in
// one step.
beforeEach(() => {
  removeStorage('unsettledOrders')
  onPaid(withdrawn.mockReset())
  const routes = {
    '/seller': {},
    '/form': {},
    '/other': {},
    '/home': {},
    [orderList]: {},
    [purchasePages.baoming ?? '']: {},
  }
  setUpPages({ routes, tabs: ['/home'], entry: '', home: '/home' }, () => {})
  // Leaves /home alone on the stack, so going back from a seller's page that was opened directly
  // ends there.
  relaunch('/home')
})
afterEach(async () => {
  // until no toast speaks of an order any more
  if (vi.isFakeTimers()) await seconds(2)
  // splice(0) hands out the apps and empties the shared list at once, so no app is unmounted
  // twice.
  for (const app of open.splice(0)) app.unmount()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

// Runs against the order endpoint without mocking the provider. The three rounds share one dialog,
// so each also shows that the one before gave the button back.
test('a double tap orders once; after a refusal and a cancel the user tries again, and is led on once paid', async () => {
  // In hundredths: 12.5 on the page is 1250. The first fee of 1 doesn't match and is refused, the
  // other two bring up the dialog with ¥12.50.
  const fees = [1, 1250, 1250]
  // Refers to seller, which is assigned only below. That works because the handler runs at a tap,
  // after sell has returned.
  const order = vi.fn(async (payType: number) => {
    const sent = { payChannel: payType, totalFee: fees.shift() }
    const reply = await $http.post<{ data: PayOrderReply }>(`${location.origin}/stand-ins/order`, sent)
    return reply.code === 200 && seller.confirmPay(3, reply.data)
  })
  const seller = sell({ payText2: 12.5, tiaoType: 'baoming', onHandlePay: order })
  // While the button is loading the selector finds nothing and the click fails, so waitFor tries
  // again until the round before has ended.
  const confirm = () => vi.waitFor(() => press('.confirm:not(.van-button--loading)'), 8000)

  await userEvent.dblClick(visible('.confirm') as HTMLElement)
  await vi.waitFor(() => expect(document.body.textContent).toContain('订单金额有误'), 8000)
  expect(order).toHaveBeenCalledTimes(1)

  await confirm()
  await vi.waitFor(() => expect(dialogText()).toContain('¥12.50'), 8000)
  await press('.van-dialog__cancel')
  await vi.waitFor(() => expect(document.body.textContent).toContain('用户取消支付'), 8000)

  await confirm()
  await vi.waitFor(() => expect(dialogText()).toContain('¥12.50'), 8000)
  await press('.van-dialog__confirm')
  await vi.waitFor(() => expect(topPage()?.route).toBe(purchasePages.baoming), 8000)
  // One refused, one cancelled and one paid. The second tap of the double tap would have made it
  // four.
  expect(order).toHaveBeenCalledTimes(3)
})

// The handler is what creates the order, so it must not be reached when the provider is missing.
// Otherwise an order would be left that nobody can pay.
test('nothing is ordered where the phone has no way to pay for it', async () => {
  vi.spyOn(providers, 'wxpay', 'get').mockReturnValue(undefined as never)
  const onHandlePay = vi.fn(async () => false)
  sell({ onHandlePay })
  await press('.confirm')
  await vi.waitFor(() => expect(document.body.textContent).toContain('暂不支持该支付方式'))
  expect(onHandlePay).not.toHaveBeenCalled()
})

test('an unconfirmed payment: one notice, then quiet checks until it is confirmed, or the page is left and asks no more', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  // Read anew at each check, so assigning another function changes the back end's answer in the
  // middle of a wait.
  let reply = async () => ({ code: 500 })
  const checks = vi.spyOn($http, 'post').mockImplementation((() => reply()) as never)
  const seller = sell({})
  const pay = async () => {
    checks.mockClear()
    const paid = seller.confirmPay(3, ORDER)
    await soon(() => expect(checks).toHaveBeenCalled())
    // Wrapped in an object, because an async function that returned the promise itself would make
    // `await pay()` wait for the end of the payment.
    return { paid }
  }

  // The first check goes out at once and the others follow a second apart. By 15.5 seconds those
  // at 0 to 15 make 16, with no notice yet and the screen covered. After 21.5 seconds there are
  // 22, so the checks go on behind the notice and after it.
  const first = await pay()
  await seconds(8)
  // A check that fails counts like one that says not yet: it neither ends the wait nor shows an
  // error.
  reply = () => Promise.reject(new Error('no network'))
  await seconds(7.5)
  expect([checks.mock.calls.length, dialogText(), blocked()]).toEqual([16, '', true])
  await seconds(1)
  await answer('交易号：2601,可能发生问题', 'confirm')
  await seconds(5)
  expect([checks.mock.calls.length, dialogText(), blocked()]).toEqual([22, '', false])

  reply = async () => ({ code: 200 })
  // confirmPay had answered false when patience ran out. The confirmation that comes later still
  // leads to the order list, without a second call.
  await seconds(3)
  // the pay button has come back long before
  expect([await first.paid, topPage()?.route]).toEqual([false, orderList])
  goBack()

  // the next payment has the same patience, and a late confirmation takes its notice away
  reply = async () => ({ code: 500 })
  // The same two marks as before: nothing at 15.5 seconds, the notice at 16.5. This time nobody
  // answers it, and the confirmation has to close it.
  await pay()
  await seconds(15.5)
  expect(dialogText()).toBe('')
  await seconds(1)
  await soon(() => expect(dialogText()).toContain('交易号'))
  reply = async () => ({ code: 200 })
  await seconds(3)
  expect([dialogText(), topPage()?.route]).toEqual(['', orderList])
  goBack()

  reply = async () => ({ code: 500 })
  const last = await pay()
  await seconds(2)
  // Counts only the checks made after leaving. None may follow in the next two seconds, and the
  // cover must go at once, since it would block the page below.
  checks.mockClear()
  goBack()
  await nextTick()
  expect(blocked()).toBe(false)
  await seconds(2)
  expect([await last.paid, checks.mock.calls.length, topPage()?.route]).toEqual([false, 0, '/home'])

  // the user comes back and pays again, for what is paid already
  const again = sell({})
  // From here on no charge is expected: both tries end at the question about the earlier order.
  charge.mockClear()
  reply = async () => ({ code: 500 })
  const warned = again.confirmPay(3, { orderNo: '2602' })
  await soon(() => expect(checks).toHaveBeenCalled())
  await seconds(5)
  await answer('再次支付可能重复扣款', 'cancel')
  expect(await warned).toBe(false)
  reply = async () => ({ code: 200 })
  // The earlier order now counts as paid. Declining another one for the same purchase leads on as
  // if this payment had succeeded, so the answer is true though nothing was charged.
  const found = again.confirmPay(3, { orderNo: '2603' })
  await answer('上一笔订单已支付成功', 'cancel')
  await seconds(2)
  expect([await found, charge.mock.calls.length, topPage()?.route]).toEqual([true, 0, orderList])
})

// Each row changes one option between the payment and its confirmation, so the purchase on the
// page is no longer the one that was paid. The success then has to be told in a dialog that names
// the earlier order, not by the toast.
test.each([
  ['another question', { text: 'earlier' }, { text: 'new' }],
  ['a place for somebody else', { details: '周小海' }, { details: '李大江' }],
  ['a larger package', { payText2: 19.9 }, { payText2: '30' }],
])('a late payment is no success for %s on the page, which stays, and every other try asks', async (...row) => {
  const [, earlier, current] = row
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // A timeout leaves open whether money was taken, so the back end is still asked, but with less
  // patience: five seconds are enough for confirmPay to answer false.
  const charge = vi.spyOn(wxpay, 'requestPayment').mockRejectedValue(new Error('timeout'))
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const seller = sell(earlier)
  const paid = seller.confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  await seconds(5)
  expect(await paid).toBe(false)
  // Changes the reactive options in place. A new object would not reach the dialog.
  Object.assign(seller.given, current)
  checks.mockResolvedValue({ code: 200 })
  await soon(async () => {
    await seconds(0.5)
    expect(dialogText()).toContain('上一笔订单已支付成功交易号：2601')
  })
  await answer('上一笔订单已支付成功', 'confirm')
  // Declining means 'wait' here and not 'over', because what stands on the page isn't bought:
  // false, no toast and the same page. The paid order stays known, so the second try asks again.
  for (const orderNo of ['2602', '2603']) {
    const again = seller.confirmPay(3, { orderNo })
    await answer('上一笔订单已支付成功', 'cancel')
    expect([await again, told(), topPage()?.route]).toEqual([false, false, '/seller'])
  }
  // One charge for the first order and one announcement, though the dialog about it came three
  // times.
  expect([charge.mock.calls.length, withdrawn.mock.calls.length]).toEqual([1, 1])
})

// overlap is broader than the sameness that the cases above turn on: a purchase here is a route
// and its ids, without a price. One shared id is enough, as '2' in '1' and '2', and two empty
// lists on the same route match as well.
test.each([
  ['another class', { route: '/place', ids: ['4'] }, false],
  ['the same class for another price', { route: '/place', ids: ['3'] }, true],
  ['one of several books', { route: '/shop', ids: ['2'] }, true],
  ['another question', { route: '/question', ids: [] }, true],
])('%s may be a second try: %s', (_, purchase, isAgain) => {
  const earlier = [
    { route: '/place', ids: ['3'] },
    { route: '/shop', ids: ['1', '2'] },
    { route: '/question', ids: [] },
  ]
  expect(earlier.some((order) => overlap(purchase, order))).toBe(isAgain)
})

test('who goes back while the money is being confirmed finds nothing that offers it again', async () => {
  vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  // The promise below puts its resolve function in here, so the test decides when the back end
  // answers. The executor runs at once, so confirm is in place before the first check.
  let confirm = (_: { code: number }) => {}
  const checks = vi.spyOn($http, 'post').mockReturnValue(new Promise((resolve) => (confirm = resolve)) as never)
  openPage('/form')
  // `closes` names the page that offered the purchase, which has to go once it is paid.
  const paid = sell({ buys: [7], closes: ['/form' as never] }).confirmPay(3, ORDER)
  await vi.waitFor(() => expect(checks).toHaveBeenCalled())
  goBack()
  expect(topPage()?.route).toBe('/form')
  confirm({ code: 200 })
  expect(await paid).toBe(true)
  // The id was given as the number 7 and is announced as the string '7'.
  expect(withdrawn).toHaveBeenCalledWith(expect.objectContaining({ ids: ['7'] }))
  expect(topPage()?.route).toBe(orderList)
  // The form was on top when the confirmation came. Going back from the order list now reaches
  // /home, so the form was taken out of the stack.
  goBack()
  expect(topPage()?.route).toBe('/home')
})

// The same course as before, except that a field has the focus. That alone keeps the user on the
// form, though the payment still counts and the answer is true.
test('who types in the next one where the last was typed in stays there', async () => {
  vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  let confirm = (_: { code: number }) => {}
  const checks = vi.spyOn($http, 'post').mockReturnValue(new Promise((resolve) => (confirm = resolve)) as never)
  openPage('/form')
  const paid = sell({ closes: ['/form' as never] }).confirmPay(3, ORDER)
  await vi.waitFor(() => expect(checks).toHaveBeenCalled())
  goBack()
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  confirm({ code: 200 })
  expect([await paid, topPage()?.route]).toEqual([true, '/form'])
  // It hangs on the body outside the mounted apps, so afterEach would not remove it, and its focus
  // could sway the next test.
  field.remove()
})

test('what was typed for the next one since stays below its payment', async () => {
  vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  let confirm = (_: { code: number }) => {}
  const checks = vi.spyOn($http, 'post').mockReturnValue(new Promise((resolve) => (confirm = resolve)) as never)
  const closes = ['/form' as never]
  openPage('/form')
  const paid = sell({ details: '周小海', closes }).confirmPay(3, ORDER)
  await vi.waitFor(() => expect(checks).toHaveBeenCalled())
  goBack()
  // Tells that something was typed after the payment. The form then holds the next purchase, so it
  // must outlive the success of the last one, as the step back at the end shows.
  document.body.dispatchEvent(new Event('input'))
  sell({ details: '李大江', closes })
  confirm({ code: 200 })
  await answer('上一笔订单已支付成功', 'confirm')
  expect([await paid, topPage()?.route]).toEqual([true, '/seller'])
  goBack()
  expect(topPage()?.route).toBe('/form')
})

// The form lies below /other when the payment is confirmed. The toast appears where the user is,
// /other stays on top, and only the form is taken out from under it.
test('whoever pays and leaves hears of it, once, and finds nothing that offers it again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  openPage('/form')
  const paid = sell({ buys: [7], closes: ['/form' as never] }).confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  goBack()
  openPage('/other')
  // Long enough for confirmPay to give up with false on a page that has been left. What finds the
  // success afterwards no longer depends on that page.
  await seconds(5)
  expect([await paid, told()]).toEqual([false, false])
  checks.mockResolvedValue({ code: 200 })
  await soon(async () => {
    await seconds(0.5)
    expect(told()).toBe(true)
  })
  await seconds(2)
  expect(topPage()?.route).toBe('/other')
  goBack()
  expect(topPage()?.route).toBe('/home')
  checks.mockClear()
  // A minute without one check shows that a paid order isn't asked about any more, and the single
  // announcement that it isn't told again.
  await seconds(60)
  expect([checks.mock.calls.length, withdrawn.mock.calls.length]).toEqual([0, 1])

  // who hasn't seen it and pays again is told, until another one is bought
  charge.mockClear()
  // Applies to one call only. The user wants another one and then cancels it, so nothing new is
  // bought.
  charge.mockRejectedValueOnce(new Error('用户取消支付'))
  const seller = sell({ buys: [7] })
  const cancelled = seller.confirmPay(3, { orderNo: '2602' })
  await answer('上一笔订单已支付成功', 'confirm')
  expect([await cancelled, charge.mock.calls.length]).toEqual([false, 1])
  charge.mockClear()
  // The cancelled try hasn't replaced the paid order, so the question comes back. Declining it now
  // gives true without a charge, since the same purchase is paid.
  const again = seller.confirmPay(3, { orderNo: '2602' })
  await answer('上一笔订单已支付成功', 'cancel')
  await seconds(2)
  expect([await again, charge.mock.calls.length, withdrawn.mock.calls.length]).toEqual([true, 0, 1])
})

// Unlike a change of options on one page, the two purchases stand on two pages here. The toast
// would pass for a success of the second, so a dialog names the first.
test('a payment that is confirmed while something else is being bought is told as the earlier one, and leads nobody away', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  sell({ details: '周小海' }).confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  goBack()
  sell({ details: '李大江' })
  checks.mockResolvedValue({ code: 200 })
  await soon(async () => {
    await seconds(0.5)
    expect(dialogText()).toContain('上一笔订单已支付成功交易号：2601')
  })
  await seconds(2)
  expect([told(), topPage()?.route]).toEqual([false, '/seller'])
  await answer('上一笔订单已支付成功', 'confirm')
})

test('a success that is found while its page waits is told there, and a tap meanwhile charges nothing', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockRejectedValue(new Error('timeout'))
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const seller = sell({})
  const paid = seller.confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  await seconds(5)
  expect(await paid).toBe(false)
  checks.mockResolvedValue({ code: 200 })
  await soon(async () => {
    await seconds(0.5)
    expect(told()).toBe(true)
  })
  // The toast is up and the page is about to move on. A tap in this gap must neither charge nor
  // ask, so confirmPay answers false at once.
  expect(await seller.confirmPay(3, { orderNo: '2602' })).toBe(false)
  await seconds(2)
  expect([charge.mock.calls.length, topPage()?.route]).toEqual([1, orderList])
})

test('an order that the next page has taken up is told there alone, whenever the page before lets go of it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  // Holds back only the first check, that of the page which is left. Later checks are answered
  // with 200 straight away.
  let answerLate = (_: { code: number }) => {}
  const checks = vi.spyOn($http, 'post').mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)) as never)
  checks.mockResolvedValue({ code: 200 })
  const left = sell({}).confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  goBack()
  const found = sell({}).confirmPay(3, { orderNo: '2602' })
  await soon(() => expect(dialogText()).toContain('上一笔订单已支付成功'))
  // The old page learns 'not yet' after the new one has learned 'paid'. It must not begin to ask
  // again by itself, nor show a toast behind the dialog.
  answerLate({ code: 500 })
  expect(await left).toBe(false)
  await seconds(20)
  // One check from each page. A third would mean that the order is being followed twice.
  expect([told(), checks.mock.calls.length]).toEqual([false, 2])
  await answer('上一笔订单已支付成功', 'cancel')
  await seconds(2)
  expect([await found, topPage()?.route]).toEqual([true, orderList])
})

test('who pays again is warned at every try, and hears of each payment, whichever is confirmed first', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const first = sell({}).confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  goBack()
  await seconds(1)
  expect(await first).toBe(false)

  const seller = sell({})
  charge.mockRejectedValue(new Error('用户取消支付'))
  // A cancelled payment leaves nothing to settle, so the second round still warns of 2601 and not
  // of 2602.
  for (const orderNo of ['2602', '2603']) {
    const again = seller.confirmPay(3, { orderNo })
    await seconds(5)
    await answer('交易号：2601,可能发生问题上一笔订单的支付结果尚未确认，再次支付可能重复扣款', 'confirm')
    expect(await again).toBe(false)
  }
  // the first turns out to be paid while the provider's view is open once more
  let take = () => {}
  charge.mockReturnValue(new Promise((resolve) => (take = resolve)))
  seller.confirmPay(3, { orderNo: '2604' })
  await seconds(5)
  await answer('再次支付可能重复扣款', 'confirm')
  // One charge each for 2601, 2602, 2603 and 2604. The last is still in the provider's view.
  await soon(() => expect(charge).toHaveBeenCalledTimes(4))
  // The path ends with the order number, so 2601 can be paid while 2604 isn't.
  const post = (path: string) => Promise.resolve({ code: path.endsWith('2601') ? 200 : 500 })
  checks.mockImplementation(post as never)
  await soon(async () => {
    await seconds(0.5)
    expect(told()).toBe(true)
  })
  // The provider answers for 2604 while the toast for 2601 is up. The wait that now begins must
  // not put its own toast over it.
  take()
  await seconds(0.5)
  expect(told()).toBe(true)
  await seconds(2)
  expect(topPage()?.route).toBe(orderList)
  // one toast after the other would pass for one payment
  checks.mockResolvedValue({ code: 200 })
  await soon(async () => {
    await seconds(0.5)
    expect(dialogText()).toContain('2笔订单已支付成功交易号：2601、2604')
  })
  await answer('2笔订单已支付成功', 'confirm')
})

// The tap asks about the earlier order before the handler runs, and confirmPay inside the handler
// would ask once more. Only one question is answered here, so a second would stand unanswered and
// the charge would never come.
test('who goes on at the tap, though an earlier order is open, is asked no second time for the new one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockRejectedValue(new Error('timeout'))
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const seller = sell({ onHandlePay: () => seller.confirmPay(3, { orderNo: '2602' }) })
  const paid = seller.confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  await seconds(5)
  expect(await paid).toBe(false)
  charge.mockClear()
  await press('.confirm')
  await seconds(5)
  await answer('再次支付可能重复扣款', 'confirm')
  await soon(() => expect(charge).toHaveBeenCalledOnce())
})

test('an earlier order that is confirmed while the user is asked about it is paid for no second time', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Watched but not replaced, because it must not be called at all.
  const charge = vi.spyOn(wxpay, 'requestPayment')
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const purchase = { route: '/seller', ids: [] }
  setStorage('unsettledOrders', [{ orderNo: '2600', user: getStorage('user_id'), since: Date.now(), purchase }])
  const paid = sell({}).confirmPay(3, ORDER)
  await seconds(5)
  await soon(() => expect(dialogText()).toContain('再次支付可能重复扣款'))
  checks.mockResolvedValue({ code: 200 })
  // The confirmation aborts the open question, and the decision is made anew: the warning gives
  // way to the news that the order is paid.
  await seconds(1)
  await answer('上一笔订单已支付成功', 'cancel')
  // The stored record overlaps with this page's purchase without being the same, so declining
  // means 'wait' and gives false instead of leading on.
  expect([await paid, charge.mock.calls.length]).toEqual([false, 0])
})

test('a line that hangs covers the screen for some seconds only, and an earlier order leaves the choice', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockResolvedValue()
  // Fails after ten seconds on the faked clock, like a request that runs into its limit.
  const hang = () => new Promise<never>((_, fail) => setTimeout(fail, 10_000))
  const checks = vi.spyOn($http, 'post').mockImplementation(hang)
  const purchase = { route: '/seller', ids: [] }
  setStorage('unsettledOrders', [{ orderNo: '2600', user: getStorage('user_id'), purchase }])
  sell({}).confirmPay(3, ORDER)
  await soon(() => expect(blocked()).toBe(true))
  // With such slow requests the limit has to go by time and not by the number of checks: in 16
  // seconds only two could even begin.
  await seconds(16)
  await answer('再次支付可能重复扣款', 'confirm')
  await soon(() => expect([charge.mock.calls.length, blocked()]).toEqual([1, true]))
  await seconds(16)
  await soon(() => expect(dialogText()).toContain('交易号：2601,可能发生问题'))
  expect(blocked()).toBe(false)
  // nothing of it goes on in the next test
  checks.mockResolvedValue({ code: 500 })
  goBack()
  // Lets the last hanging request run out on the faked clock, which is gone after this test.
  await seconds(10)
})

test('a provider that is silent gives the pay button back once the app is on the screen again; a late answer counts', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let answerLate = () => {}
  const charge = vi.spyOn(wxpay, 'requestPayment')
  charge.mockReturnValue(new Promise((resolve) => (answerLate = resolve)))
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  const hidden = vi.spyOn(document, 'hidden', 'get')
  // document.hidden can't be set, so its getter is mocked and the event that goes with it is sent
  // by hand.
  const show = (isShown: boolean) => {
    hidden.mockReturnValue(!isShown)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const settled = vi.fn()
  const seller = sell({})
  seller.confirmPay(3, ORDER).then(settled)
  await soon(() => expect(charge).toHaveBeenCalled())
  show(false)
  // A minute in the background must not use up the patience, since the user may be paying in the
  // provider's app. It is measured once the app is shown: still open after 15 seconds, given back
  // after 17.
  await seconds(60)
  show(true)
  await seconds(15)
  expect(settled).not.toHaveBeenCalled()
  await seconds(2)
  expect(settled).toHaveBeenCalledWith(false)
  const again = seller.confirmPay(3, { orderNo: '2602' })
  await seconds(5)
  await answer('再次支付可能重复扣款', 'cancel')
  expect(await again).toBe(false)

  // Both the provider's answer and the confirmation come after the user declined a second try. The
  // first order still counts, with its single charge.
  checks.mockResolvedValue({ code: 200 })
  answerLate()
  await soon(async () => {
    await seconds(0.5)
    expect(told()).toBe(true)
  })
  await seconds(2)
  expect([charge.mock.calls.length, topPage()?.route]).toEqual([1, orderList])
})

// confirmPay isn't awaited, because its provider never settles. The word of the back end is enough
// for the toast once the page is left.
test('a provider that takes the money and never answers keeps nobody from hearing of it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const charge = vi.spyOn(wxpay, 'requestPayment').mockReturnValue(new Promise(() => {}))
  vi.spyOn($http, 'post').mockResolvedValue({ code: 200 })
  sell({}).confirmPay(3, ORDER)
  await soon(() => expect(charge).toHaveBeenCalled())
  goBack()
  await soon(async () => {
    await seconds(0.5)
    expect(told()).toBe(true)
  })
})

// The last two columns count announcements and orders left in storage. Unpaid orders differ by age
// alone: one from now is kept, one of 25 hours is dropped.
test.each([
  ['paid: told, and kept to warn of a second try', 200, Date.now(), 1, 1],
  ['not paid yet: asked again later', 500, Date.now(), 0, 1],
  ['never paid: forgotten', 500, Date.now() - 25 * 3600_000, 0, 0],
])('an earlier run of the app has left an order that was %s', async (_, code, since, told, kept) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn($http, 'post').mockResolvedValue({ code })
  const purchase = { route: '/seller', ids: [] }
  setStorage('unsettledOrders', [{ orderNo: '2600', user: getStorage('user_id'), since, purchase }])
  await settleOrders()
  expect(withdrawn).toHaveBeenCalledTimes(told)
  // getStorage gives an empty string for a missing key, so the fallback turns that into a list of
  // length 0.
  expect(getStorage('unsettledOrders') || []).toHaveLength(kept)
})

// A lost answer is neither success nor failure, so the back end decides. Paid, nothing is left to
// settle; not paid, the order stays to be asked about before the next try.
test.each([
  ['paid', 200, true, 0],
  ['not paid, and is asked before the next try', 500, false, 1],
])('the answer of the provider is lost: the back end says that the order is %s', async (_, code, paid, kept) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(wxpay, 'requestPayment').mockRejectedValue(new Error('timeout'))
  const checks = vi.spyOn($http, 'post').mockResolvedValue({ code })
  const answered = sell({}).confirmPay(3, ORDER)
  await soon(() => expect(checks).toHaveBeenCalled())
  await seconds(6)
  expect(await answered).toBe(paid)
  expect(getStorage('unsettledOrders')).toHaveLength(kept)
})

// A timeout may hide a charge, so the order is kept and the notice gives its number. A cancel by
// the user is certain: it is a plain failure and leaves nothing behind.
test.each([
  ['timeout', '交易号：2601,可能发生问题', 1],
  ['用户取消支付', '支付失败', 0],
])(
  'the App Store fails with "%s": the next try is warned only where money may be taken',
  async (reason, says, kept) => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
    vi.spyOn(appleiap, 'requestPayment').mockRejectedValue(new Error(reason))
    const paid = sell({}).confirmPay(10, ORDER, { realProductId: 'ask10' })
    await answer(says, 'confirm')
    expect(await paid).toBe(false)
    expect(getStorage('unsettledOrders') || []).toHaveLength(kept)
  },
)

test('a purchase in the App Store is told to the back end, whatever the user answers and wherever they are', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  const transaction = { transactionIdentifier: '1', transactionReceipt: 'R1' }
  const buy = vi.spyOn(appleiap, 'requestPayment').mockResolvedValue(transaction)
  const finish = vi.spyOn(appleiap, 'finishTransaction')
  const post = vi.spyOn($http, 'post').mockResolvedValue({ code: 500 })
  // Reassigned for the last part; pay reads the variable at each call and so uses the page that is
  // open then.
  let seller = sell({})
  const pay = async () => {
    buy.mockClear()
    const paid = seller.confirmPay(10, ORDER, { realProductId: 'ask10' })
    await soon(() => expect(buy).toHaveBeenCalled())
    return { paid }
  }

  const refused = await pay()
  await seconds(3)
  await answer('请确认是否支付完成？', 'cancel')
  await answer('交易号：2601,可能发生问题', 'confirm')
  expect(await refused.paid).toBe(false)
  // The back end hasn't accepted the receipt yet. Finishing the transaction now would make the
  // store drop it, and with it the proof of the purchase.
  expect(finish).not.toHaveBeenCalled()

  // the store has taken the money for it
  buy.mockClear()
  const again = seller.confirmPay(10, ORDER, { realProductId: 'ask10' })
  await seconds(5)
  await answer('再次支付可能重复扣款', 'confirm')
  await soon(() => expect(buy).toHaveBeenCalled())
  post.mockClear()
  post.mockResolvedValue({ code: 200 })
  const bought = { paid: again }
  // Paying for 2601 a second time doesn't add a second record.
  expect(getStorage('unsettledOrders')).toHaveLength(1)
  // The page is left before the question appears. It still comes, on /home, and the purchase is
  // still reported.
  goBack()
  await seconds(3)
  await answer('请确认是否支付完成？', 'confirm')
  // before that the provider is loaded, which takes real time: the clock would be wound on too soon
  await soon(() => expect(told()).toBe(true))
  await seconds(2)
  expect(await bought.paid).toBe(true)
  // The calls were cleared before, so the first one left must be the receipt and not another
  // check.
  expect(post.mock.calls[0]?.slice(0, 2)).toEqual(['/pay/result/applePay', { orderNum: '2601', receiptData: 'R1' }])
  expect(finish).toHaveBeenCalledWith(transaction)
  // The user stays on /home, as they had left. The order is still stored, now with the time at
  // which it was paid, to warn of a second try.
  expect([topPage()?.route, getStorage('unsettledOrders')]).toEqual([
    '/home',
    [expect.objectContaining({ paid: expect.any(Number) })],
  ])
  removeStorage('unsettledOrders')

  // without a network, or when the app is killed at the question, the receipt waits
  post.mockRejectedValue(new Error('no network'))
  seller = sell({})
  const unsent = await pay()
  await seconds(3)
  await answer('请确认是否支付完成？', 'confirm')
  await answer('交易号：2601,可能发生问题', 'confirm')
  expect(await unsent.paid).toBe(false)
  // Forgets the call for the earlier purchase, so the expectation below can only be met by
  // settleOrders, which sends the waiting receipt again.
  finish.mockClear()
  post.mockResolvedValue({ code: 200 })
  await settleOrders()
  expect(finish).toHaveBeenCalledWith(transaction)
  expect(getStorage('unsettledOrders')).toBe('')
})
