import { devices } from '@playwright/test'
import { expect, openApp, type Page, test, top } from './app'

test.use({ userAgent: devices['Pixel 7'].userAgent })

const published = (name: string) => ({
  data: [{ versionNum: '99.0.0', android: 1, text: '新题库', apkUrl: `https://packages.example/${name}` }],
})

async function update(page: Page, name: string) {
  await page.route('**/getVersionUpdating', (route) => route.fulfill({ json: published(name) }))
  await openApp(page, '/pages/home/index')
  await top(page).getByRole('button', { name: '立即更新' }).click()
}
const savedPackage = (page: Page) => page.evaluate(() => window.phone.storage.get('updateFilePath'))

test('a newer version is fetched and handed to the phone', async ({ page }) => {
  const line = await page.context().newCDPSession(page)
  const speed = { offline: false, latency: 0, downloadThroughput: 1_000_000, uploadThroughput: -1 }
  await page.route('**/stand-ins/packages/*', async (route) => {
    await line.send('Network.emulateNetworkConditions', speed)
    await route.continue()
  })
  await update(page, 'kelvaro.apk')
  await expect(top(page).getByText('文件下载中，请稍后......')).toBeVisible()
  await expect(page.getByText('要更新此应用吗？')).toBeVisible()
  await expect(page.getByText('文件下载中，请稍后......')).toBeHidden()
  await page.getByRole('button', { name: '更新', exact: true }).click()
  expect(await savedPackage(page)).toMatch(/kelvaro\.apk$/)
})

test('a package of another app is never handed over; one that does not arrive can be tried again', async ({ page }) => {
  await update(page, 'foreign.apk')
  await expect(page.getByText('安装包未通过校验，已删除')).toBeVisible()
  expect(await savedPackage(page)).toBe('')

  await page.evaluate(() => window.phone.storage.set('showUploadTime', ''))
  await update(page, 'missing.apk')
  await expect(page.getByText('新版本下载失败，请稍后再试')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '立即更新' })).toBeEnabled()
  expect(await savedPackage(page)).toBe('')
})
