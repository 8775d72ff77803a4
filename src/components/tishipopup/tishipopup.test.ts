import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h } from 'vue'
import Tishipopup from './tishipopup.vue'

test('a deed that costs a credit runs once for two quick taps, and again after it has failed', async () => {
  let fail = (_: Error) => {}
  const onResetExe = vi.fn(() => new Promise((_, reject) => (fail = reject)))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const app = createApp(() => h(Tishipopup, { popup: true, leftText: '确认提问', cinum: true, cinums: 3, onResetExe }))
  app.mount(document.body.appendChild(document.createElement('div')))
  const confirm = document.querySelector<HTMLElement>('.van-dialog__confirm')

  await page.getByText('确认提问').dblClick()
  expect(onResetExe).toHaveBeenCalledTimes(1)

  fail(new Error('no network'))
  await vi.waitFor(() => expect(confirm?.textContent).toBe('确认提问'))
  confirm?.click()
  expect(onResetExe).toHaveBeenCalledTimes(2)
  app.unmount()
})
