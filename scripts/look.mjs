// Saves what a page looks like on a usual and on a narrow phone, and prints the names of the pictures:
//   npm run look -- "/pages/exercise/select-question?parentId=31" --as 13800000000 --large
// --as signs in with that number, known or new; --large takes the largest text size.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { createServer, runnerImport } from 'vite'

const folder = 'test-results/look'
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { as: { type: 'string' }, large: { type: 'boolean' } },
})
if (!positionals.length) {
  console.error('Which page? npm run look -- /pages/home/index [--as 13800000000] [--large]')
  process.exit(1)
}

const server = await createServer({ server: { port: 8196, strictPort: false, watch: null }, logLevel: 'error' })
await server.listen()
const app = server.resolvedUrls.local[0]
const { module: settings } = await runnerImport('./build/chromium.ts')
const browser = await chromium.launch(settings.launchOptions)
const context = await browser.newContext({ isMobile: true, hasTouch: true, deviceScaleFactor: 2, locale: 'zh-CN' })
const page = await context.newPage()
page.on('pageerror', (error) => console.error('in the page:', error.message))

/** Opens the app anew: changing the address alone would only add a page to its stack. */
async function open(address) {
  await page.goto('about:blank')
  await page.goto(`${app}#${address}`)
  await page.waitForFunction(() => window.phone && !document.getElementById('splash'))
}

async function signIn(username) {
  const reply = await page.request.post(`${app}revarad-api/loginSms`, { data: { username, code: '123456' } })
  const { token, msg } = await reply.json()
  if (!token) throw new Error(msg)
  const headers = { Authorization: `Bearer ${token}` }
  const company = await (await page.request.get(`${app}revarad-api/personal/getIsCompany`, { headers })).json()
  await page.evaluate(
    ([userToken, isCompany]) => {
      window.phone.storage.set('token', userToken)
      window.phone.storage.set('userIsCompany', isCompany)
    },
    [token, company.data === 1],
  )
  await open('/pages/home/index')
  await page.waitForFunction(() => window.phone.storage.get('user_id') !== '')
}

await page.setViewportSize({ width: 390, height: 844 })
await open('/')
await page.evaluate((large) => {
  window.phone.storage.set('user_first_use_app', '1')
  if (large) window.phone.storage.set('root_font_size', '18px')
}, values.large)
if (values.as) await signIn(values.as)

mkdirSync(folder, { recursive: true })
for (const address of positionals) {
  for (const [width, height] of [
    [390, 844],
    [320, 568],
  ]) {
    await page.setViewportSize({ width, height })
    await open(address)
    await page.waitForLoadState('networkidle')
    // lists and popups move in
    await page.waitForTimeout(500)
    const name = address.replace(/^\/pages\/|\?.*/g, '').replaceAll('/', '-')
    const path = `${folder}/${name}-${width}${values.large ? '-large' : ''}.png`
    await page.screenshot({ path })
    console.log(path)
  }
}
await browser.close()
await server.close()
process.exit()
