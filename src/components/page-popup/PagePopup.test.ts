import { expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { createApp, defineComponent, h, ref } from 'vue'
import { openPage } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { pressBack, setUpPages, topPage } from '@/platform/pageStack'
import PagePopup from './PagePopup.vue'

test('a popup takes the focus and gives it back, and closes only when it may', async () => {
  setUpPages({ routes: { '/page': {} }, tabs: [], entry: '', home: '' }, () => {})
  openPage('/page')
  const page = topPage()
  if (!page) throw new Error('not opened')
  const show = ref(false)
  const mayClose = vi.fn(() => true)
  const open = () => {
    show.value = true
  }
  const close = (value: boolean) => {
    show.value = value
  }
  const Screen = defineComponent(() => {
    providePage(page)
    return () => [
      h('button', { onClick: open }, '打开'),
      h(PagePopup, { show: show.value, title: '选择', beforeClose: mayClose, 'onUpdate:show': close }, () => '内容'),
    ]
  })
  createApp(Screen).mount(document.body.appendChild(document.createElement('div')))

  const opener = screen.getByText('打开').element() as HTMLElement
  opener.focus()
  opener.click()
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('dialog', { name: '选择' }).element()))

  mayClose.mockReturnValueOnce(false)
  pressBack()
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(show.value).toBe(false))
  expect(mayClose).toHaveBeenCalledTimes(2)
  await vi.waitFor(() => expect(document.activeElement).toBe(opener))
})
