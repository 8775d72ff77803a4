import { chromium } from '@playwright/test'
import { launchOptions } from '../build/chromium'
import { expect, goBack, loseNetwork, offlineTest, openApp, test, top } from './app'

test('the guide is shown until it has been tapped, then the app starts at the home tab', async ({ page }) => {
  await page.goto('/')
  const guide = page.getByRole('heading', { name: '考试题库，离线可练' })
  await expect(guide).toBeVisible()
  await expect(page.locator('#splash')).toHaveCount(0)
  await page.reload()
  await expect(guide).toBeVisible()

  const cdp = await page.context().newCDPSession(page)
  for (const next of ['模拟考场，心中有数', '英语会话，随时开口', '培训求职，一站办好']) {
    await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 340, y: 400 }] })
    for (let x = 300; x >= 60; x -= 40) {
      await cdp.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: 400 }] })
    }
    await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await expect(page.getByRole('heading', { name: next })).toBeInViewport({ ratio: 1 })
  }
  await page.getByRole('button', { name: '进入首页' }).click()
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await page.goto('/')
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await expect(page.getByRole('navigation').first()).toBeVisible()
})

offlineTest('once started, the app starts again and opens its pages without a network', async ({ page }) => {
  await openApp(page)
  await loseNetwork(page)
  await page.reload()
  await top(page).getByRole('button', { name: '我的', exact: true }).click()
  await expect(top(page).getByText('充值中心')).toBeVisible()
})

offlineTest('the browser installs the app without complaint, and starts it without a network', async ({ baseURL }) => {
  test.slow()
  // a window that forgets everything installs nothing
  const context = await chromium.launchPersistentContext('', { ...launchOptions, baseURL })
  const page = await context.newPage()
  await page.goto('/')
  const browser = await context.newCDPSession(page)
  const { installabilityErrors } = await browser.send('Page.getInstallabilityErrors')
  expect(installabilityErrors).toEqual([])

  const manifestId = page.url().replace(/#.*/, '')
  await browser.send('PWA.install', { manifestId, installUrlOrBundleUrl: manifestId })
  await loseNetwork(page)
  const [app] = await Promise.all([context.waitForEvent('page'), browser.send('PWA.launch', { manifestId })])
  await expect(app.getByRole('heading', { name: '考试题库，离线可练' })).toBeVisible()
  await context.close()
})

test("the browser's back button goes back page by page, also without a tap between", async ({ page }) => {
  await openApp(page)
  await top(page).getByRole('button', { name: '我的', exact: true }).click()
  await top(page).getByRole('button', { name: '去登录' }).click()
  await top(page).getByRole('button', { name: '其他登录方式' }).click()
  await top(page).getByRole('button', { name: '《用户协议》' }).click()
  const cdp = await page.context().newCDPSession(page)
  // page.goBack() stops at entries that the button skips, and whatever asks the page itself counts as a tap
  const press = async () => {
    await page.waitForTimeout(120) // no thumb is faster
    await cdp.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'back', x: 200, y: 5, clickCount: 1 })
  }
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 6 }) // a slow phone
  await press()
  await press()
  await expect.poll(() => page.url()).toMatch(/login\/login$/)
  await press()
  await expect.poll(() => page.url()).toMatch(/home\/index$/)
})

test('by keyboard, going back leads to what led away', async ({ page }) => {
  await openApp(page)
  const opener = top(page).getByRole('button', { name: '搜索' })
  await opener.press('Enter')
  await expect(page).not.toHaveURL(/home\/index/)
  await page.goBack()
  await expect(opener).toBeFocused()
})

test('a double tap on the back arrow leaves one page, and what was typed on the one below stays', async ({ page }) => {
  await openApp(page, '/pages/mine/feedback/feedback')
  await top(page).getByRole('textbox').first().fill('写了很久')
  await page.evaluate(() => {
    location.hash = '#/pages/mine/aboutUs/aboutUs'
  })
  await expect(top(page).getByRole('heading', { name: '关于我们' })).toBeVisible()
  const back = top(page).getByRole('button', { name: '返回' })
  // waits until it stands still: the page slides in
  await back.click({ trial: true })
  const arrow = await back.boundingBox()
  const touchPoints = [{ x: (arrow?.x ?? 0) + 20, y: (arrow?.y ?? 0) + 20 }]
  const cdp = await page.context().newCDPSession(page)
  // in the finger's time: the machine may be slower
  const begin = Date.now() / 1000
  for (const timestamp of [begin, begin + 0.3]) {
    await Promise.all([
      cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp }),
      cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp }),
    ])
    await expect(page).toHaveURL(/feedback$/)
  }
  // as long as the arrow waits before it leads back
  await page.waitForTimeout(500)
  await expect(top(page).getByRole('textbox').first()).toHaveValue('写了很久')
})

test('a swipe to the right across a page leaves neither it nor the app', async ({ page }) => {
  await openApp(page, '/pages/mine/index')
  await expect(top(page).getByText('充值中心')).toBeVisible()
  const cdp = await page.context().newCDPSession(page)
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 60, y: 500 }] })
  for (let x = 85; x <= 360; x += 25) {
    await cdp.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: 500 }] })
    await page.waitForTimeout(16)
  }
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/mine\/index$/)
})

test("a page's address opens that page; back leads home, and from there out of the app", async ({ page }) => {
  await openApp(page, '/pages/mine/feedback/feedback?from=card')
  await expect(top(page)).toHaveAttribute('data-route', '/pages/mine/feedback/feedback')

  await page.goBack()
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await top(page).getByRole('button', { name: '我的', exact: true }).click()
  await top(page).getByRole('button', { name: '去登录' }).click()
  await expect(page).toHaveURL(/login\/login$/)
  // it takes the back press only once it is drawn
  await expect(top(page).getByRole('button', { name: '立即登录' })).toBeVisible()

  // an address typed into the running app is a page opened on top
  await page.evaluate(() => {
    location.hash = '#/pages/mine/aboutUs/aboutUs'
  })
  await expect(top(page).getByRole('heading', { name: '关于我们' })).toBeVisible()
  await goBack(page)
  await expect(page).toHaveURL(/login\/login$/)
  // the sign-in page is left for the home tab, whatever lies below it
  await goBack(page)
  await expect(page).toHaveURL(/home\/index$/)
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})
