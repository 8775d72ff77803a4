import { expect, getBank, goBack, openApp, signIn, test, top } from './app'

test('from the exam outline to a point and its questions; what is marked there is in the lists of the bank', async ({
  page,
}) => {
  await signIn(page)
  const bank = await getBank(page, '船舶操纵与避碰（2024版）')
  const outline = /knowledge_(book|chapter)/
  await page.route(outline, (route) => route.abort())
  await openApp(page, '/pages/home/knowledge/detail')
  const screen = top(page)
  await expect(screen.getByText('加载失败，请重试')).toBeVisible()
  await page.unroute(outline)
  await screen.getByRole('button', { name: '重试' }).click()
  await screen.getByRole('button', { name: /^知识点总数\s*\d/ }).click()
  await expect(screen.getByText('停车冲程与倒车冲程')).toBeVisible()

  await screen.getByRole('button', { name: '全部考点' }).click()
  await screen.getByRole('button', { name: '第18题' }).click()
  await expect(screen.locator('.counter')).toHaveText(/^18\//)
  await expect(screen.getByText('在台风的哪一边')).toBeVisible()
  await screen.getByRole('button', { name: '收藏', exact: true }).click()
  await expect(page.getByText('收藏成功')).toBeVisible()

  await screen.getByRole('button', { name: /^相关试题/ }).click()
  await screen.locator('.question-row').first().click()
  await expect(screen.getByText('参考答案：')).toBeVisible()
  await screen.getByRole('button', { name: /^难度标记/ }).click()
  await screen.getByRole('radio').nth(3).click()
  await screen.getByRole('button', { name: '保存' }).click()
  await expect(screen.getByRole('button', { name: '收藏', exact: true })).toHaveAttribute('aria-pressed', 'true')
  const title = await screen.locator('.title').innerText()

  await goBack(page)
  await goBack(page) // closes the list of questions
  await goBack(page)
  await expect(screen.getByRole('button', { name: /^总收藏数/ })).toHaveText('总收藏数1')
  for (const list of ['myCollect', 'sixing']) {
    await openApp(page, `/pages/exercise/exercise-answers?id=${bank}&num=1&type=total&pageType=${list}`)
    await expect(screen.locator('.slide:not([inert]) .title')).toHaveText(title)
  }
})
