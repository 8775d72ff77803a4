import { expect, getBank, goBack, type Page, signIn, offlineTest as test, top } from './app'

const card = (page: Page) => top(page).locator('.slide:not([inert])')

test('a mistake is found again from the hub, gets a note offline that is there online, and is explained for one credit', async ({
  page,
}) => {
  await signIn(page)
  await getBank(page, '船舶操纵与避碰（2024版）')
  await top(page).getByText('顺序练习').click()
  await top(page)
    .getByRole('button', { name: /去练习/ })
    .click()
  await card(page).locator('.option').last().click()
  await expect(card(page).getByText('参考答案')).toBeVisible()
  await expect(card(page).locator('.option.error')).toHaveCount(1)
  await goBack(page)
  await goBack(page)
  await goBack(page)

  await top(page).getByText('错题/收藏').click()
  await top(page).getByRole('button', { name: '1 错题总数' }).click()
  await expect(top(page).locator('.counter')).toContainText('1/1')
  await card(page).locator('.option').first().click()

  await page.context().setOffline(true)
  await card(page).getByRole('button', { name: '添加笔记' }).click()
  await top(page).getByRole('textbox').fill('先看舷灯')
  await top(page).getByRole('button', { name: '保存' }).click()
  await expect(card(page).getByText('先看舷灯')).toBeVisible()
  await page.context().setOffline(false)

  await top(page).getByRole('button', { name: '攻破', exact: true }).click()
  await top(page).getByRole('button', { name: '确认攻破' }).click()
  await expect(page.getByText('20次')).toBeVisible()
  await page.locator('.van-dialog').getByRole('button', { name: '确认攻破' }).dblclick()
  await expect(card(page).getByText('先看舷灯')).toBeVisible()
  await goBack(page)
  await top(page).getByText('攻破记录').click()
  await expect(top(page).getByRole('button', { name: '攻破中(1)' })).toBeVisible()

  await goBack(page)
  await goBack(page)
  await top(page).getByText('我的笔记').click()
  await top(page).getByText('先看舷灯').click()
  await top(page).getByRole('button', { name: '点击生成' }).click()
  await expect(page.getByText('19次')).toBeVisible()
})
