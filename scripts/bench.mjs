// Measures in a real browser what the app promises of its speed, with a bank of 5,000 questions. No test: a slow
// machine fails nothing. The questions are the sample bank's, repeated; everything else runs as for a user.
import { chromium } from '@playwright/test'
import { createServer, preview, runnerImport } from 'vite'

const QUESTIONS = 5000
const BANK = '31'
const rows = []
const note = (what, value, most) => rows.push({ what, measured: value, 'at most': most })
const ms = (value) => `${value.toFixed(1)} ms`
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN

const { module: settings } = await runnerImport('./build/chromium.ts')
const browser = await chromium.launch(settings.launchOptions)
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, deviceScaleFactor: 2 }

function enlarge(body) {
  const [first] = Object.values(body.data.results)
  const many = Array.from({ length: QUESTIONS }, (_, index) => ({ ...first[index % first.length], id: index + 1 }))
  body.data.results = { [BANK]: many }
  return body
}

async function measureRows() {
  const server = await createServer({ server: { port: 8197, strictPort: false }, logLevel: 'error' })
  await server.listen()
  const page = await browser.newPage()
  await page.goto(server.resolvedUrls.local[0])
  await page.waitForFunction(() => window.phone)
  const reply = await page.request.post(`${server.resolvedUrls.local[0]}services/api/function/get_question_bank/`, {
    data: { ids: [BANK] },
  })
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
      const runs = []
      for (let run = 0; run < 7; run++) {
        await execute('questionBank', { sql: 'DELETE FROM question_bank' })
        const bare = await timed(() => execute('questionBank', insert))
        await execute('questionBank', { sql: 'DELETE FROM question_bank' })
        runs.push([bare, await timed(() => $store.writeBankRows(group, data))])
      }
      return runs
    },
    enlarge(await reply.json()),
  )
  const [bare, stored] = [0, 1].map((column) => median(times.map((run) => run[column])))
  note('storing the bank', `${ms(stored)} = ${(stored / bare).toFixed(1)} × the bare inserts`, '3 ×')
  await page.close()
  await server.close()
}

async function startApp(base) {
  const page = await browser.newPage(phone)
  const cdp = await page.context().newCDPSession(page)
  await cdp.send('Network.enable')
  let script = 0
  const isScript = new Set()
  cdp.on('Network.responseReceived', ({ requestId, response }) => {
    if (response.mimeType.includes('javascript')) isScript.add(requestId)
  })
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (isScript.has(requestId)) script += encodedDataLength
  })
  await page.goto(base)
  await page.waitForTimeout(2000)
  note('JavaScript at the first start, compressed', `${(script / 1024).toFixed(0)} KB`, '150 KB')
  return { page, cdp }
}

async function getBank(page, base) {
  await page.route('**/get_question_bank/', async (route) => {
    const reply = await route.fetch()
    await route.fulfill({ json: enlarge(await reply.json()) })
  })
  const query = new URLSearchParams({ rank: '三副', subject: '船舶操纵与避碰', contentId: BANK })
  const open = async (address) => {
    await page.goto('about:blank')
    await page.goto(`${base}#${address}`)
  }
  await open(`/pages/exercise/question-bank-details/question-bank-details?${query}`)
  await page.getByRole('button', { name: '立即下载' }).click()
  await page.getByRole('button', { name: '确认下载' }).click()
  await page.getByText('题库下载完成').waitFor({ timeout: 60_000 })

  await open('/pages/exercise/topic-selection-library/topic-selection-library')
  await page.getByText('学习进度').click()
  const start = Date.now()
  await page.getByRole('button', { name: '确定选择' }).click()
  await page.getByText('选择成功').waitFor()
  note('selecting it', ms(Date.now() - start), '500 ms')

  await page.evaluate(
    ([bank, count]) => {
      const answers = Object.fromEntries(Array.from({ length: count }, (_, index) => [index + 1, 'A']))
      window.phone.storage.set(`${bank}-offlineExamData`, { answers, simplifyanswers: answers, errorCounts: {} })
    },
    [BANK, QUESTIONS],
  )
  await open(`/pages/exercise/exercise-answer?pageType=random&id=${BANK}&num=${QUESTIONS}&name=x`)
  await page.locator('.option').first().waitFor()
}

/** From the tap to the next frame that shows what it did. */
const tapAndDraw = (page, selector) =>
  page.evaluate(async (what) => {
    const start = performance.now()
    document.querySelector(what).click()
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)))
    return performance.now() - start
  }, selector)

/** The longest frame while a finger moves to the next question. */
async function swipe(page, cdp) {
  await page.evaluate(() => {
    window.frames_ = []
    let last = performance.now()
    const frame = (now) => {
      window.frames_.push(now - last)
      last = now
      if (window.frames_.length < 45) requestAnimationFrame(frame)
    }
    requestAnimationFrame(frame)
  })
  const touch = (type, x) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 400 }] })
  await touch('touchStart', 330)
  for (let x = 300; x > 60; x -= 30) await touch('touchMove', x)
  await touch('touchEnd')
  await page.waitForTimeout(900)
  return page.evaluate(() => Math.max(...window.frames_.slice(1)))
}

async function measureAnswering(page, cdp) {
  // the neighbours are drawn beforehand, but inert
  const option = '.layer.top .slide:not([inert]) .option'
  for (const [rate, most] of [
    [1, '50 ms'],
    [4, '100 ms'],
  ]) {
    await cdp.send('Emulation.setCPUThrottlingRate', { rate })
    const taps = []
    const frames = []
    for (let question = 0; question < 9; question++) {
      taps.push(await tapAndDraw(page, option))
      frames.push(await swipe(page, cdp))
    }
    const slowed = rate > 1 ? `, processor slowed ${rate} times` : ''
    note(`tap on an option to the answer drawn and saved${slowed}`, ms(median(taps)), most)
    if (rate === 1) note('next question, its longest frame', ms(median(frames)), 'one frame (17 ms)')
  }
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  note('opening the grid of all questions', ms(await tapAndDraw(page, '.layer.top .counter')), '100 ms')
}

async function measureMemory(page, cdp) {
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

await measureRows()
const server = await preview({ preview: { port: 8198, strictPort: false }, logLevel: 'error' })
const base = server.resolvedUrls.local[0]
const { page, cdp } = await startApp(base)
await getBank(page, base)
await measureAnswering(page, cdp)
await measureMemory(page, cdp)
console.table(rows)
await browser.close()
await server.close()
process.exit()
