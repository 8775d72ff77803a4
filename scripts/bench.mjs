// Measures what a user of the built app feels, against what the app promises of its speed. No test: a slow machine
// fails nothing. Fingers are real touches, the profile lies on the disk, and the practice record is a diligent user's.
// The questions are the sample bank's, repeated; everything else runs as for a user.
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { chromium } from '@playwright/test'
import { createServer, preview, runnerImport } from 'vite'
import { watchPage } from './benchPage.mjs'

const BANK = '31'
const HOME = '/pages/home/index'
const SLOWED = 4
const SLOW_4G = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 750e3 / 8 }

const rows = []
const note = (what, measured, most) => {
  rows.push({ what, measured, 'at most': most })
  console.log(`${what}: ${measured}`)
}
const ms = (value) => `${value.toFixed(0)} ms`
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN

/** What the server sent, as it went over the line; silent, it takes every request and answers none. */
const line = { sent: [], silent: false }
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
        line.sent.push({ at, isScript, bytes: socket.bytesWritten - before })
      })
      next()
    })
  },
}

const { module: settings } = await runnerImport('./build/chromium.ts')
const profile = await mkdtemp(`${tmpdir()}/bench-`)
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, deviceScaleFactor: 2 }
const context = await chromium.launchPersistentContext(profile, { ...settings.launchOptions, ...phone })
await context.addInitScript(watchPage, HOME)
const server = await preview({ plugins: [watchLine], preview: { port: 8198, strictPort: false }, logLevel: 'error' })
const base = server.resolvedUrls.local[0]

async function newPage(rate = 1) {
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate })
  return { page, cdp }
}

/** Starts the app on a slow phone. Gives the milliseconds until the home tab can be used, and when that was. */
async function start(network) {
  const { page, cdp } = await newPage(SLOWED)
  if (network) await cdp.send('Network.emulateNetworkConditions', network)
  await page.goto(base, { waitUntil: 'commit' })
  const usable = await page.evaluate(() => window.bench.usable)
  await page.close()
  return usable
}

async function measureStarts() {
  const { page, cdp } = await newPage()
  await page.goto(base)
  await page.waitForFunction(() => window.phone)
  await page.evaluate(() => window.phone.storage.set('user_first_use_app', '1'))
  await page.waitForTimeout(500)
  const first = []
  for (let run = 0; run < 3; run++) {
    await cdp.send('Storage.clearDataForOrigin', { origin: base, storageTypes: 'service_workers,cache_storage' })
    await cdp.send('Network.clearBrowserCache')
    await page.goto('about:blank')
    line.sent = []
    const { took, at } = await start(SLOW_4G)
    first.push(took)
    if (run) continue
    const scripts = line.sent.filter((reply) => reply.isScript && reply.at < at)
    const bytes = scripts.reduce((sum, reply) => sum + reply.bytes, 0)
    note('JavaScript until the home tab can be used', `${(bytes / 1024).toFixed(0)} KB`, '150 KB')
  }
  note('first start, slow phone, Slow 4G', ms(median(first)), '2500 ms')

  await page.goto(base)
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  const later = async () => median([await start(), await start(), await start()].map(({ took }) => took))
  await context.setOffline(true)
  const offline = ms(await later())
  await context.setOffline(false)
  line.silent = true
  note('later start, slow phone, connected without internet', ms(await later()), `offline: ${offline}`)
  line.silent = false
  await page.close()
}

function enlarge(body, count) {
  const [first] = Object.values(body.data.results)
  const many = Array.from({ length: count }, (_, index) => ({ ...first[index % first.length], id: index + 1 }))
  body.data.results = { [BANK]: many }
  return body
}

/** The store alone, against bare inserts of the same rows: this needs its source, so the development server. */
async function measureRows() {
  const sources = await createServer({ server: { port: 8197, strictPort: false }, logLevel: 'error' })
  await sources.listen()
  const [address] = sources.resolvedUrls.local
  const { page } = await newPage()
  await page.goto(address)
  await page.waitForFunction(() => window.phone)
  const reply = await page.request.post(`${address}services/api/function/get_question_bank/`, { data: { ids: [BANK] } })
  const times = await page.evaluate(
    async ({ data }) => {
      const { $store } = await import('/src/store/index.ts')
      const { bankRows } = await import('/src/store/bankRows.ts')
      const { execute } = await import('/src/platform/database.ts')
      const timed = async (work) => {
        const start = performance.now()
        await work()
        return performance.now() - start
      }
      const group = Object.keys(data.results)
      const insert = {
        sql: 'INSERT INTO question_bank VALUES (?, ?, ?)',
        rows: bankRows(group, data).map(({ content, contentsId }, index) => [String(index), content, contentsId]),
      }
      const empty = () => execute('questionBank', { sql: 'DELETE FROM question_bank' })
      const store = () => $store.writeBankRows(group, data)
      const runs = []
      for (let run = 0; run < 7; run++) {
        await empty()
        const bare = await timed(() => execute('questionBank', insert))
        await empty()
        runs.push([bare, await timed(store), await timed(store)])
      }
      return runs
    },
    enlarge(await reply.json(), 5000),
  )
  const [bare, stored, again] = [0, 1, 2].map((column) => median(times.map((run) => run[column])))
  note('storing a bank, new', `${(stored / bare).toFixed(1)} × the bare inserts`, '3 ×')
  note('storing it again', `${(again / bare).toFixed(1)} × the bare inserts`, '3 ×')
  await page.close()
  await sources.close()
}

/** Taps with a finger. Gives the milliseconds until the answer was drawn and saved, or until a text was shown. */
async function tap(page, target, text) {
  const [times] = await Promise.all([page.evaluate((awaited) => window.bench.tap(awaited), text), target.tap()])
  return times
}

async function getBank(page, count, most) {
  // told that there is newer data, the page offers the bank again
  const query = new URLSearchParams({ rank: '三副', subject: '船舶操纵与避碰', contentId: BANK, needData: 'true' })
  const open = async (address) => {
    await page.goto('about:blank')
    await page.goto(`${base}#${address}`)
  }
  await page.route('**/get_question_bank/', async (route) => {
    const reply = await route.fetch()
    await route.fulfill({ json: enlarge(await reply.json(), count) })
  })
  await open(`/pages/exercise/question-bank-details/question-bank-details?${query}`)
  await page.getByRole('button', { name: '立即下载' }).tap()
  await page.getByRole('button', { name: '确认下载' }).tap()
  await page.getByText('题库下载完成').waitFor({ timeout: 60_000 })
  await page.unroute('**/get_question_bank/')

  await open('/pages/exercise/topic-selection-library/topic-selection-library')
  await page.waitForTimeout(1000) // the database opens behind the first page
  await page.getByText('学习进度').tap()
  const selected = await tap(page, page.getByRole('button', { name: '确定选择' }), '选择成功')
  note(`selecting a bank of ${count}`, ms(selected.shown), most)

  await page.evaluate(
    ([bank, questions]) => {
      const ids = Array.from({ length: questions }, (_, index) => index + 1)
      const some = (share, value) => Object.fromEntries(ids.filter((id) => id % share === 0).map((id) => [id, value]))
      window.phone.storage.set(`${bank}-offlineExamData`, {
        answers: some(1, 'A'),
        simplifyanswers: some(2, 'A'),
        randomAnswer: some(2, 'A'),
        errorAnswers: some(4, 'B'),
        errorAnswer: some(5, 'B'),
        errorCounts: some(4, 3),
        questionStarMark: some(3, 4),
        correctQuestionIds: ids.filter((id) => id % 4).map(String),
        correctCount: questions,
        progress: { currIndex: 9, totalNum: questions },
      })
    },
    [BANK, count],
  )
  await open(`/pages/exercise/exercise-answer?pageType=random&id=${BANK}&num=${count}&name=x`)
  await page.locator('.option').first().waitFor()
}

/** The longest frame while a finger moves to the next question. */
async function swipe(page, cdp) {
  const longest = page.evaluate(() => window.bench.longestFrame())
  const touch = (type, x) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 400 }] })
  await touch('touchStart', 330)
  for (let x = 300; x > 60; x -= 30) await touch('touchMove', x)
  await touch('touchEnd')
  return longest
}

async function measureAnswering({ page, cdp }, count, rate, most) {
  // the neighbours are drawn beforehand, but inert
  const option = page.locator('.layer.top .slide:not([inert]) .option').first()
  await cdp.send('Emulation.setCPUThrottlingRate', { rate })
  const taps = []
  const frames = []
  for (let question = 0; question < 7; question++) {
    taps.push(await tap(page, option))
    frames.push(await swipe(page, cdp))
  }
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  const [drawn, saved] = ['drawn', 'saved'].map((what) => ms(median(taps.map((times) => times[what]))))
  const phone = rate > 1 ? ', slow phone' : ''
  note(`tap on an option, ${count} questions and answers${phone}`, `drawn ${drawn}, saved ${saved}`, most)
  if (rate === 1) note('next question, its longest frame', ms(median(frames)), 'one frame (17 ms)')
}

async function measureMemory({ page, cdp }) {
  const used = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    return (await cdp.send('Runtime.getHeapUsage')).usedSize
  }
  const change = async (times) => {
    for (let time = 0; time < times; time++) {
      await page.evaluate((bank) => {
        location.hash = `#/pages/exercise/select-question?parentId=${bank}&name=x`
      }, BANK)
      await page.waitForTimeout(60)
      await page.evaluate(() => history.back())
      await page.waitForTimeout(60)
    }
  }
  await change(10)
  const early = await used()
  await change(90)
  note('memory after 200 page changes', `${((await used()) / early).toFixed(2)} × that after 20`, '1.1 ×')
}

try {
  await measureStarts()
  await measureRows()
  const user = await newPage()
  await getBank(user.page, 5000, '200 ms')
  await measureAnswering(user, 5000, 1, '50 ms')
  await measureAnswering(user, 5000, SLOWED, '100 ms')
  const grid = await tap(user.page, user.page.locator('.layer.top .counter'))
  note('opening the grid of 5000 questions', ms(grid.drawn), '100 ms')
  await measureMemory(user)
  await getBank(user.page, 20_000, '500 ms')
  await measureAnswering(user, 20_000, SLOWED, '100 ms')
} finally {
  console.table(rows)
  await context.close()
  await rm(profile, { recursive: true, force: true })
  await server.close()
}
process.exit()
