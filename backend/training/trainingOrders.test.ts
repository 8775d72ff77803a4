/*
 * Checks which orders sellTraining refuses, and that a deposit and its balance, paid by one buyer
 * into one shared list of orders, are each taken once.
 */
import { expect, test } from 'vitest'
import { addAccount } from '../shared/accounts.ts'
import { sellTraining } from './trainingOrders.ts'

/**
 * The number ends in a small x so that the balance can be tried with a capital one.
 */
const learner = { name: '周小海', phone: '13511112222', card_no: '37020219950302123x' }
const buyer = addAccount('13511112222')
const order = (commodityBusinessId: number, yuan: number, more = {}) =>
  sellTraining(buyer, {
    commodityBusinessId,
    price: yuan,
    totalFee: Math.round(yuan * 100),
    payChannel: 3,
    particulars: JSON.stringify({ ...learner, ...more }),
  })

// These orders are placed while the table is built, before either test runs and before anything is
// paid.
test.each([
  ['a price of the user’s own', order(1, 0.01), '价格'],
  ['one certificate for less', order(5, 9.9, { zhengName: ['高级消防'] }), '价格'],
  ['a full class', order(6, 1000), '报满'],
  ['one that has begun', order(18, 800), '开班'],
  ['one withdrawn', order(19, 500), '下架'],
])('%s is refused', (_, reply, msg) => {
  expect(reply).toEqual({ code: 99999, msg: expect.stringContaining(msg) })
})

test('a place is paid by deposit and balance, and neither of them twice', () => {
  const pay = (yuan: number, card_no = learner.card_no) => {
    const sale = order(1, yuan, { card_no })
    // Nothing is stored until onPaid is called, so the test calls it itself.
    if (sale && 'onPaid' in sale) sale.onPaid?.(String(yuan))
    return sale
  }
  // Class 1 costs 6800 with a deposit of 1000, which leaves 5800.
  expect(pay(1000)).toMatchObject({ price: 1000 })
  expect(pay(1000)).toMatchObject({ code: 99999 })
  expect(pay(5800, learner.card_no.toUpperCase())).toMatchObject({ price: 5800 })
  expect(pay(5800)).toMatchObject({ code: 99999 })
})
