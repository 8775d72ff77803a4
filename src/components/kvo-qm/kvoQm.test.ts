import '@/tokens.css'
import '@/app.css'
import { afterEach, expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { createApp, h, nextTick, ref } from 'vue'
import KvoQm from './kvoQm.vue'

const devtools = cdp() as unknown as { send(method: string, values: object): Promise<void> }
const mouse = (type: string, x: number, y: number) =>
  devtools.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', buttons: 1, clickCount: 1 })

afterEach(() => page.viewport(390, 844))

test('after a turn of the phone the line still meets the finger, and lies on its side in the picture', async () => {
  await page.viewport(390, 844)
  const show = ref(false)
  let picture = ''
  const app = createApp(() =>
    h(KvoQm, {
      show: show.value,
      onGetImg: (signature: string) => {
        picture = signature
      },
    }),
  )
  app.mount(document.body.appendChild(document.createElement('div')))
  show.value = true
  await nextTick()
  const canvas = document.querySelector('canvas') as HTMLCanvasElement
  const measured = () => vi.waitFor(() => expect(canvas.height).toBe(canvas.clientHeight * devicePixelRatio))
  await measured()
  await page.viewport(844, 390)
  await measured()

  const { left, top } = canvas.getBoundingClientRect()
  await mouse('mousePressed', left + 100, top + 100)
  await mouse('mouseMoved', left + 300, top + 100)
  await mouse('mouseReleased', left + 300, top + 100)
  await page.getByRole('button', { name: '保存' }).click()
  const image = new Image()
  image.src = picture
  await image.decode()
  const penWidth = 15
  expect(image.width / devicePixelRatio).toBe(2 * penWidth)
  expect(image.height / devicePixelRatio).toBe(200 + 2 * penWidth)
  app.unmount()
})
