import { expect, goBack, newNumber, openApp, test, top } from './app'

test('signing in by password: errors under the fields, the agreement, the refusal, the session', async ({ page }) => {
  await openApp(page, '/pages/login/login')
  const screen = top(page)
  const button = screen.getByRole('button', { name: '立即登录' })
  await button.click()
  await expect(screen.getByRole('alert')).toHaveText(['请输入手机号', '请输入密码'])
  // as phones paste it
  await screen.getByPlaceholder('请输入手机号').fill('+86 139 0000 0000')
  await screen.getByPlaceholder('请输入密码').fill('wrong')
  await expect(screen.getByRole('alert')).toHaveCount(0)
  await button.click()
  await expect(page.getByText('请仔细阅读并勾选《用户协议》和《隐私政策》')).toBeVisible()

  await screen.getByRole('button', { name: '《用户协议》' }).click()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '用户协议' })).toBeVisible()
  // with the app's own origin a page could read the session
  expect(
    await page
      .frameLocator('iframe')
      .locator('html')
      .evaluate(() => origin),
  ).toBe('null')
  await page.goBack()

  await screen.getByRole('checkbox').click()
  await button.click()
  await expect(page.getByText('手机号或密码错误')).toBeVisible()
  await screen.getByPlaceholder('请输入密码').fill('company123')
  await button.click()
  await expect(page).toHaveURL(/home\/index/)
  await page.reload()
  await page.waitForFunction(() => window.phone)
  const stored = () =>
    page.evaluate(() => ({
      phone: window.phone.storage.get('userInfo').userName,
      company: window.phone.storage.get('userIsCompany'),
    }))
  // nothing waits for the question whether it is a company
  await expect.poll(stored).toEqual({ phone: '13900000000', company: true })
})

test('signing in by SMS code and by the carrier', async ({ page }) => {
  await openApp(page, '/pages/login/login')
  await top(page).getByRole('button', { name: '其他登录方式' }).click()
  await top(page).getByRole('checkbox').click()
  await top(page).getByRole('button', { name: '本机号码一键登录' }).click()
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(page).toHaveURL(/oneclickLogin/)
  await top(page).getByRole('button', { name: '本机号码一键登录' }).click()
  await page.getByRole('button', { name: '一键登录', exact: true }).click()
  await expect(page).toHaveURL(/home\/index/)

  await openApp(page, '/pages/login/quickLogin')
  const screen = top(page)
  await screen.getByRole('button', { name: '发送验证码' }).click()
  await expect(page.getByText('请输入正确的手机号')).toBeVisible()
  const number = newNumber()
  await screen.getByPlaceholder('请输入手机号').fill(number)
  await screen.getByRole('button', { name: '发送验证码' }).click()
  await expect(screen.getByRole('button', { name: /^\d+s$/ })).toBeDisabled()
  await screen.getByPlaceholder('请输入验证码').fill('123456')
  await screen.getByRole('checkbox').click()
  await screen.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('当前账号为首次登录，即将跳转重置密码')).toBeVisible()
  // the number reaches the page, but not its address
  await expect(page).toHaveURL(/changePassword$/)
  await expect(top(page).getByPlaceholder('请输入手机号')).toHaveValue(number)
  // who has signed in is led to no other page for it
  await goBack(page)
  await expect(page).toHaveURL(/quickLogin/)
  await goBack(page)
  await expect(page).toHaveURL(/home\/index/)
})
