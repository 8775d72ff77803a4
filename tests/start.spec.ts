import { expect, openApp, test, top } from './app'

test('the guide is shown until it has been tapped, then the app starts at the home tab', async ({ page }) => {
  await page.goto('/')
  const guide = page.getByRole('heading', { name: '官方题库，离线可练' })
  await expect(guide).toBeVisible()
  await expect(page.locator('#splash')).toHaveCount(0)
  await page.reload()
  await expect(guide).toBeVisible()

  const cdp = await page.context().newCDPSession(page)
  for (let slide = 1; slide < 4; slide++) {
    await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 340, y: 400 }] })
    for (let x = 300; x >= 60; x -= 40) {
      await cdp.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: 400 }] })
    }
    await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await page.waitForTimeout(600)
  }
  await page.getByRole('button', { name: '进入首页' }).click()
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await page.goto('/')
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await expect(page.getByRole('navigation').first()).toBeVisible()
})

test("a page's address opens that page; back leads home, and from there out of the app", async ({ page }) => {
  await openApp(page, '/pages/mine/feedback/feedback?from=card')
  await expect(top(page)).toHaveAttribute('data-route', '/pages/mine/feedback/feedback')

  await page.goBack()
  await expect(page).toHaveURL(/#\/pages\/home\/index$/)
  await top(page).getByRole('button', { name: '我的' }).click()
  await top(page).getByRole('button', { name: '登录/注册' }).click()
  await expect(page).toHaveURL(/login\/login$/)

  // an address typed into the running app is a page opened on top
  await page.evaluate(() => {
    location.hash = '#/pages/mine/aboutUs/aboutUs'
  })
  await expect(top(page).getByRole('heading', { name: '关于我们' })).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/login\/login$/)
  // the sign-in page is left for the home tab, whatever lies below it
  await page.goBack()
  await expect(page).toHaveURL(/home\/index$/)
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})
