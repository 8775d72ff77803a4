import { beforeEach, expect, test } from 'vitest'
import { openPage, redirectPage, relaunch, returnTo, switchTab } from './madeUpPages'
import {
  goBack,
  onPageEvent,
  openPages,
  pageMounted,
  parseUrl,
  pressBack,
  setUpPages,
  takeBackPress,
  topPage,
  urlOf,
} from './pageStack'

let told: string[]
let left: number

/** Opens a page as the screen would: its component stands at once, and notes what the page hears. */
function draw() {
  for (const page of openPages().filter(({ mounted }) => !mounted)) {
    for (const event of ['show', 'ready', 'hide', 'unload'] as const) {
      onPageEvent(page, event, () => told.push(`${event} ${page.route}`))
    }
    pageMounted(page)
  }
}
const act = (step: () => unknown) => {
  told = []
  const result = step()
  draw()
  return result
}
const routes = () => openPages().map(({ route }) => route)

beforeEach(() => {
  left = 0
  const table = { '/a': {}, '/b': {}, '/guide': {}, '/home': {}, '/mine': {} }
  setUpPages({ routes: table, tabs: ['/home', '/mine'], entry: '/guide', home: '/home' }, () => left++)
  act(() => relaunch('/home'))
})

test('pages are stacked, hidden, shown again and unloaded in order', () => {
  expect(act(() => openPage('/a'))).toBe(true)
  expect(told).toEqual(['hide /home', 'show /a', 'ready /a'])
  act(() => redirectPage('/b'))
  expect(told).toEqual(['unload /a', 'show /b', 'ready /b'])
  act(() => goBack())
  expect(told).toEqual(['unload /b', 'show /home'])
})

test('a tab page is made once; switching closes what was stacked; a relaunch closes everything', () => {
  act(() => switchTab('/mine'))
  act(() => openPage('/a'))
  act(() => openPage('/b'))
  act(() => switchTab('/home'))
  expect(told).toEqual(['unload /b', 'unload /a', 'show /home'])
  expect(routes()).toEqual(['/home', '/mine'])
  act(() => relaunch('/b'))
  expect(told).toEqual(['unload /mine', 'unload /home', 'show /b', 'ready /b'])
})

test.each([
  ['an unknown route', () => openPage('/nowhere')],
  ['a tab opened as a page', () => openPage('/mine')],
  ['a tab as redirection', () => redirectPage('/mine')],
  ['a page as tab', () => switchTab('/a')],
  ['a relaunch to an unknown route', () => relaunch('/nowhere')],
])('%s fails, and the caller stays', (_, step) => {
  expect(act(step)).toBe(false)
  expect(told).toEqual([])
  expect(topPage()?.route).toBe('/home')
})

test('back leaves the app from a tab and from the guide; any other lone page goes home', () => {
  act(() => goBack())
  expect(left).toBe(1)
  act(() => relaunch('/guide'))
  act(() => goBack())
  expect(left).toBe(2)
  act(() => relaunch('/a'))
  act(() => goBack(3))
  expect([left, topPage()?.route]).toEqual([2, '/home'])
})

test('the back key goes to what lies on top: a dialog, then the page, then its bar, then the stack', () => {
  act(() => openPage('/a'))
  let open = true
  const page = topPage()
  if (page) onPageEvent(page, 'backPress', () => open)
  const withdraw = takeBackPress(() => withdraw())
  pressBack()
  pressBack()
  expect(topPage()?.route).toBe('/a')
  open = false
  const stop = page && onPageEvent(page, 'leave', () => openPage('/b'))
  act(pressBack)
  expect(topPage()?.route).toBe('/b')
  pressBack()
  stop?.()
  pressBack()
  expect(topPage()?.route).toBe('/home')
})

test('the second tap of a double tap opens no second page, a later one does', () => {
  openPage('/a', { id: 1 })
  openPage('/a', { id: 1 })
  act(() => openPage('/b'))
  act(() => openPage('/b'))
  expect(routes()).toEqual(['/home', '/a', '/b', '/b'])
})

test('query values are encoded once and decoded once; absent ones have no entry', () => {
  const address = 'https://a.cn/x?y=1&z=50%25'
  const url = urlOf('/a', { url: address, name: '三副 & 大副', none: null, missing: undefined, id: 0 })
  expect(parseUrl(url)).toEqual({ route: '/a', query: { url: address, name: '三副 & 大副', id: '0' } })
  expect(parseUrl('/a?id=undefined&name=null&x=&odd=100%').query).toEqual({ odd: '100%' })
  act(() => openPage('/a?id=5', { name: 'x' }))
  expect(topPage()?.address).toBe('/a?id=5&name=x')
})

test('private values reach the page with the others, and stand in no address', () => {
  act(() => openPage('/a', { id: 5 }, { private: { idNumber: '310110199001011234', phone: null } }))
  expect(topPage()?.query).toEqual({ id: '5', idNumber: '310110199001011234' })
  expect(topPage()?.address).toBe('/a?id=5')
})

test('a guest gets the sign-in page in place of a page that needs a user', () => {
  let isGuest = true
  const table = { '/home': {}, '/own': { guestsTo: '/login' as never }, '/login': {} }
  setUpPages({ routes: table, tabs: ['/home'], entry: '', home: '/home', isGuest: () => isGuest }, () => {})
  for (const open of [openPage, redirectPage, relaunch]) {
    act(() => relaunch('/home'))
    act(() => open('/own', { id: 5 }))
    expect(topPage()?.address).toBe('/login')
  }
  isGuest = false
  act(() => openPage('/own', { id: 5 }))
  expect(topPage()?.address).toBe('/own?id=5')
})

test('a form returns to its page where that is open, else puts it in its own place', () => {
  act(() => openPage('/a', { id: 5 }))
  act(() => openPage('/b'))
  act(() => openPage('/b'))
  act(() => returnTo('/a'))
  expect([routes(), topPage()?.query]).toEqual([['/home', '/a'], { id: '5' }])
  act(() => returnTo('/b'))
  expect(routes()).toEqual(['/home', '/b'])
  act(() => returnTo('/mine'))
  expect(topPage()?.route).toBe('/mine')
})
