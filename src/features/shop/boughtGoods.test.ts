import { expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { boughtGoods } from './boughtGoods'

test('goods that the back end takes out of the cart only later take no others along', async () => {
  await openStorage('bought')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const cart = [
    { id: 1, cartCount: 1 },
    { id: 2, cartCount: 3 },
  ]
  let isBusy = true
  const changes: string[] = []
  vi.spyOn(window, 'fetch').mockImplementation(async (address, { method } = {}) => {
    if (String(address).includes('/cart/list')) return Response.json({ code: 200, rows: cart })
    changes.push(String(method))
    if (!isBusy) return Response.json({ code: 200 })
    isBusy = false
    return Response.json({ code: 500, msg: '系统繁忙，请稍后再试' })
  })
  const queue = boughtGoods()
  queue.add([
    { id: 1, number: 1 },
    { id: 2, number: 1 },
  ])
  await queue.flush()
  expect(queue.waiting).toEqual([])
  expect(changes).toEqual(['DELETE', 'DELETE', 'POST'])
})
