import { expect, openApp, type Page, signIn, test, top } from './app'

/** From the home tab through the catalogue to a bank that is selected. */
async function getBank(page: Page, name: string): Promise<void> {
  await top(page).getByText('第一步:下载对应题库').click()
  await top(page).getByRole('button', { name: '下载题库' }).click()
  await top(page).getByRole('button', { name }).first().click()
  await top(page).getByRole('button', { name: '立即下载' }).click()
  await top(page).getByRole('button', { name: '确认下载' }).click()
  await expect(top(page).getByText('题库下载完成')).toBeVisible({ timeout: 20_000 })
  await top(page).getByRole('button', { name: '关闭' }).click()
  await page.goBack()
  await page.goBack()
  await top(page).getByText(name).click()
  await top(page).getByRole('button', { name: '确定选择' }).click()
  await expect(page).toHaveURL(/home\/index/)
}

test('a bank is found, downloaded and selected, and is there for good without a back end', async ({ page }) => {
  await signIn(page)
  await getBank(page, '船舶操纵与避碰（2024版）')
  const count = top(page).getByText(/^0\/\d{3}$/)
  await expect(count).toBeVisible()
  const total = await count.textContent()

  for (const host of ['revarad-api', 'services', 'image-host'])
    await page.route(`**/${host}/**`, (route) => route.abort())
  await page.reload()
  await expect(top(page).getByText(total ?? '')).toBeVisible()
  expect(await page.evaluate(() => window.phone.files.list())).not.toEqual([])
  await top(page).getByText('章节练习').click()
  await expect(
    top(page)
      .getByText(/^共\d+道，已练习0道，正确率0%$/)
      .first(),
  ).toBeVisible()
})

test('practice records saved from one phone come back on a new one', async ({ page, browser }) => {
  const number = await signIn(page)
  await getBank(page, '航海英语')
  const id = await page.evaluate(() => {
    const { contentsId } = window.phone.storage.get('selectContent')
    window.phone.storage.set(`${contentsId}-offlineExamData`, { answers: { 1: 'A', 2: 'B' } })
    return contentsId
  })
  await openApp(page, '/pages/exercise/synchronize-data/synchronize-data')
  await top(page).getByRole('button', { name: '一键全部同步' }).click()
  await expect(page.getByText('同步成功')).toBeVisible()

  const context = await browser.newContext()
  const newPhone = await context.newPage()
  await signIn(newPhone, number)
  await getBank(newPhone, '航海英语')
  const restored = await newPhone.evaluate((bank) => window.phone.storage.get(`${bank}-offlineExamData`), id)
  expect(restored).toEqual({ answers: { 1: 'A', 2: 'B' } })
  await context.close()
})
