import {
  expect,
  getBank,
  goBack,
  kill,
  loseNetwork,
  offlineTest,
  type Page,
  practiceRecord,
  signIn,
  startApp,
  test,
  top,
} from './app'

const card = (page: Page) => top(page).locator('.slide:not([inert])')

offlineTest('a run of ordered practice: answers, grid, summary, and the same figures everywhere', async ({ page }) => {
  await signIn(page)
  const bank = await getBank(page, '船舶操纵与避碰（2024版）')
  await loseNetwork(page)
  await top(page).getByText('顺序练习').click()
  await top(page)
    .getByRole('button', { name: /去练习/ })
    .click()

  for (let question = 1; question <= 3; question++) {
    await expect(top(page).locator('.counter')).toContainText(`${question}/`)
    await card(page).locator('.option').first().click()
    await expect(card(page).getByText('参考答案')).toBeVisible()
    await top(page).locator('.counter').click()
    await top(page)
      .getByRole('button', { name: new RegExp(`^第${question + 1}题`) })
      .click()
  }
  const { answers, errorAnswers = {} } = await practiceRecord(page, bank)
  expect(Object.keys(answers)).toHaveLength(3)
  const wrong = Object.keys(errorAnswers).length

  await goBack(page)
  await expect(top(page).getByRole('heading', { name: '本次练题情况' })).toBeVisible()
  await expect(top(page).getByText('本次做题').locator('..')).toContainText('3')
  await expect(top(page).getByText('本次错题').locator('..')).toContainText(String(wrong))
  await top(page).getByRole('button', { name: '继续练习' }).click()
  await expect(top(page).locator('.counter')).toContainText('1/')
  await goBack(page)
  await goBack(page)
  await expect(top(page).getByText('已做题').locator('..')).toContainText('3')
  await goBack(page)
  await expect(top(page).getByText(/^3\/\d+$/)).toBeVisible()
})

test('the app killed in the middle of a run: every answer and every mark is there', async ({ page }) => {
  await signIn(page)
  const bank = await getBank(page, '船舶操纵与避碰（2024版）')
  await startApp(page, `/pages/exercise/exercise-answer?pageType=notDone&id=${bank}&num=9&name=x`)
  await card(page).locator('.option').first().click()
  await expect(card(page).getByText('参考答案')).toBeVisible()
  await top(page).getByRole('button', { name: '收藏', exact: true }).click()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await kill(page)

  const again = await page.context().newPage()
  await startApp(again)
  const { answers, dailyCollectQuestions } = await practiceRecord(again, bank)
  expect(Object.keys(answers)).toHaveLength(1)
  expect(Object.values(dailyCollectQuestions)).toEqual([Object.keys(answers).map(Number)])
})
