import sharp from 'sharp'
import { expect, goBack, openApp, type Page, signIn, test, top } from './app'

const stored = (page: Page, key: string) => page.evaluate((name) => window.phone.storage.get(name), key)
const keepAnswers = (page: Page) =>
  page.evaluate(() => window.phone.storage.set('12-offlineExamData', { answers: { 1: 'A' } }))

test('a new head picture and name are on the profile tab at once; what was typed survives the picture', async ({
  page,
}) => {
  const photo = { create: { width: 1600, height: 900, channels: 3, background: '#0b5cad' } } as const
  await signIn(page)
  await openApp(page, '/pages/mine/index')
  await top(page).getByRole('button', { name: '编辑资料' }).click()
  await expect(top(page).getByLabel('填写昵称')).toHaveValue(/海员/)
  await top(page).getByLabel('填写昵称').fill('老船长的第一位大徒弟啊')

  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('点击上传头像').click()
  const buffer = await sharp(photo).jpeg().toBuffer()
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
  await top(page).getByRole('button', { name: '确定', exact: true }).click()

  await expect(top(page).getByLabel('填写昵称')).toHaveValue('老船长的第一位大徒弟')
  await top(page).getByRole('button', { name: '完成' }).click()
  await expect(page).toHaveURL(/timeline-community/)
  await goBack(page)
  await expect(top(page).getByText('老船长的第一位大徒弟')).toBeVisible()
  await expect(top(page).locator('img[src*=uploads]')).toBeVisible()
})

test('signing out removes the session and the answers, but nothing while the back end is out of reach', async ({
  page,
}) => {
  await signIn(page)
  await keepAnswers(page)
  await openApp(page, '/pages/mine/systemSettings/systemSettings')
  await top(page).getByRole('button', { name: '退出登录' }).click()
  await page.route('**/logout', (route) => route.abort())
  await page.getByRole('button', { name: '确认退出' }).click()
  await expect(page.getByText('退出登录失败，请重试')).toBeVisible()
  expect(await stored(page, 'token')).not.toBe('')
  expect(await stored(page, '12-offlineExamData')).not.toBe('')

  await page.unroute('**/logout')
  await page.getByRole('button', { name: '确认退出' }).click()
  await expect(page).toHaveURL(/login\/login/)
  expect(await stored(page, 'token')).toBe('')
  expect(await stored(page, '12-offlineExamData')).toBe('')
})

test('a deleted account is gone on the back end, too; the answers stay on the phone', async ({ page }) => {
  const number = await signIn(page)
  await keepAnswers(page)
  await openApp(page, '/pages/mine/deleteAccount/deleteAccount')
  await top(page).getByRole('checkbox').click()
  await top(page).getByRole('button', { name: '注销账户' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(page).toHaveURL(/home\/index/)
  expect(await stored(page, 'userInfo')).toBe('')
  expect(await stored(page, '12-offlineExamData')).not.toBe('')
  const data = { username: number, password: 'sailor123' }
  expect(await (await page.request.post('/revarad-api/loginH5', { data })).json()).toMatchObject({ code: 500 })

  // a guest has gone on with them: they come along to the next account
  await signIn(page)
  expect(await stored(page, '12-offlineExamData')).not.toBe('')
})
