import sharp from 'sharp'
import { expect, openApp, type Page, signIn, test, top } from './app'

const photo = async () => ({
  name: 'photo.jpg',
  mimeType: 'image/jpeg',
  buffer: await sharp({ create: { width: 400, height: 250, channels: 3, background: '#0b5cad' } })
    .jpeg()
    .toBuffer(),
})

async function send(page: Page, button: string) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: button }).click()
  await (await chooser).setFiles(await photo())
}

async function choose(page: Page, row: string, ...options: string[]) {
  await top(page).getByRole('group', { name: row, exact: true }).getByRole('button').click()
  for (const name of options) await page.getByRole('button', { name, exact: true }).click()
}

const tap = (page: Page, name: string) => top(page).getByRole('button', { name }).click()

async function proveIdentity(page: Page) {
  await tap(page, '信用认证')
  await send(page, '上传身份证人像面')
  await send(page, '上传身份证国徽面')
  await top(page).getByRole('checkbox').click()
  await tap(page, '提交信息')
  await expect(top(page).getByLabel('身份证号')).toBeDisabled()
}

async function fillBasics(page: Page) {
  await send(page, '上传简历头像')
  // the card did not say it
  await top(page).getByLabel('民族').fill('汉族')
  const texts = {
    手机号: '13511112222',
    微信号: 'whn',
    毕业院校: '大连海事大学',
    '身高(CM)': '175',
    '体重(KG)': '70',
    鞋号: '42',
  }
  for (const [label, text] of Object.entries(texts)) await top(page).getByLabel(label).fill(text)
  await choose(page, '婚姻状况', '未婚')
  await choose(page, '学历', '大专')
  await choose(page, '专业', '航海驾驶')
  await choose(page, '证书', '甲类')
  await tap(page, '下一步')
  await expect(page.getByText('请选择籍贯')).toBeVisible()
  await choose(page, '籍贯', '浙江省', '舟山市', '普陀区')
  await tap(page, '下一步')
}

async function sign(page: Page) {
  await tap(page, '信用承诺书')
  await tap(page, '去签署承诺书')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('签名为空不能保存')).toBeVisible()
  await page.mouse.move(200, 200)
  await page.mouse.down()
  await page.mouse.move(260, 500, { steps: 5 })
  await page.mouse.up()
  await page.getByRole('button', { name: '保存' }).click()
  await tap(page, '确认签署')
  await expect(page.getByText('签署成功')).toBeVisible()
  await tap(page, '返回')
}

test('from half an identity card to a verified profile that other crew members cannot read', async ({ page }) => {
  await signIn(page)
  await page.route('**/get_card_ocr_result/', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, nation: '' } } })
  })
  await openApp(page, '/pages/home/creditEquity/creditEquity')
  await proveIdentity(page)
  await fillBasics(page)
  await send(page, '添加图片')
  await tap(page, '提交信息')
  await expect(top(page).getByText('您好，您已提交成功。')).toBeVisible()
  await tap(page, '返回')
  await sign(page)
  await tap(page, '我的信用档案')
  await expect(top(page).getByText('资历真实')).toBeVisible()

  const profile = page.url().split('#')[1]
  await signIn(page)
  await openApp(page, profile)
  await expect(top(page).getByText('仅船员本人和查看已发布简历的企业可以查看')).toBeVisible()
})

test('a service is booked, paid once and listed once; a company gets its opinion', async ({ page }) => {
  await signIn(page)
  await openApp(page, '/pages/home/creditEquity/creditEquity')
  await tap(page, '就业服务')
  await tap(page, '就业指导')
  await tap(page, '立即预约 199.00元/次')
  await expect(top(page).getByRole('alert')).toHaveText(['职业不能为空', '姓名不能为空', '联系方式不能为空'])
  for (const [label, text] of Object.entries({ 职位: '二副', 姓名: '王海宁', 电话: '19912345678' })) {
    await top(page).getByLabel(label).fill(text)
  }
  await tap(page, '立即预约')
  await expect(top(page).getByText('职场导师')).toBeVisible()
  expect(page.url()).not.toContain('19912345678')
  await tap(page, '¥ 199.00 确认支付')
  await page.getByRole('button', { name: '支付', exact: true }).click()
  await expect(top(page).getByText('就业指导-预约成功')).toHaveCount(1)
  await expect(top(page).getByText('199****5678')).toBeVisible()
  await tap(page, '返回')
  await expect(top(page).getByText('预约记录')).toBeVisible()

  await openApp(page, '/pages/home/creditEquity/my-reflux/my-reflux?current=1')
  await top(page).getByRole('button', { name: '立即评价' }).first().click()
  const name = await top(page).getByRole('heading', { level: 2 }).first().innerText()
  await top(page).getByRole('radio').nth(3).click()
  await top(page).getByRole('switch').click()
  await tap(page, '提交评价')
  await expect(top(page).getByRole('button', { name })).toHaveCount(0)
  await top(page).getByRole('tab', { name: '已评价' }).click()
  await expect(top(page).getByRole('button', { name })).toBeVisible()
  await expect(top(page).getByText('愿意回流')).toBeVisible()
})
