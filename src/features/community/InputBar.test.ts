import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h } from 'vue'
import { openStorage, setStorage } from '@/platform/storage'
import InputBar from './InputBar.vue'

test('what is typed while a comment is on its way stays; what was sent goes, and comes back where it failed', async () => {
  await openStorage('comments')
  setStorage('user_id', 7)
  let answer = (_: boolean) => {}
  const send = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)))
  const app = createApp(() => h(InputBar, { send }))
  app.mount(document.body.appendChild(document.createElement('div')))
  const field = page.getByLabelText('我要评论')
  const button = page.getByRole('button')

  await field.fill('一路顺风')
  await button.click()
  await field.fill('一路顺风，早日回家')
  answer(true)
  await vi.waitFor(() => expect(document.querySelector('.van-button--loading')).toBeNull())
  await expect.element(field).toHaveValue('一路顺风，早日回家')

  await button.click()
  await expect.element(field).toHaveValue('')
  await field.fill('！')
  answer(false)
  await expect.element(field).toHaveValue('一路顺风，早日回家！')
  expect(send.mock.calls).toEqual([['一路顺风'], ['一路顺风，早日回家']])
  app.unmount()
})
