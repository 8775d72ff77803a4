import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import PagedList from './PagedList.vue'
import { usePaged, type Wanted } from './usePaged'

test('it fills the screen, goes on at its end, waits for the user after a failure, and begins anew below the tabs', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let broken = false
  const load = vi.fn(async ({ offset, size }: Wanted) => {
    if (broken) throw new Error('no network')
    return {
      rows: Array.from({ length: Math.min(size, 45 - offset) }, (_, index) => ({ id: offset + index })),
      total: 45,
    }
  })
  const scroller = document.body.appendChild(document.createElement('div'))
  scroller.style.cssText = 'height: 600px; overflow: auto'
  let list = usePaged({ load, start: 'call' })
  const app = createApp({
    setup() {
      list = usePaged({ load })
      const row = ({ row }: { row: { id: number } }) => h('p', { style: 'height: 20px; margin: 0' }, `row ${row.id}`)
      const tabs = h('nav', { style: 'position: sticky; top: 0; height: 40px; z-index: 1' })
      return () => [tabs, h('div', h(PagedList<{ id: number }>, { list }, { default: row }))]
    },
  })
  app.mount(scroller)
  const drawn = () => scroller.querySelectorAll('p:not(.foot)').length

  await vi.waitFor(() => expect(drawn()).toBeGreaterThan(20))
  broken = true
  scroller.scrollTo(0, scroller.scrollHeight)
  await vi.waitFor(() => expect(scroller.querySelector('.foot button')).toBeTruthy())
  const asked = load.mock.calls.length
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(load).toHaveBeenCalledTimes(asked)

  broken = false
  scroller.querySelector<HTMLElement>('.foot button')?.click()
  await vi.waitFor(() => {
    scroller.scrollTo(0, scroller.scrollHeight)
    expect(drawn()).toBe(45)
  })

  // also where it began behind another tab
  scroller.style.display = 'none'
  await list.restart()
  await nextTick()
  scroller.style.cssText = 'height: 100px; overflow: auto'
  await vi.waitFor(() => {
    const first = scroller.querySelector('.rows')?.getBoundingClientRect().top
    expect(first).toBe(scroller.getBoundingClientRect().top + 40)
  })
  app.unmount()
})
