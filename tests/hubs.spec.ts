import { expect, getBank, goBack, signIn, test, top } from './app'

test('two sprint papers of a two-part bank: both are filed under the bank itself', async ({ page }) => {
  await signIn(page)
  const bank = await getBank(page, '船舶管理（2024版）')
  await top(page).getByText('通关专练').click()
  const recent = top(page).getByRole('button', { name: '近期新考题' })
  const [count = ''] = (await recent.innerText()).match(/\d+/) ?? []
  await recent.click()
  await expect(top(page).locator('.counter')).toContainText(`1/${count}`)
  await goBack(page)

  await top(page).getByText('真题考试密卷').click()
  for (const paper of ['第一套', '第二套']) {
    await top(page).getByText(paper).click()
    await page.getByRole('button', { name: '模拟考试' }).click()
    await top(page).locator('.slide:not([inert]) .option').first().click()
    await top(page).getByRole('button', { name: '交卷', exact: true }).click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await expect(top(page).getByText('最终得分')).toBeVisible()
    await top(page).getByRole('button', { name: '返回', exact: true }).click()
    await expect(top(page).getByText('综合密卷')).toBeVisible()
  }
  const owners = await page.evaluate(() =>
    window.phone.storage.keys().filter((key) => key.endsWith('-testOfflineExam')),
  )
  expect(owners).toEqual([`${bank}-testOfflineExam`])
})

test('a search finds questions, words and knowledge points; earlier words lead on where there is nothing', async ({
  page,
}) => {
  await signIn(page)
  await top(page).getByRole('button', { name: '搜索' }).click()
  const field = top(page).getByPlaceholder('请输入内容')
  const search = async (word: string) => {
    await field.fill(word)
    await field.press('Enter')
  }
  await search('让路船')
  await expect(top(page).locator('.question-row').first()).toContainText('让路船')
  await top(page).getByRole('tab', { name: '搜考点' }).click()
  await expect(top(page).locator('.point-row').first()).toContainText('相关试题')
  await top(page).getByRole('tab', { name: '搜词汇' }).click()
  await search('anchor')
  await expect(top(page).getByRole('button', { name: '朗读anchor', exact: true })).toBeVisible()

  await top(page).getByRole('tab', { name: '搜题库' }).click()
  await search('<')
  await top(page).getByRole('tab', { name: '搜词汇' }).click()
  await expect(top(page).getByRole('button', { name: '朗读anchor', exact: true })).toBeHidden()
  await top(page).getByRole('tab', { name: '搜题库' }).click()
  await top(page).getByRole('button', { name: '让路船', exact: true }).click()
  await top(page).locator('.question-row').first().click()
  await expect(top(page).getByText('参考答案')).toBeVisible()
})
