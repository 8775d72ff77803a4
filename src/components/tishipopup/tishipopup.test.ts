/*
 * Drives the dialog's confirm button with a deed that the test settles by hand or never settles.
 * The button's text tells the state: empty while the deed is awaited, the label once the dialog
 * can be used again.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h } from 'vue'
import Tishipopup from './tishipopup.vue'

const open = (onResetExe: () => unknown) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const app = createApp(() => h(Tishipopup, { popup: true, leftText: '确认提问', cinum: true, cinums: 3, onResetExe }))
  app.mount(document.body.appendChild(document.createElement('div')))
  return { app, confirm: document.querySelector<HTMLElement>('.van-dialog__confirm') }
}

test('a deed that costs a credit runs once for two quick taps, and again after it has failed', async () => {
  // The promise's own `reject` replaces this placeholder when the deed starts, so the test picks
  // the moment of failure.
  let fail = (_: Error) => {}
  const onResetExe = vi.fn(() => new Promise((_, reject) => (fail = reject)))
  const { app, confirm } = open(onResetExe)

  await page.getByText('确认提问').dblClick()
  expect(onResetExe).toHaveBeenCalledTimes(1)

  fail(new Error('no network'))
  await vi.waitFor(() => expect(confirm?.textContent).toBe('确认提问'))
  confirm?.click()
  expect(onResetExe).toHaveBeenCalledTimes(2)
  app.unmount()
})

test('a dead line gives the dialog back after 15 seconds, and another yes charges nothing twice', async () => {
  // The clock is replaced before the dialog is mounted, so that its 15 seconds run on fake time.
  vi.useFakeTimers()
  const onResetExe = vi.fn(() => new Promise(() => {}))
  const { app, confirm } = open(onResetExe)
  for (const _ of ['yes', 'yes again']) {
    confirm?.click()
    await vi.advanceTimersByTimeAsync(14_000)
    expect(confirm?.textContent).toBe('')
    await vi.advanceTimersByTimeAsync(1000)
    expect(confirm?.textContent).toBe('确认提问')
  }
  // The first promise is still pending, so the second yes waits on without starting the deed anew.
  expect(onResetExe).toHaveBeenCalledOnce()
  app.unmount()
  vi.useRealTimers()
})
