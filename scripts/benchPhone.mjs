/** The phone that the bench holds: a browser with a profile on the disk, the built app's server, and its line. */
import { mkdtemp, rm } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { preview, runnerImport } from 'vite'
import { watchPage } from './benchPage.mjs'

/** What the server sent, as it went over the line; silent, it takes every request and answers none. */
export const line = { sent: [], silent: false }
const watchLine = {
  name: 'watch-line',
  enforce: 'pre',
  configurePreviewServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      if (line.silent) return
      const { socket } = request
      const [at, before] = [Date.now(), socket.bytesWritten]
      response.on('finish', () => {
        const isScript = String(response.getHeader('content-type')).includes('javascript')
        // the copy for times without a network is fetched by no page
        const forPage = request.headers['sec-fetch-dest'] !== 'empty'
        line.sent.push({ at, isScript: isScript && forPage, bytes: socket.bytesWritten - before })
      })
      next()
    })
  },
}

const { module: settings } = await runnerImport('./build/chromium.ts')
// a folder for temporary files may lie in memory
const profile = await mkdtemp(new URL('../node_modules/.bench-', import.meta.url).pathname)
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, deviceScaleFactor: 2 }
export const context = await chromium.launchPersistentContext(profile, { ...settings.launchOptions, ...phone })
await context.addInitScript(watchPage, '/pages/home/index')
const server = await preview({ plugins: [watchLine], preview: { port: 0 }, logLevel: 'error' })
export const base = server.resolvedUrls.local[0]

export async function newPage(rate = 1) {
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  const slow = (by) => cdp.send('Emulation.setCPUThrottlingRate', { rate: by })
  await slow(rate)
  return { page, cdp, slow }
}

export async function putAway() {
  await context.close()
  await rm(profile, { recursive: true, force: true })
  await server.close()
}

/** Starts the app anew, at an address of its own. */
export async function startAt(page, address = '') {
  await page.goto('about:blank')
  await page.goto(`${base}#${address}`)
  await page.waitForFunction(() => window.phone)
}

/** Taps with a finger. Gives the milliseconds until it was drawn and saved, and until `awaited` was seen. */
export async function tap(page, target, awaited) {
  const [times] = await Promise.all([page.evaluate((what) => window.bench.tap(what), awaited), target.tap()])
  return times
}

/** Opens a page in the running app. Gives the milliseconds until `awaited` was seen on it. */
export const open = (page, address, awaited) =>
  page.evaluate(([to, what]) => window.bench.open(to, what), [address, `.layer.top ${awaited}`])

/** The longest frame while a finger moves to the next question. */
export async function swipe({ page, cdp }) {
  const longest = page.evaluate(() => window.bench.longestFrame())
  const touch = (type, x) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 400 }] })
  await touch('touchStart', 330)
  for (let x = 300; x > 60; x -= 30) await touch('touchMove', x)
  await touch('touchEnd')
  return longest
}

/** The sample bank's questions that one tap answers, repeated; the first letter is always the right one. */
export function enlarge(body, count) {
  for (const [bank, questions] of Object.entries(body.data.results)) {
    const plain = questions.filter(({ rightkey }) => typeof rightkey === 'string')
    body.data.results[bank] = Array.from({ length: count }, (_, index) => ({
      ...plain[index % plain.length],
      id: index + 1,
      rightkey: 'A',
      is_delete: 0,
    }))
  }
  return body
}

/** Downloads a bank of this size, in place of one that is there. */
export async function install(page, { id, subject }, count) {
  // told that there is newer data, the page offers the bank again
  const query = new URLSearchParams({ rank: '三副', subject, contentId: id, needData: 'true' })
  await page.route('**/get_question_bank/', async (route) => {
    const reply = await route.fetch()
    await route.fulfill({ json: enlarge(await reply.json(), count) })
  })
  await startAt(page, `/pages/exercise/question-bank-details/question-bank-details?${query}`)
  await page.getByRole('button', { name: '立即下载' }).tap()
  await page.getByRole('button', { name: '确认下载' }).tap()
  await page.getByText('题库下载完成').waitFor({ timeout: 60_000 })
  await page.unroute('**/get_question_bank/')
}

/** Gives the milliseconds until the app says that this bank is the current one. */
export async function select(page, { subject }) {
  const library = '/pages/exercise/topic-selection-library/topic-selection-library'
  await open(page, library, '.bank-card')
  await page.locator('.layer.top .bank-card', { hasText: subject }).tap()
  const button = page.getByRole('button', { name: '确定选择' })
  const { shown } = await tap(page, button, { selector: '.van-toast', text: '选择成功' })
  await page.waitForURL(/home\/index/)
  return shown
}

/** A diligent user's: everything answered once, a part of it wrong, collected, marked with stars. */
export const practiseAll = (page, bank, questions) =>
  page.evaluate(
    ([id, count]) => {
      const ids = Array.from({ length: count }, (_, index) => index + 1)
      const some = (share, value) => Object.fromEntries(ids.filter((id) => id % share === 0).map((id) => [id, value]))
      const { storage } = window.phone
      storage.set(
        `${id}-collectedQuestionIds`,
        ids.filter((id) => id % 5 === 0),
      )
      storage.set(`${id}-offlineExamData`, {
        answers: some(1, 'A'),
        simplifyanswers: some(2, 'A'),
        randomAnswer: some(2, 'A'),
        errorAnswers: some(4, 'B'),
        errorAnswer: some(5, 'B'),
        errorCounts: some(4, 3),
        questionStarMark: some(3, 4),
        correctQuestionIds: ids.filter((id) => id % 4).map(String),
        correctCount: count,
        progress: { currIndex: 9, totalNum: count },
      })
    },
    [bank, questions],
  )
