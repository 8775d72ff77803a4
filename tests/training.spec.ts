import { expect, goBack, openApp, type Page, signIn, test, top } from './app'

async function pay(page: Page, amount: string, { leaves = false } = {}) {
  await top(page)
    .getByRole('button', { name: `¥ ${amount} 确认支付` })
    .click()
  await page.getByRole('button', { name: '支付', exact: true }).click()
  if (leaves) {
    await expect(page.getByText('支付中')).toBeVisible()
    await goBack(page)
    await expect(page.getByText('支付成功')).toBeVisible()
  }
  await expect(page).toHaveURL(/registrationOrder\/registrationOrder$/, { timeout: 15_000 })
}

test('a class found by its category is paid by deposit and balance; no way back offers to pay again', async ({
  page,
}) => {
  const phone = await signIn(page)
  await openApp(page, '/pages/sign-up/index')
  const tap = (name: string) => top(page).getByRole('button', { name }).first().click()
  await tap('培训分类')
  await top(page).getByText('证书初培').click()
  await tap('GMDSS通用操作员')
  await expect(top(page).locator('.training-class')).toHaveCount(1)
  await tap('GMDSS通用操作员培训')
  await tap('缴费定名额')
  await tap('我知道了，下一页')
  // back from another app, all is as it was
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await top(page).getByRole('checkbox').click()
  await tap('开始报名')
  await top(page).getByPlaceholder('请输入您的姓名').fill('周小海')
  await top(page).getByPlaceholder('请输入您的联系方式').fill(phone)
  await top(page).getByPlaceholder('请输入您的身份证号').fill('37020219950302123x')
  await tap('提 交')

  await pay(page, '800.00')
  await tap('支付尾款')
  await pay(page, '4800.00', { leaves: true })
  await expect(top(page).getByText('已付尾款：￥4800')).toBeVisible()
  await expect(top(page).getByText('支付尾款')).toHaveCount(0)
  await goBack(page)
  await expect(page).toHaveURL(/sign-up\/index/)
  expect(await page.evaluate(() => window.phone.storage.keys())).not.toContain('payuser')
})
