import { expect, openApp, type Page, signIn, startApp, test, top } from './app'

const shop = '/pages/home/shop/shop-homepage'
const pay = (page: Page) => top(page).getByRole('button', { name: '确认支付' })

test('several books: put into the cart, paid at the second try, then again by coins, right to the fen', async ({
  page,
}) => {
  await openApp(page, shop)
  const add = top(page).getByRole('button', { name: '加入购物车' })
  await add.first().click()
  await expect(page).toHaveURL(/oneclickLogin/)

  await signIn(page)
  await startApp(page, shop)
  const search = top(page).getByPlaceholder('搜索商品名称')
  for (const name of ['船舶结构与货运', '垃圾记录簿']) {
    await search.fill(name)
    await expect(top(page).getByRole('article')).toHaveText([RegExp(name)])
    await add.click()
    await expect(page.getByText('添加成功')).toBeVisible()
  }
  await top(page).getByRole('button', { name: '购物车2', exact: true }).click()

  // the back end hears of it, its answer gets lost
  await page.route('**/updateNum', async (route) => {
    await route.fetch()
    await route.abort()
  })
  const lost = page.waitForEvent('requestfailed')
  await top(page).getByRole('button', { name: '增加' }).first().click()
  await lost
  await expect(top(page).getByRole('button', { name: '减少' }).first().locator('+ span')).toHaveText('2')
  await page.unroute('**/updateNum')
  await top(page).getByRole('button', { name: '增加' }).first().click()
  await top(page).getByText('全选').click()
  await expect(top(page).getByText('￥228.2')).toBeVisible()
  await top(page).getByRole('button', { name: '立即购买' }).click()

  await pay(page).click()
  await expect(page.getByText('请设置收货地址')).toBeVisible()
  await top(page).getByRole('button', { name: '设置收货地址' }).click()
  await page.getByPlaceholder('请输入收货人').fill('王海')
  await page.getByPlaceholder('请输入联系电话').fill('13812345678')
  await page.getByPlaceholder('请填写详细地址').fill('中山路18号')
  await page.getByText('请选择省、市、区').click()
  for (const name of ['山东省', '青岛市', '市南区']) await page.getByRole('button', { name }).click()
  await page.getByRole('button', { name: '保存' }).click()

  let orders = 0
  page.on('request', (request) => {
    if (request.url().endsWith('createOrder')) orders += 1
  })
  await pay(page).dblclick()
  await expect(page.getByRole('dialog').getByText('¥238.20')).toBeVisible()
  await page.getByRole('button', { name: '取消', exact: true }).click()
  await expect(page.getByText('用户取消支付')).toBeVisible()
  expect(orders).toBe(1)
  await pay(page).click()
  // what has been bought leaves the cart all the same
  await page.route('**/cart/list**', (route) => route.abort(), { times: 1 })
  await page.getByRole('button', { name: '支付', exact: true }).click()
  await expect(page).toHaveURL(/myOrder/)
  await startApp(page, '/pages/home/shop/shop-cart')
  await expect(top(page).getByText('暂无数据')).toBeVisible()

  // coins go by the prices of the shop, which have risen since
  await page.evaluate(() => {
    const items: object[] = window.phone.storage.get('updateCart')
    window.phone.storage.set(
      'updateCart',
      items.map((item) => ({ ...item, price: 1 })),
    )
  })
  await startApp(page, '/pages/home/shop/shop-order/shop-order')
  await expect(top(page).getByText('王海 13812345678')).toBeVisible()
  await top(page).getByText('航运币支付').click()
  await pay(page).click()
  await expect(page.getByText('商品价格有变动，请核对后再支付')).toBeVisible()
  await pay(page).click()
  await expect(page.getByText('确定使用航运币支付238.2元？')).toBeVisible()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(page.getByText('支付成功')).toBeVisible()
  await startApp(page, '/pages/mine/enterpriseOrder/myOrder')
  await expect(top(page).getByText('238.2')).toHaveCount(2)
})
