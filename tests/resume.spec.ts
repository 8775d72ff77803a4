import sharp from 'sharp'
import { enter, expect, newNumber, openApp, type Page, signIn, test, top } from './app'

const photo = async (background: string) => ({
  name: 'photo.jpg',
  mimeType: 'image/jpeg',
  buffer: await sharp({ create: { width: 1600, height: 900, channels: 3, background } })
    .jpeg()
    .toBuffer(),
})

async function choose(page: Page, row: string, option: string) {
  await top(page).getByRole('group', { name: row }).getByRole('button').click()
  await page.getByRole('button', { name: option, exact: true }).click()
}

async function fillBasics(page: Page) {
  await openApp(page, '/pages/mine/resume/improveResume')
  await top(page).getByText('完善基本信息').click()
  const texts = { 中文姓名: '王大海', 民族: '汉族', 手机号: newNumber(), 微信号: 'wdh', 身份证号: '330903199006124517' }
  const others = { 毕业院校: '大连海事大学', '海龄（年）': '0', '身高(CM)': '175', '体重(KG)': '70', 鞋号: '42' }
  for (const [label, text] of Object.entries({ ...texts, ...others })) await top(page).getByLabel(label).fill(text)
  await choose(page, '籍贯', '浙江省')
  for (const name of ['舟山市', '普陀区']) await page.getByRole('button', { name, exact: true }).click()
  await choose(page, '专业', '航海驾驶')
  await choose(page, '证书等级', '甲类')
  await choose(page, '证书职务', '二副')
}

test('a resume from nothing: what was typed survives a refusal and the head picture; each part counts a quarter', async ({
  page,
}) => {
  await signIn(page)
  await fillBasics(page)
  await top(page).getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('请上传头像')).toBeVisible()
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: '编辑头像' }).click()
  await (await chooser).setFiles(await photo('#0b5cad'))
  await top(page).getByRole('button', { name: '确定', exact: true }).click()
  await top(page).getByRole('button', { name: '保存' }).click()

  await expect(top(page).getByText('简历完成度 25%')).toBeVisible()
  await top(page).getByRole('button', { name: '证书信息' }).click()
  await expect(page.getByText('更新证书信息成功')).toBeVisible()
  expect(page.url()).not.toContain('330903')
  await top(page).getByRole('button', { name: '返回', exact: true }).click()
  await expect(top(page).getByText('简历完成度 50%')).toBeVisible()
  await top(page).getByRole('button', { name: '立即发布' }).click()
  await expect(page.getByText('请先完善简历信息')).toBeVisible()
})

test('a deleted photo of the service book is gone from the next form, also before its reply has come', async ({
  page,
}) => {
  const token = await enter(page, newNumber(), '/pages/home/index')
  const save = (path: string, data: object) =>
    page.request.post(`/revarad-api/resume/${path}`, { headers: { Authorization: `Bearer ${token}` }, data })
  await save('addUserResumeInfo', { name: '郑远帆' })
  await save('addQualification', { seamanBook: JSON.stringify([1, 2, 3].map((at) => `/media/service-book-${at}.svg`)) })
  await openApp(page, '/pages/mine/resume/improveResume')

  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route('**/addQualification', (route) => arrival.then(() => route.continue()))
  const tap = (name: string) => top(page).getByRole('button', { name }).first().click()
  const photos = top(page).getByRole('button', { name: '删除图片' })
  await tap('修改服务簿照片')
  await tap('删除图片1')
  await tap('点击上传')
  await tap('返回')
  await tap('修改服务簿照片')
  arrive()
  await expect(photos).toHaveCount(2)
})

test('a resume is published right after the part that completes it, also before that has arrived', async ({ page }) => {
  const token = await enter(page, newNumber(), '/pages/home/index')
  const save = (path: string, data: object) =>
    page.request.post(`/revarad-api/resume/${path}`, { headers: { Authorization: `Bearer ${token}` }, data })
  await save('addUserResumeInfo', { name: '郑远帆', cardNo: '330903199006124517' })
  await save('addUserJobWanted', { job: '大副' })
  await openApp(page, '/pages/mine/resume/improveResume')

  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route('**/addCertremind', (route) => arrival.then(() => route.continue()))
  const tap = (name: string) => top(page).getByRole('button', { name }).first().click()
  await tap('证书信息')
  await expect(page.getByText('获取证书中')).toBeVisible()
  await tap('返回')
  await tap('立即发布')
  arrive()
  await expect(top(page).getByText('简历发布中')).toBeVisible()
})

test('an invitation counts once for whoever sent it', async ({ page, browser }) => {
  // two phones, each with its own sign-in
  test.slow()
  await signIn(page)
  await openApp(page, '/pages/mine/recommend/politeInvitation')
  await expect(top(page).getByRole('tab', { name: '邀请成功(0)' })).toBeVisible()
  const shown = top(page).getByText('我的推广码')
  await expect(shown).toHaveText(/：[A-Z\d]+/)
  const code = (await shown.innerText()).replace('我的推广码：', '')

  const friend = await (await browser.newContext()).newPage()
  await signIn(friend)
  for (const reply of ['恭喜您获得', '您已领取过代金券']) {
    await openApp(friend, '/pages/mine/recommend/invitationCode')
    await top(friend).getByPlaceholder('请输入邀请码').fill(code)
    await top(friend).getByRole('button', { name: '提交' }).click()
    await expect(friend.getByText(reply)).toBeVisible()
  }
  await openApp(page, '/pages/mine/recommend/politeInvitation')
  await expect(top(page).getByRole('tab', { name: '邀请成功(1)' })).toBeVisible()
})
