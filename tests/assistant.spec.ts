import { expect, openApp, signIn, startApp, test, top } from './app'

const tab = '/pages/discover/index'

test('an answer goes on while the user is elsewhere, a cut one gives the question back, credits are bought once', async ({
  page,
}) => {
  await openApp(page, tab)
  await top(page).getByRole('button', { name: '我知道了' }).click()
  const input = top(page).getByPlaceholder('有问题尽管问我')
  await input.fill('What is a gyro compass')
  await input.press('Enter')
  await expect(page).toHaveURL(/login/)

  await signIn(page)
  await page.evaluate(() => window.phone.storage.set('aistate', true))
  await startApp(page, tab)
  await expect(top(page).getByText('剩余次数：20次')).toBeVisible()
  await input.fill('What is a gyro compass')
  await input.press('Enter')
  await expect(top(page).getByText('正在搜索中')).toBeVisible()
  await top(page).getByRole('button', { name: '首页' }).click()
  await expect(page).toHaveURL(/home\/index/)
  await top(page).getByRole('button', { name: 'Orsila' }).click()
  await expect(top(page).getByText('内容由OrsilaAI提供')).toBeVisible({ timeout: 20_000 })
  await expect(top(page).getByText('剩余次数：19次')).toBeVisible()

  await page.routeWebSocket(/sockets\/assistant/, (socket) => socket.onMessage(() => socket.close()))
  await input.fill('什么是让路船')
  await input.press('Enter')
  await expect(top(page).getByText('正在搜索中')).toHaveCount(0)
  await expect(input).toBeEnabled()
  await expect(input).toHaveValue('什么是让路船')

  await top(page).getByText('购买次数').click()
  await top(page).getByRole('button', { name: '30次' }).click()
  await top(page).getByRole('button', { name: '￥19.90确认支付' }).click()
  await page.getByRole('button', { name: '支付', exact: true }).click()
  await expect(page).toHaveURL(/discover/)
  await expect(top(page).getByText('剩余次数：49次')).toBeVisible()
  await top(page).getByText('购买次数').click()
  await top(page).getByRole('button', { name: '订单记录' }).click()
  await expect(top(page).getByText('+30次')).toHaveCount(1)
})
