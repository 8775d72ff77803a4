import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import bridge from '/node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'
import { followAddress, leaveApp } from './address'
import { onForeground } from './app'
import {
  closeSplash,
  copyToClipboard,
  dial,
  openAppSettings,
  openBrowser,
  openSystemView,
  setLandscape,
  setLook,
} from './device'
import { openDocument } from './documents'
import { openPage, relaunch } from './madeUpPages'
import { setUpPages, topPage } from './pageStack'
import { refusedAccess } from './pictures'
import { shareByPhone } from './share'

vi.mock('@/settings', async (original) => ({ ...(await original<object>()), packaged: true }))

/** A call as it crosses the bridge */
interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

const plugins = {
  App: ['minimizeApp'],
  AppLauncher: ['openUrl'],
  Browser: ['open'],
  Clipboard: ['write'],
  Phone: ['checkPermissions', 'requestPermissions', 'call', 'openSettings'],
  ScreenOrientation: ['lock'],
  Share: ['share'],
  SplashScreen: ['hide'],
  StatusBar: ['hide', 'show', 'setStyle', 'setBackgroundColor'],
}
/** Each plugin is fetched as it is first needed */
const PATIENCE = { timeout: 10_000 }
const listeners: Record<string, Call> = {}
let calls: string[] = []
let granted: 'granted' | 'denied'

// the phone's side of the bridge, under the code that a package puts into its page
const phone = {
  onmessage: (() => {}) as (event: { data: string }) => void,
  postMessage(message: string) {
    const call: Call = JSON.parse(message)
    const { pluginId, methodName, options } = call
    if (methodName === 'addListener') {
      listeners[String(options.eventName)] = call
      return
    }
    calls.push([`${pluginId}.${methodName}`, ...Object.values(options).flat()].join(' '))
    answer(call, { calls: granted, camera: granted })
  },
}
const answer = (call: Call, data: object, save = false) =>
  phone.onmessage({ data: JSON.stringify({ ...call, success: true, save, data }) })
const tell = async (event: string, data = {}) => {
  answer(await vi.waitUntil(() => listeners[event], PATIENCE), data, true)
}

const agent = vi.spyOn(navigator, 'userAgent', 'get')
beforeAll(() => {
  document.body.append(Object.assign(document.createElement('div'), { id: 'splash' }))
  agent.mockReturnValue('Android')
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [{ name: 'addListener' }, ...methods.map((method) => ({ name: method, rtype: 'promise' }))],
  }))
  Object.assign(window, { androidBridge: phone, Capacitor: { PluginHeaders: headers } })
  new Function(bridge)()
  setUpPages({ routes: { '/a': {}, '/home': {} }, tabs: ['/home'], entry: '/guide', home: '/home' }, leaveApp)
})
afterEach(() => {
  calls = []
})

test.each<[what: string, act: () => unknown, asked: string[]]>([
  ['the splash screen goes', closeSplash, ['SplashScreen.hide']],
  ['until then the app turns with the phone', () => setLandscape(false), []],
  [
    'a landscape page turns the screen',
    () => setLandscape(true),
    ['ScreenOrientation.lock landscape', 'StatusBar.hide'],
  ],
  ['the next one stands upright', () => setLandscape(false), ['ScreenOrientation.lock portrait', 'StatusBar.show']],
  ['a web page opens outside', () => openBrowser('https://a.cn/a b'), ['AppLauncher.openUrl https://a.cn/a%20b']],
  [
    'an outside page has a view of its own',
    () => openSystemView('https://a.cn/a b'),
    ['Browser.open https://a.cn/a%20b'],
  ],
  [
    'a document opens outside',
    () => openDocument('https://a.cn/a.pdf', 'application/pdf', new AbortController().signal),
    ['AppLauncher.openUrl https://a.cn/a.pdf'],
  ],
  ['an address that is none does not', () => openBrowser('intent://a.cn/'), []],
  [
    'a page is handed on',
    () => shareByPhone({ title: '锚泊', summary: '文库', link: 'https://a.cn/', picture: '' }),
    ['Share.share 锚泊 锚泊\n文库 https://a.cn/'],
  ],
  ['a text is copied', () => copyToClipboard('锚泊'), ['Clipboard.write 锚泊']],
  ['the settings open', openAppSettings, ['Phone.openSettings']],
])('%s', async (_, act, asked) => {
  await act()
  await vi.waitFor(() => expect(calls).toEqual(asked), PATIENCE)
})

test('a theme gives its colour to the status bar, and signs that can be read on it', async () => {
  document.documentElement.style.setProperty('--card', '#2d2d2d')
  setLook('view_model3')
  await vi.waitFor(
    () => expect(calls).toEqual(['StatusBar.setStyle DARK', 'StatusBar.setBackgroundColor #2d2d2d']),
    PATIENCE,
  )
})

test('a number is called where the user allows it, and never as a code for the phone', async () => {
  granted = 'denied'
  expect(await dial('13000000000')).toBe(false)
  expect(calls).toEqual(['Phone.requestPermissions calls'])
  granted = 'granted'
  calls = []
  expect(await dial('*21*1300-000#')).toBe(true)
  expect(calls).toEqual(['Phone.requestPermissions calls', 'Phone.call 211300000'])
})

test('only a refused camera counts as refused', async () => {
  granted = 'denied'
  expect([await refusedAccess('camera'), await refusedAccess('album')]).toEqual(['camera', undefined])
  granted = 'granted'
  expect(await refusedAccess('camera')).toBe(undefined)
})

test('the back key closes pages, then sends the app to the background', async () => {
  relaunch('/home')
  openPage('/a')
  followAddress()
  await tell('backButton')
  expect(topPage()?.route).toBe('/home')
  await tell('backButton')
  await vi.waitFor(() => expect(calls).toEqual(['App.minimizeApp']), PATIENCE)
})

test('the end of a question that lay over the app is no return from the background', async () => {
  const changed = vi.fn()
  onForeground(changed)
  for (const isActive of [true, false, true, true]) await tell('appStateChange', { isActive })
  expect(changed.mock.calls).toEqual([[false], [true]])
})

test('an iPhone asks its user by itself, and is in the background only once it is paused', async () => {
  agent.mockReturnValue('iPhone')
  expect(await dial('13000000000')).toBe(true)
  await openAppSettings()
  expect(calls).toEqual(['AppLauncher.openUrl tel:13000000000', 'AppLauncher.openUrl app-settings:'])
  const changed = vi.fn()
  onForeground(changed)
  for (const event of ['pause', 'resume']) await tell(event)
  expect(changed.mock.calls).toEqual([[false], [true]])
})
