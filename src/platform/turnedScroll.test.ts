import { afterEach, expect, test, vi } from 'vitest'
import { scrollTurnedPages } from './turnedScroll'

afterEach(() => {
  document.body.style.transform = ''
})

test('a page that stands turned by a quarter follows the finger in its own direction, and runs on', async () => {
  document.body.style.transform = 'rotate(90deg)'
  document.body.innerHTML = '<div style="height: 300px; overflow: auto"><p style="height: 9000px"></p></div>'
  const box = document.body.firstElementChild as Element
  const touch = (type: string, clientX?: number) => {
    const touches = clientX === undefined ? [] : [new Touch({ identifier: 1, target: box, clientX, clientY: 100 })]
    box.dispatchEvent(new TouchEvent(type, { bubbles: true, touches }))
  }
  scrollTurnedPages()
  touch('touchstart', 100)
  touch('touchmove', 160)
  touch('touchmove', 220)
  expect(box.scrollTop).toBe(120)
  touch('touchend')
  await vi.waitFor(() => expect(box.scrollTop).toBeGreaterThan(130))
})
