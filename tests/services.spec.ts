import { expect, openApp, signIn, test, top } from './app'

const person = { name: '周小海', phone: '19912345678', card: '37020219950302123x' }

test('a certificate costs what was shown, and nothing of the order stays on the phone', async ({ page }) => {
  await signIn(page)
  await openApp(page, '/pages/home/certificate/certificate')
  const tap = (name: string) => top(page).getByRole('button', { name }).first().click()
  // it is cheaper on the first of a month
  const { data } = await (await page.request.get('/revarad-api/accreditation/getAccreditationInfo/3')).json()
  const yuan: number = data.price
  const fen = Math.round(yuan * 100)
  await tap('海船船员培训合格证')
  await tap('立即办理')
  const password = 'a-portal-password'
  // the number as phones paste it
  for (const [at, text] of [person.name, '199-1234-5678', person.card, password].entries()) {
    await top(page).locator('input').nth(at).fill(text)
  }
  await tap('请选择省、市、区')
  for (const name of ['山东省', '青岛市', '市南区']) await page.getByRole('button', { name }).last().click()
  await top(page).getByLabel('详细地址').fill('江西路66号')
  await tap('确认提交')

  await expect(top(page).getByText(`￥${yuan}`, { exact: true })).toBeVisible()
  expect(page.url()).not.toContain(password)
  const order = page.waitForRequest(/addAccreditationOrder/)
  await tap(`¥ ${yuan.toFixed(2)} 确认支付`)
  const { totalFee, price, particulars } = (await order).postDataJSON()
  expect([totalFee, price, JSON.parse(particulars).sailPassword]).toEqual([fen, fen, password])
  await page.getByRole('button', { name: '支付', exact: true }).click()
  await expect(page).toHaveURL(/myOrder$/, { timeout: 15_000 })

  const kept = await page.evaluate(() =>
    JSON.stringify(window.phone.storage.keys().map((key) => window.phone.storage.get(key))),
  )
  expect(kept).not.toContain(password)
  expect(kept).not.toContain(person.card)
})

test('a student signs up for a visit once; a refusal keeps what was filled in', async ({ page }) => {
  await signIn(page)
  await openApp(page, '/pages/home/visitInfo/information/information?id=5')
  const signUp = async () => {
    for (const [at, text] of [person.name, person.card, person.phone, '胶州湾船员培训学校'].entries()) {
      await top(page).locator('input').nth(at).fill(text)
    }
    await top(page).getByText('请选择您的入校时间').click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await top(page).getByRole('button', { name: '立即提交' }).click()
  }
  await signUp()
  await expect(page.getByText('提交成功，请等待船长回联')).toBeVisible()
  await expect(page).toHaveURL(/home\/index/)

  await openApp(page, '/pages/home/visitInfo/information/information?id=5')
  await signUp()
  await expect(page.getByText('您已报名，请勿重复提交')).toBeVisible()
  await expect(top(page).locator('input').first()).toHaveValue(person.name)
})
