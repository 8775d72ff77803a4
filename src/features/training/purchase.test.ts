/*
 * Tests the way from a class or an order to what is shown and what is ordered. `placeOf` and
 * `balanceOf` build a purchase, and `orderRequest` turns its sale into the order, so the amounts
 * on the screen and the sum in fen are compared from the same purchase. `paidLabel` is tested on
 * orders alone.
 */
import { expect, test } from 'vitest'
import { orderRequest } from '@/components/checkout/sale'
import { paidLabel } from './fees'
import { balanceOf, placeOf } from './purchase'
import type { ClassRecord, TrainingOrder } from './types'

const learner = { name: '周小海', phone: '13511112222', card_no: '37020219950302123x', remark: '' }
const classOf = (changes: Partial<ClassRecord>) =>
  ({
    id: 7,
    name: '三副班',
    school: { id: 1, name: '航海学校' },
    price: '9000',
    price_vip: '1000',
    ...changes,
  }) as ClassRecord
const certificates = [
  { name: '急救', price: 9.9 },
  { name: '消防', price: 19.9 },
  { name: '求生', price: 300 },
]
/**
 * 99 makes `isUpdate` true, and the certificates are JSON text because `certificatesOf` parses
 * them.
 */
const update = { train_type: 99, description: JSON.stringify(certificates) }
/** As a form handed them over long ago: the prices were others, and one is no longer sold */
const chosen = [
  { name: '消防', price: 0.01 },
  { name: '急救', price: 0.01 },
  { name: '船舶保安员', price: 500 },
]

test.each([
  ['a deposit', classOf({}), false, '总价￥9000 定金￥1000 尾款￥8000.00', 100_000],
  ['the whole fee', classOf({}), true, '总价￥9000', 900_000],
  ['a class without a deposit', classOf({ price: '19.90', price_vip: '0' }), false, '总价￥19.9', 1990],
  ['a fee in the place of the deposit', classOf({ price: '0', price_vip: '680.50' }), false, '总价￥680.5', 68_050],
  ['certificates at the prices of the class', classOf(update), false, '总价￥29.8', 2980],
])('%s', (_, value, whole, amounts, totalFee) => {
  const purchase = placeOf(value, learner, chosen, whole)
  if (!purchase) throw new Error('nothing sold')
  expect(purchase.amounts.map((amount) => amount.join('')).join(' ')).toBe(amounts)
  const order = orderRequest(purchase.sale, 3)
  expect(order.totalFee).toBe(totalFee)
  // Yuan times 100 is a float product and may miss the whole number by a tiny fraction, hence no
  // exact comparison.
  expect(Number(order.price) * 100).toBeCloseTo(totalFee)
})

test('a certificate that the school has withdrawn is neither shown nor ordered', () => {
  const purchase = placeOf(classOf(update), learner, chosen, false)
  expect(purchase?.names).toEqual(['三副班', '消防', '急救'])
  expect(purchase?.sale.particulars).toMatchObject({ zhengName: ['消防', '急救'] })
  // Only the withdrawn certificate is left after the slice, so nothing can be bought.
  expect(placeOf(classOf(update), learner, chosen.slice(2), false)).toBeUndefined()
})

const orderOf = (price: string, changes: Partial<TrainingOrder> = {}) =>
  ({
    price,
    left_pay_amount: '0',
    order_status: 1,
    particulars: JSON.stringify(learner),
    commodity_business_info: {
      id: 7,
      name: '三副班',
      price: '9000.00',
      price_vip: '1000.00',
      school_name: '',
      end_time: '',
    },
    ...changes,
  }) as TrainingOrder

test('the balance is what the back end says is due, whatever this order has paid', () => {
  // A fee of 9000 less the 1000 paid would leave 8000; the expected 7500.50 shows that
  // `left_pay_amount` decides.
  const { sale, amounts } = balanceOf(orderOf('1000', { left_pay_amount: '7500.5' }))
  expect(orderRequest(sale, 5)).toMatchObject({ price: '7500.50', totalFee: 750_050, commodityBusinessId: 7 })
  expect(amounts.at(-1)).toEqual(['剩余尾款', '￥7500.50'])
})

// The class costs 9000 with a deposit of 1000. 8000 matches neither and so counts as the balance;
// 29.8 matches neither as well, but `zhengName` is looked at first and makes it a full payment.
test.each([
  ['1000', undefined, '已付订金：'],
  ['9000', undefined, '已付全款：'],
  ['8000', undefined, '已付尾款：'],
  ['29.8', JSON.stringify({ ...learner, zhengName: ['急救'] }), '已付全款：'],
])('%s yuan with %s is told as %s', (price, particulars, label) => {
  expect(paidLabel(orderOf(price, particulars ? { particulars } : {}))).toBe(label)
})
