// Measures what a user of the built app feels, against what the app promises of its speed. No test: a slow machine
// fails nothing. Fingers are real touches, the profile lies on the disk, and the practice record is a diligent user's.
// Of what is done several times, the worst stands beside the median. `npm run bench -- starts` measures one part alone;
// the others are `rows`, `usual` and `large`, a bank of 5,000 questions and one of 20,000.
import { createServer } from 'vite'
import * as phone from './benchPhone.mjs'

const [LOADED, OTHER] = [
  { id: '31', subject: '船舶操纵与避碰' },
  { id: '32', subject: '船舶管理' },
]
const SLOWED = 4
const SLOW_4G = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 750e3 / 8 }
const { base, context, line, newPage, open, startAt, tap } = phone

const rows = []
const note = (what, measured, most) => {
  rows.push({ what, measured, 'at most': most })
  console.log(`${what}: ${measured}`)
}
const ms = (value) => `${value.toFixed(0)} ms`
const kb = (replies) => `${(replies.reduce((sum, { bytes }) => sum + bytes, 0) / 1024).toFixed(0)} KB`
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN
const both = (values) => `${ms(median(values))}, worst ${ms(Math.max(...values))}`

/** Gives what each of so many runs gave, one after the other. */
async function times(count, run) {
  const results = []
  while (results.length < count) results.push(await run(results.length))
  return results
}

/** Starts the app on a slow phone. Gives the milliseconds until the home tab can be used, and when that was. */
async function start({ network, stay = 0 } = {}) {
  const { page, cdp } = await newPage(SLOWED)
  if (network) await cdp.send('Network.emulateNetworkConditions', network)
  await page.goto(base, { waitUntil: 'commit' })
  const usable = await page.evaluate(() => window.bench.usable)
  await page.waitForTimeout(stay)
  await page.close()
  return usable
}
const startsTake = async () => median((await times(3, () => start())).map(({ took }) => took))

async function measureStarts({ page, cdp }) {
  const first = await times(3, async (run) => {
    await cdp.send('Storage.clearDataForOrigin', { origin: base, storageTypes: 'service_workers,cache_storage' })
    await cdp.send('Network.clearBrowserCache')
    await page.goto('about:blank')
    line.sent = []
    // the first time long enough for all that follows by itself
    const { took, at } = await start({ network: SLOW_4G, stay: run ? 0 : 8000 })
    if (!run) {
      const scripts = line.sent.filter((reply) => reply.isScript)
      note('JavaScript until the home tab can be used', kb(scripts.filter((reply) => reply.at < at)), '110 KB')
      note('JavaScript that follows it unasked', kb(scripts.filter((reply) => reply.at >= at)), 'little')
    }
    return took
  })
  note('first start, slow phone, Slow 4G', ms(median(first)), '2500 ms')

  await page.goto(base)
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await context.setOffline(true)
  const offline = ms(await startsTake())
  await context.setOffline(false)
  line.silent = true
  note('later start, slow phone, connected without internet', ms(await startsTake()), `offline: ${offline}`)
  line.silent = false
}

/** The store alone, against bare inserts of the same rows: this needs its source, so the development server. */
async function measureRows() {
  const sources = await createServer({ server: { port: 0 }, logLevel: 'error' })
  await sources.listen()
  const [address] = sources.resolvedUrls.local
  const { page } = await newPage()
  await page.goto(address)
  await page.waitForFunction(() => window.phone)
  const url = `${address}services/api/function/get_question_bank/`
  const reply = await page.request.post(url, { data: { ids: [LOADED.id] } })
  const runs = await page.evaluate(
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
    phone.enlarge(await reply.json(), 5000),
  )
  const [bare, stored, again] = [0, 1, 2].map((column) => median(runs.map((run) => run[column])))
  note('storing a bank, new', `${(stored / bare).toFixed(1)} × the bare inserts`, '3 ×')
  note('storing it again', `${(again / bare).toFixed(1)} × the bare inserts`, '3 ×')
  await page.close()
  await sources.close()
}

/** Two banks of this size, and the time from one to the other. The first is the current one in the end. */
async function getBanks(page, count, most) {
  for (const bank of [LOADED, OTHER]) await phone.install(page, bank, count)
  await startAt(page)
  await page.waitForTimeout(1000) // the database opens behind the first page
  await phone.select(page, OTHER)
  const taken = await times(7, (run) => phone.select(page, run % 2 ? OTHER : LOADED))
  note(`selecting a bank of ${count}, another being selected`, both(taken), most)
  await phone.practiseAll(page, LOADED.id, count)
}

const listOf = (screen, pageType, count, more = '') =>
  `/pages/exercise/${screen}?pageType=${pageType}&id=${LOADED.id}&num=${count}&name=x${more}`

async function measureLists({ page, slow }, count) {
  await slow(SLOWED)
  for (const [name, screen, pageType] of [
    ['已做', 'exercise-answers', 'yizuo'],
    ['random practice', 'exercise-answer', 'random'],
  ]) {
    const taken = await times(5, async () => {
      const took = await open(page, listOf(screen, pageType, count), '.option')
      await page.waitForTimeout(500)
      await page.evaluate(() => history.back())
      await page.waitForTimeout(500)
      return took
    })
    note(`opening the list ${name}, ${count} questions, slow phone`, both(taken), '200 ms')
  }
  await slow(1)
}

// the neighbours are drawn beforehand, but inert
const CARD = '.layer.top .slide:not([inert])'

/** Every kind of tap that a question takes, by what is to be tapped. */
async function measureTaps(user, count, rate, most) {
  const { page, slow } = user
  const target = (selector) => page.locator(selector).first()
  const tell = (what, taps) => {
    const [drawn, saved] = ['drawn', 'saved'].map((done) => both(taps.map((taken) => taken[done])))
    note(
      `${what}, ${count} questions and answers${rate > 1 ? ', slow phone' : ''}`,
      `drawn ${drawn}; saved ${saved}`,
      most,
    )
  }
  await startAt(page, listOf('exercise-answer', 'random', count))
  await page.locator(CARD).locator('.option').first().waitFor()
  await page.waitForTimeout(2000)
  await slow(rate)
  const frames = []
  const answers = await times(30, async (run) => {
    const taken = await tap(
      page,
      page
        .locator(CARD)
        .locator('.option')
        .nth(run % 2),
    )
    if (run < 29) frames.push(await phone.swipe(user))
    return taken
  })
  tell('30 answers', answers)
  if (rate === 1) note('next question, its longest frame', both(frames), 'one frame (17 ms)')
  tell('收藏', await times(6, () => tap(page, target('.layer.top [aria-label=收藏]'))))
  const stars = await times(4, async (run) => {
    await target(`${CARD} .difficulty`).tap()
    await page.waitForTimeout(500)
    await target(`.layer.top .van-rate__item:nth-child(${run + 2})`).tap()
    const taken = await tap(page, page.getByRole('button', { name: '保存' }))
    await page.waitForTimeout(500)
    return taken
  })
  tell('stars', stars)

  await slow(1)
  await startAt(page, listOf('exercise-answers', 'myError', count, '&type=total&deleteError=yes'))
  await page.locator(CARD).locator('.option').first().waitFor()
  await page.waitForTimeout(2000)
  await slow(rate)
  tell('a right answer that leaves 错题', await times(6, () => tap(page, target(`${CARD} .option`))))
  await slow(1)
}

async function measureMemory({ page, cdp }) {
  const used = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    return (await cdp.send('Runtime.getHeapUsage')).usedSize
  }
  const { id } = LOADED
  const visited = [
    ...[`select-question?parentId=${id}&name=x`, `my-errors/my-errors?id=${id}&name=x`, 'exercise-note/exercise-note'],
    ...[`exercise-answer?pageType=random&id=${id}&num=9&name=x`, `test-start/test-start?id=${id}`, 'select-exercise'],
    ...[`exercise-answers?pageType=yizuo&id=${id}&num=9&name=x`, `simplify500/simplify500?id=${id}`],
    ...['topic-selection-library/topic-selection-library', 'english-home/english-home'],
  ]
  const change = (rounds) =>
    times(rounds * visited.length, async (run) => {
      await page.evaluate(
        (to) => {
          location.hash = `#/pages/exercise/${to}`
        },
        visited[run % visited.length],
      )
      await page.waitForTimeout(150)
      await page.evaluate(() => history.back())
      await page.waitForTimeout(150)
    })
  await startAt(page)
  await change(1)
  const early = await used()
  await change(9)
  note('memory after 200 page changes', `${((await used()) / early).toFixed(2)} × that after 20`, '1.1 ×')
}

/** A start with a large bank beside one without any, right after each other. */
async function measureStartWith(page, count) {
  await page.goto('about:blank')
  const withBank = await startsTake()
  await startAt(page)
  await page.evaluate(() => {
    const { storage } = window.phone
    for (const key of storage.keys()) if (key !== 'user_first_use_app') storage.remove(key)
  })
  await page.waitForTimeout(1000)
  await page.goto('about:blank')
  note(`later start with a bank of ${count} selected, slow phone`, ms(withBank), `without: ${ms(await startsTake())}`)
}

const parts = {
  starts: measureStarts,
  rows: measureRows,
  async usual(user) {
    await getBanks(user.page, 5000, '100 ms')
    await measureTaps(user, 5000, 1, '50 ms')
    await measureTaps(user, 5000, SLOWED, '100 ms')
    await open(user.page, listOf('exercise-answer', 'random', 5000), '.option')
    const grid = await tap(user.page, user.page.locator('.layer.top .counter'))
    note('opening the grid of 5000 questions', ms(grid.drawn), '100 ms')
    await measureMemory(user)
  },
  async large(user) {
    await getBanks(user.page, 20_000, '300 ms')
    await measureLists(user, 20_000)
    await measureTaps(user, 20_000, SLOWED, '100 ms')
    await measureStartWith(user.page, 20_000)
  },
}

const asked = process.argv.slice(2)
try {
  const user = await newPage()
  await startAt(user.page)
  await user.page.evaluate(() => window.phone.storage.set('user_first_use_app', '1'))
  await user.page.waitForTimeout(500)
  for (const [name, measure] of Object.entries(parts)) if (!asked.length || asked.includes(name)) await measure(user)
} finally {
  console.table(rows)
  await phone.putAway()
}
process.exit()
