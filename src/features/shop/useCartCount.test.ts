import { afterEach, expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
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
