import '@/tokens.css'
import '@/app.css'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { createApp, h, nextTick, reactive } from 'vue'
import SwiperPage from './swiperPage.vue'

/** A page of 5,000 long questions that follows the slides, as the answering screens do. */
const page = reactive({ index: 0, list: [] as { id: number }[] })
let log: string[] = []
let unmount = () => {}

beforeEach(() => {
  page.index = 0
  page.list = Array.from({ length: 5000 }, (_, index) => ({ id: index + 1 }))
  log = []
  const app = createApp(() =>
    h(
      SwiperPage<{ id: number }>,
      {
        list: page.list,
        currentIndex: page.index,
        onChangeSwiper: (position: number, fromTouch: boolean) => {
          log.push(`${fromTouch ? 'touch' : 'page'} ${position}`)
          page.index = position
        },
        onAnimationfinish: () => log.push('still'),
      },
      {
        default: ({ item }: { item: { id: number } }) =>
          h('div', { style: 'height: 3000px' }, [
            h('button', { style: 'width: 100%; height: 400px', onClick: () => log.push(`tap ${item.id}`) }, item.id),
            h('div', { style: 'overflow-x: auto' }, h('div', { style: 'width: 2000px; height: 200px' }, 'table')),
          ]),
      },
    ),
  )
  const root = document.body.appendChild(document.createElement('div'))
  root.style.cssText = 'position: absolute; inset: 0'
  app.mount(root)
  unmount = () => {
    app.unmount()
    root.remove()
  }
})
afterEach(() => {
  unmount()
  document.documentElement.classList.remove('landscape')
})

const devtools = cdp() as unknown as { send(method: string, values: object): Promise<void> }
const touch = (type: string, ...touchPoints: { x: number; y: number }[]) =>
  devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
async function swipe(x: number, y = 0, from = 200) {
  const start = { x: 195 - x / 2, y: from }
  await touch('touchStart', start)
  await touch('touchMove', { x: start.x + x / 2, y: from + y / 2 })
  await touch('touchMove', { x: start.x + x, y: from + y })
  await touch('touchEnd')
}
const tap = async (x: number, y: number) => {
  await touch('touchStart', { x, y })
  await touch('touchEnd')
}
const go = (index: number) => {
  page.index = index
}

function look() {
  const slide = document.querySelector('.slide:not([inert])')
  const place = slide?.getBoundingClientRect()
  return {
    seen: slide?.querySelector('button')?.textContent,
    scrolled: slide?.scrollTop,
    off: (place?.left ?? 0) || place?.top,
  }
}

/** Does something and waits until the slides stand still: which changes were told, and what is then seen. */
async function after(action: () => unknown) {
  log = []
  await action()
  await vi.waitFor(() => expect(log.at(-1)).toBe('still'), 3000)
  return { told: log.filter((entry) => entry !== 'still').join(', '), ...look() }
}

test('quick swipes lose no question; the list ends at its ends; three slides are drawn', async () => {
  const quick = await after(async () => {
    for (const way of [-150, -150, -150, -150, 150, -150]) await swipe(way)
  })
  expect(quick).toMatchObject({ told: 'touch 1, touch 2, touch 3, touch 4, touch 3, touch 4', seen: '5', off: 0 })
  await after(() => go(4999))
  expect(await after(() => swipe(-150))).toMatchObject({ told: '', seen: '5000', off: 0 })
  await after(() => go(0))
  expect(await after(() => swipe(150))).toMatchObject({ told: '', seen: '1', off: 0 })
  expect(document.querySelectorAll('.slide')).toHaveLength(2)
})

test('taps and scrolls are no swipes, and a question begins at its top', async () => {
  const tapped = await after(async () => {
    await swipe(-150)
    await tap(300, 200) // while the slide is still on its way
  })
  expect(tapped.told).toBe('touch 1, tap 2')
  log = []
  await swipe(-12) // a finger on a rolling ship
  await vi.waitFor(() => expect(log.toSorted()).toEqual(['still', 'tap 2']))
  await swipe(-100, 0, 500) // the table's own way
  await swipe(40, -300, 600)
  expect(log).toHaveLength(2)
  expect(look().scrolled).toBeGreaterThan(100)
  // at once, while the page still rolls, and below the table however far it has come
  expect(await after(() => swipe(-150, 0, 650))).toMatchObject({ told: 'touch 2', seen: '3', scrolled: 0 })
  expect(await after(() => swipe(150))).toMatchObject({ told: 'touch 1', seen: '2', scrolled: 0 })
})

test('a swipe with the mouse presses nothing, also where the browser does so at its end', async () => {
  const mouse = (type: string, x: number) =>
    devtools.send('Input.dispatchMouseEvent', { type, x, y: 200, button: 'left', buttons: 1, clickCount: 1 })
  const button = document.querySelector<HTMLElement>('.slide:not([inert]) button')
  addEventListener('mouseup', () => button?.click(), { once: true })
  const swiped = await after(async () => {
    await mouse('mousePressed', 300)
    for (const x of [250, 150, 100]) await mouse('mouseMoved', x)
    await mouse('mouseReleased', 100)
  })
  expect(swiped.told).toBe('touch 1')
  await mouse('mousePressed', 300)
  await mouse('mouseReleased', 300)
  await vi.waitFor(() => expect(log).toContain('tap 2'))
})

test('arrow keys lead on as swipes do, and take the focus along', async () => {
  const press = async (key: string) => {
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    await nextTick()
  }
  document.querySelector<HTMLElement>('.slide:not([inert]) button')?.focus()
  const quick = await after(async () => {
    for (const key of ['ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowLeft']) await press(key)
  })
  expect(quick).toMatchObject({ told: 'touch 1, touch 2, touch 3, touch 2', seen: '3', off: 0 })
  expect(document.activeElement).toBe(document.querySelector('.slide:not([inert])'))
})

test('the page moves the slides too, whatever they are doing', async () => {
  const underWay = await after(async () => {
    await swipe(-150)
    go(2)
  })
  expect(underWay).toMatchObject({ told: 'touch 1, page 2', seen: '3', off: 0 })

  const touched = await after(async () => {
    await touch('touchStart', { x: 300, y: 200 })
    await touch('touchMove', { x: 200, y: 200 })
    go(3)
    await touch('touchMove', { x: 100, y: 200 })
    await touch('touchEnd')
  })
  expect(touched).toMatchObject({ told: 'page 3', seen: '4', off: 0 })

  await swipe(40, -300, 600)
  page.list = page.list.toSpliced(3, 1)
  await nextTick()
  expect(look()).toEqual({ seen: '5', scrolled: 0, off: 0 })
})

test('on a phone held upright a landscape page is swiped in its own direction', async () => {
  document.documentElement.classList.add('landscape')
  // far enough to count also where a busy machine makes it slow
  expect(await after(() => swipe(0, -300, 650))).toMatchObject({ told: 'touch 1', seen: '2' })
})
