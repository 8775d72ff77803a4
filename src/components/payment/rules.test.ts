import { expect, test } from 'vitest'
import { failureNotice, listChannels, nextPage, payNum } from './rules'
import { assistantTab, orderList, purchasePages, variants } from './variants'

const { payment, paymentHgh } = variants

test.each([
  [12.5, '12.50'],
  ['7', '7.00'],
  ['19.9元', '19.90'],
  [0, '0'],
  [-3, '0'],
  ['', '0'],
  ['面议', '0'],
  [undefined, '0'],
])('the amount %j is shown as %s', (amount, shown) => {
  expect(payNum(amount)).toBe(shown)
})

test('an iPhone offers only Apple, unless the seller is a shop', () => {
  expect(listChannels(payment, false, {})).toEqual([3, 5, 1])
  expect(listChannels(payment, true, { isShop: true, nohyb: true })).toEqual([3, 5])
  expect(listChannels(paymentHgh, false, {})).toEqual([3, 5])
  expect(listChannels(paymentHgh, true, {})).toEqual([10])
})

test.each([
  ['an app', { tiaoType: 'jyfw' }, { way: 'open', route: purchasePages.jyfw }],
  ['an app', { nohybsss: true, tiaoType: 'jyfw' }, { way: 'relaunch', route: assistantTab }],
  ['the App Store', { nohybsss: true, tiaoType: 'jyfw' }, { way: 'open', route: purchasePages.jyfw }],
  ['an app', { pageType: 'dayi', nohybsss: true }, { way: 'back' }],
  ['the App Store', { pageType: 'dayi' }, { way: 'open', route: orderList }],
  ['an app', { tiaoType: 'shop' }, { way: 'open', route: orderList }],
] as const)('after paying by %s with %j comes %j', (way, options, next) => {
  expect(nextPage(way === 'the App Store', options)).toEqual(next)
})

test('a cancel is told from a failure, also inside an error', () => {
  const cancelled = new Error('[payment:62001] 支付未完成')
  expect(failureNotice(payment, 3, cancelled)).toBe('用户取消支付')
  expect(failureNotice(payment, 3, { code: -8 })).toBe('')
  expect(failureNotice(paymentHgh, 5, cancelled)).toBe('')
  expect(failureNotice(paymentHgh, 5, new Error('余额不足'))).toBe('{"message":"余额不足"}')
  expect(failureNotice(payment, 5, new Error('余额不足'))).toBe('')
})
