import { afterEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, effectScope, h } from 'vue'
import { openPage, relaunch } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { goBack, pageMounted, setUpPages, topPage } from '@/platform/pageStack'
import { openStorage, setStorage } from '@/platform/storage'
import { useCartCount } from './useCartCount'

afterEach(() => {
  vi.restoreAllMocks()
})

test('every tap on a dead line fails aloud, not only the first', async () => {
  await openStorage('cart-count')
  setStorage('user_id', 41)
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('the line is down'))
  const scope = effectScope()
  const { add } = createApp({}).runWithContext(() => scope.run(useCartCount)) as ReturnType<typeof useCartCount>
  for (const _ of ['first', 'second'])
    await expect(add(7)).rejects.toSatisfy((error: { told?: boolean }) => !error.told)
  scope.stop()
})

test('a piece that came in elsewhere is not taken for one that got lost', async () => {
  await openStorage('cart-count')
  setStorage('user_id', 41)
  setUpPages({ routes: { '/shop': {}, '/goods': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/shop')
  const page = topPage()
  if (!page) throw new Error('not opened')
  let inCart: number | undefined = 1
  const asked = vi.spyOn(window, 'fetch').mockImplementation(async (address) => {
    if (inCart === undefined || String(address).includes('/cart/add')) throw new TypeError('the line is down')
    return Response.json({ code: 200, data: inCart })
  })
  let cart: ReturnType<typeof useCartCount> | undefined
  const shop = defineComponent(() => {
    cart = useCartCount()
    return () => ''
  })
  const layer = defineComponent(() => {
    providePage(page)
    return () => h(shop)
  })
  const app = createApp(layer)
  app.mount(document.createElement('div'))
  pageMounted(page)
  await vi.waitFor(() => expect(cart?.count.value).toBe(1))
  openPage('/goods')
  inCart = undefined
  goBack()
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(2))
  inCart = 2
  await expect(cart?.add(7)).rejects.toThrow()
  app.unmount()
})
