import { expect, type Page, signIn, test, top } from './app'

/** A signed-in user with a bank that is selected, at the home tab. */
async function selectBank(page: Page): Promise<void> {
  await signIn(page)
  const query = 'rank=三副&subject=船舶操纵与避碰&contentId=31'
  await page.goto('about:blank')
  await page.goto(`/#/pages/exercise/question-bank-details/question-bank-details?${query}`)
  await top(page).getByRole('button', { name: '立即下载' }).click()
  await top(page).getByRole('button', { name: '确认下载' }).click()
  await expect(top(page).getByText('题库下载完成')).toBeVisible({ timeout: 20_000 })
  await page.goto('about:blank')
  await page.goto('/#/pages/exercise/topic-selection-library/topic-selection-library')
  await top(page).getByText('船舶操纵与避碰').click()
  await top(page).getByRole('button', { name: '确定选择' }).click()
  await expect(page).toHaveURL(/home\/index/)
}

const record = (page: Page) => page.evaluate(() => window.phone.storage.get('31-offlineExamData'))
const card = (page: Page) => top(page).locator('.slide:not([inert])')

test('a run of ordered practice: answers, the grid, the summary, and the same figures everywhere', async ({ page }) => {
  await selectBank(page)
  for (const host of ['revarad-api', 'services']) await page.route(`**/${host}/**`, (route) => route.abort())
  await top(page).getByText('顺序练习').click()
  await top(page)
    .getByRole('button', { name: /去练习/ })
    .click()

  for (let question = 1; question <= 3; question++) {
    await expect(top(page).locator('.counter')).toContainText(String(question))
    await card(page).locator('.option').first().click()
    await expect(card(page).getByText('参考答案')).toBeVisible()
    await top(page).locator('.counter').click()
    await top(page)
      .getByRole('button', { name: new RegExp(`^第${question + 1}题`) })
      .click()
  }
  const { answers, errorAnswers = {} } = await record(page)
  expect(Object.keys(answers)).toHaveLength(3)
  const wrong = Object.keys(errorAnswers).length

  await page.goBack()
  await expect(top(page).getByRole('heading', { name: '本次练题情况' })).toBeVisible()
  await expect(top(page).getByText('本次做题').locator('..')).toContainText('3')
  await expect(top(page).getByText('本次错题').locator('..')).toContainText(String(wrong))
  await top(page).getByRole('button', { name: '继续练习' }).click()
  await expect(top(page).locator('.counter')).toContainText('1/')
  await page.goBack()
  await page.goBack()
  await expect(top(page).getByText('已做题').locator('..')).toContainText('3')
  await page.goBack()
  await expect(top(page).getByText(/^3\/\d+$/)).toBeVisible()
})

test('the app killed in the middle of a run: every answer given is there', async ({ page }) => {
  await selectBank(page)
  await page.goto('about:blank')
  await page.goto('/#/pages/exercise/exercise-answer?pageType=random&id=31&num=9&name=x')
  await card(page).locator('.option').first().click()
  await expect(card(page).getByText('参考答案')).toBeVisible()
  const given = await record(page)
  const cdp = await page.context().newCDPSession(page)
  cdp.send('Page.crash').catch(() => {}) // never answers
  await page.waitForEvent('crash')

  const again = await page.context().newPage()
  await again.goto('/')
  await again.waitForFunction(() => window.phone)
  expect(await record(again)).toEqual(given)
})
