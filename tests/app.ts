import { expect, type Page, test } from '@playwright/test'

/** What the app offers in every build but the released one. */
interface Phone {
  // biome-ignore lint/suspicious/noExplicitAny: whatever the app stored
  storage: { get(key: string): any; set(key: string, value: unknown): void; keys(): string[] }
  database: { select(sql: string): Promise<Record<string, unknown>[]> }
  files: { list(): Promise<string[]> }
}
declare global {
  interface Window {
    phone: Phone
  }
}

let numbers = Date.now() % 1e8
/** A phone number that nobody else uses. */
export const newNumber = () => `150${String(++numbers % 1e8).padStart(8, '0')}`

/** The page on top: covered pages stay in the document. */
export const top = (page: Page) => page.locator('.layer.top')

/** Past the first-use guide, at an address of the app. */
export async function openApp(page: Page, address = ''): Promise<void> {
  await page.goto('/')
  await page.waitForFunction(() => window.phone)
  await page.evaluate(() => window.phone.storage.set('user_first_use_app', '1'))
  await page.goto('about:blank')
  await page.goto(`/#${address}`)
  await expect(page.locator('#splash')).toHaveCount(0)
}

/** Signs in with an SMS code: an unknown number becomes a new account. */
export async function signIn(page: Page, number = newNumber()): Promise<string> {
  await openApp(page, '/pages/login/login')
  const screen = top(page)
  await screen.getByRole('tab', { name: '注册' }).click()
  await screen.getByPlaceholder('请输入手机号').fill(number)
  await screen.getByPlaceholder('请输入验证码').fill('123456')
  await screen.getByPlaceholder('请设置密码').fill('sailor123')
  await screen.getByPlaceholder('请再次输入密码').fill('sailor123')
  await screen.getByRole('checkbox').click()
  await screen.getByRole('button', { name: '注册并登录' }).click()
  await expect(page).toHaveURL(/home\/index/)
  return number
}

export { expect, type Page, test }
