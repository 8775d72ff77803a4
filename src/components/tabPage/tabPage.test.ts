/*
 * Mounts the tab page with its active id held in a ref, and taps through a disabled tab, an
 * ordinary one and a state with none chosen.
 */
import 'vant/lib/index.css'
import '@/tokens.css'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h, ref } from 'vue'
import TabPage from './tabPage.vue'

test('a tap reports the id of its tab; a disabled one reports nothing, and the page may choose none', async () => {
  const active = ref<number | string | null>(3)
  const onTabbarBtn = vi.fn()
  const navBarList = [
    { id: 1, name: '一', hidden: true },
    { id: 2, name: '二', count: 0 },
    { id: 3, name: '三' },
    { id: 4, name: '四', disabled: true },
  ]
  const app = createApp(() =>
    h(TabPage, {
      navBarList,
      active: active.value,
      'onUpdate:active': (id) => (active.value = id ?? null),
      onTabbarBtn,
    }),
  )
  app.mount(document.body.appendChild(document.createElement('div')))
  const chosen = () => document.querySelector('.van-tab--active')?.textContent
  await expect.poll(chosen).toBe('三')

  // Without `force` the click would wait for the tab to become enabled.
  await page.getByText('四').click({ force: true })
  await page.getByText('二(0)').click()
  // The one call also shows that the tap on the disabled tab before it reported nothing.
  expect(onTabbarBtn.mock.calls).toEqual([[2]])
  await expect.poll(chosen).toBe('二(0)')

  // With no tab chosen, a tap must still be able to choose one.
  active.value = null
  await vi.waitFor(() => expect(document.querySelector('.none')).toBeTruthy())
  await page.getByText('二(0)').click()
  expect(active.value).toBe(2)
  app.unmount()
})
