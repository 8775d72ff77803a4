import { expect, goBack, signIn, startApp, test, top } from './app'

test('ten words make a day of study: the last one is said aloud, and all counts agree', async ({ page }) => {
  await signIn(page)
  const screen = top(page)
  await screen.getByRole('tab', { name: '英语听力与会话' }).click()
  // without a rank every way leads to the choice of one
  await screen.getByText('面试英语').click()
  await screen.getByRole('button', { name: '值班水手' }).click()
  const open = screen.getByRole('button', { name: /剩余未学习/ })
  await expect(open).toContainText('151')

  const token = await page.evaluate(() => window.phone.storage.get('token'))
  for (let word_id = 1; word_id < 10; word_id++) {
    const data = { word_id, action: 'is_learn', status: 1, answer: '' }
    const headers = { Authorization: `Bearer ${token}` }
    await page.request.post('/services/api/modify_user_english_word/', { data, headers })
  }
  await screen.getByText('专业词汇').click()
  await expect(screen.getByRole('button', { name: /已打卡/ })).toHaveCount(0)
  await screen.getByRole('button', { name: '开始学习' }).click()
  await expect(screen.locator('.counter')).toContainText('1/142')
  await screen.getByRole('button', { name: '录音', exact: true }).click()
  await page.waitForTimeout(2500)
  await screen.getByRole('button', { name: '停止录音' }).click()
  await expect(screen.getByRole('button', { name: '评分详情' })).toBeVisible()
  await expect(screen.getByText('已练习')).toHaveText('已练习 1 未练习 141')

  await goBack(page)
  await expect(screen.getByRole('button', { name: /已打卡/ })).toHaveCount(1)
  await expect(screen.getByRole('button', { name: '10 已学习' })).toBeVisible()
  // the score is still there at the review
  await screen.getByRole('button', { name: '开始复习' }).click()
  await expect(screen.locator('.counter')).toContainText('1/10')
  await startApp(page, '/pages/home/index')
  await screen.getByRole('tab', { name: '英语听力与会话' }).click()
  await expect(open).toContainText('141')
})
