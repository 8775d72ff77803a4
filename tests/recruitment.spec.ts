import { enter, expect, newNumber, type Page, test, top } from './app'

/** Companies of the sample back end, one for each journey. */
const companies = ['13900001000', '13900001013'] as const
const hub = '/pages/jobs/release/release'

const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })

async function choose(page: Page, field: string, option: string): Promise<void> {
  await top(page).getByRole('group', { name: field }).getByRole('button').click()
  await page.getByRole('dialog').getByText(option, { exact: true }).click()
}

test('a company keeps a ship, and publishes, refreshes, closes and changes a post for it', async ({ page }) => {
  await enter(page, companies[0], hub)
  await button(page, '发布职位').click()
  await top(page).getByRole('textbox').last().fill('需有油轮资历')
  await button(page, /请选择船队/).click()
  await button(page, '新增').click()
  await top(page).getByPlaceholder('请输入船名').fill('瀚程号')
  await choose(page, '船型', '油轮')
  await choose(page, '航区', '国内航线')
  await top(page).getByPlaceholder('请输入吨位').fill('12000')
  await top(page).getByPlaceholder('请输入马力').fill('4000')
  await button(page, '保 存').click()
  await expect(page.getByText('请选择建造时间')).toBeVisible()
  await top(page).getByRole('group', { name: '建造时间' }).getByRole('button').click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await button(page, '保 存').click()

  // what was filled in before the ship was chosen is still there
  await button(page, '瀚程号').click()
  await expect(top(page).getByRole('textbox').last()).toHaveValue('需有油轮资历')
  await choose(page, '岗位', '二副')
  await choose(page, '证书', '甲类')
  await top(page).getByRole('group', { name: '薪资' }).getByRole('button').click()
  await page.getByRole('tab', { name: '人民币' }).click()
  await page.getByLabel('最低薪资').last().fill('17000')
  await page.getByLabel('最高薪资').last().fill('19000')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  let posts = 0
  page.on('request', (request) => {
    if (request.url().endsWith('addCompanyJob')) posts += 1
  })
  await button(page, '立即发布').dblclick()
  await expect(page).toHaveURL(RegExp(hub))
  expect(posts).toBe(1)
  const post = top(page).getByRole('article').filter({ hasText: '￥17000-19000' })
  await post.getByRole('button', { name: '刷新' }).click()
  await expect(page.getByText('刷新成功')).toBeVisible()
  await post.getByRole('button', { name: '刷新' }).click()
  await expect(page.getByText('请您2时59分后重试')).toBeVisible()

  // a change of the post doesn't open it again, though it was begun before the closing had arrived
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route('**/updJobStatus', (route) => arrival.then(() => route.continue()))
  await post.getByRole('button', { name: '二副' }).click()
  await button(page, '关闭职位').click()
  await button(page, '返回').click()
  await post.getByRole('button', { name: '二副' }).click()
  await button(page, '编辑').click()
  await expect(page).toHaveURL(/job-apply-edit/)
  arrive()
  await choose(page, '证书', '丙一')
  await button(page, '立即发布').click()
  await expect(page).toHaveURL(RegExp(hub))
  await top(page).getByRole('tab', { name: '关闭中' }).click()
  await expect(post).toContainText('丙一')

  // who seeks the same twice for a ship has two posts, though each first tap gets lost
  for (const made of [1, 2]) {
    await top(page).getByRole('tab', { name: '我的船舶' }).click()
    await top(page).locator('.ship').filter({ hasText: '瀚程号' }).getByRole('button', { name: '立即招聘' }).click()
    await choose(page, '岗位', '三管轮')
    await choose(page, '证书', '甲类')
    await page.route('**/addCompanyJob', (route) => route.abort(), { times: 1 })
    await button(page, '立即发布').click()
    await expect(page.getByText('网络异常')).toBeVisible()
    await button(page, '立即发布').click()
    await expect(page).toHaveURL(RegExp(hub))
    const same = top(page)
      .getByRole('article')
      .filter({ hasText: /三管轮.*12000吨/ })
    await expect(same).toHaveCount(made)
  }
})

test('a crew member finds a company and its post, applies once, and the company reads the resume', async ({
  page,
  browser,
}) => {
  const token = await enter(page, newNumber(), '/pages/jobs/company-search/company-search')
  await top(page).getByPlaceholder('请输入要搜索的企业名称').fill('北辰')
  await page.keyboard.press('Enter')
  await top(page).getByRole('article').getByRole('button').click()
  await top(page).getByRole('tab', { name: '在招职位' }).click()
  await top(page).getByRole('article').first().getByRole('button').click()
  await button(page, '立即申请').click()
  await expect(page.getByText('请先完善简历，再申请职位')).toBeVisible()
  // which leads on to the resume
  await expect(top(page).getByRole('heading', { name: '发布简历' })).toBeVisible()
  await button(page, '返回').click()
  await page.request.post('/revarad-api/resume/addUserResumeInfo', {
    headers: { Authorization: `Bearer ${token}` },
    data: { name: '郑远帆', phone: '13600000000', cardNo: '330903199506124518', level: '甲类' },
  })
  await button(page, '立即申请').dblclick()
  await expect(button(page, '已申请')).toBeDisabled()

  const office = await (await browser.newContext()).newPage()
  await enter(office, companies[1], hub)
  await top(office).getByRole('article').filter({ hasText: '申请人数：1人' }).getByRole('button').first().click()
  await button(office, '详情').click()
  await expect(office).toHaveURL(/resume-detail-dialog/)
  await expect(top(office).getByText('郑远帆')).toBeVisible()
  await office.context().close()
})
