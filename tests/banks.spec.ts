import { expect, getBank, loseNetwork, offlineTest, openApp, practiceRecord, signIn, test, top } from './app'

offlineTest('a bank is found, downloaded and selected, and is there for good without a back end', async ({ page }) => {
  await signIn(page)
  const ofThirdMates = 31
  expect(await getBank(page, '船舶操纵与避碰（2024版）', '三副')).toBe(ofThirdMates)
  const count = top(page).getByText(/^0\/\d{3}$/)
  await expect(count).toBeVisible()
  const total = await count.textContent()

  await loseNetwork(page)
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
  // two phones, each with its own sign-in and download
  test.slow()
  const number = await signIn(page)
  const answers = { 1: 'A', 2: 'B' }
  const bank = await getBank(page, '航海英语')
  await page.evaluate(([key, record]) => window.phone.storage.set(key, record), [
    `${bank}-offlineExamData`,
    { answers },
  ] as const)
  await openApp(page, '/pages/exercise/synchronize-data/synchronize-data')
  await top(page).getByRole('button', { name: '一键全部同步' }).click()
  await expect(page.getByText('同步成功')).toBeVisible()

  const context = await browser.newContext()
  const newPhone = await context.newPage()
  await signIn(newPhone, number)
  await getBank(newPhone, '航海英语')
  expect(await practiceRecord(newPhone, bank)).toEqual({ answers })
  await context.close()
})
