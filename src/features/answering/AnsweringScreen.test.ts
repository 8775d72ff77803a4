/*
 * Mounts the answering screen in the document, clicks its options and buttons, and checks both
 * what is drawn and what is stored. A test first fills the store, the storage or the mocked back
 * end, since `practise` opens the page and mounts the screen at once. It then waits for the
 * current slide before it touches anything, because lists and redraws arrive later. Bank 12 and
 * its record are shared by all tests and set anew before each.
 */
import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { guardDoubleTaps } from '@/platform/doubleTap'
import { tap } from '@/platform/madeUpFingers'
import { openPage } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { goBack, type QueryValues, setUpPages, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { $store } from '@/store'
import AnsweringScreen from './AnsweringScreen.vue'
import type { Screen } from './runs'
import type { OfflineExamData } from './types'

const ROUTE = '/pages/exercise/'
const option = JSON.stringify({ A: '一', B: '二' })
/**
 * The key is A throughout, so the first option is right and the second wrong in every test below.
 */
const plain = (id: number) => ({ id, type: 1, title: `第${id}问`, option, rightkey: 'A' })
const part = (id: number) => ({
  id,
  title: `小题${id}`,
  rightkey: 'A',
  // some banks have numbers for texts
  option: ['A', 'B'].map((letter, value) => ({ option: letter, value })),
})
/**
 * Its parts come as JSON text, and their ids 1 and 2 are also those of the plain questions.
 * Answers to them therefore have to be kept under question 3, not beside the others.
 */
const composite = {
  id: 3,
  type: 7,
  title: '案例',
  rightkey: [],
  children: JSON.stringify([part(1), part(2)]),
}

/**
 * Does nothing until `practise` replaces it, so the cleanup also works if the first test fails
 * before mounting.
 */
let unmount = () => {}

/** Opens a list; the bank's open questions, as the bank home does, when none is named. */
function practise(screen: Screen = 'exercise-answer', query: QueryValues = { pageType: 'notDone' }) {
  // A query given by a test replaces the default as a whole, so it has to name its own `pageType`.
  openPage(ROUTE + screen, { id: 12, num: 3, ...query })
  const page = topPage()
  if (!page) throw new Error('not opened')
  const app = createApp(
    defineComponent(() => {
      providePage(page)
      return () => h(AnsweringScreen, { screen })
    }),
  )
  const root = document.body.appendChild(document.createElement('div'))
  root.style.cssText = 'position: absolute; inset: 0'
  app.mount(root)
  unmount = () => {
    app.unmount()
    root.remove()
  }
}

/**
 * Slides beside the current one are inert. It is looked up at each call, as the current slide
 * changes during a test.
 */
const slide = () => document.querySelector('.slide:not([inert])')
const seen = (text: string) => vi.waitFor(() => expect(slide()?.textContent).toContain(text))
const options = () => [...(slide()?.querySelectorAll<HTMLElement>('.option') ?? [])]
/**
 * One entry for each option, in drawn order: the class that tells right from wrong, or an empty
 * text where there is none. The options of a composite question count on through its parts.
 */
const marks = () => options().map(({ classList }) => [...classList].find((name) => /correct|error/.test(name)) ?? '')
const record = () => getStorage<OfflineExamData>('12-offlineExamData')

beforeAll(async () => {
  guardDoubleTaps()
  await openStorage('answering')
})
beforeEach(() => {
  setUpPages(
    {
      routes: { '/': {}, [`${ROUTE}exercise-answer`]: {}, [`${ROUTE}exercise-answers`]: {} },
      tabs: [],
      entry: '',
      home: '',
    },
    () => {},
  )
  openPage('/')
  $store.SET_CURRENT_SELECTED_BANK({ results: { 12: [plain(1), plain(2), composite] }, extra_data: {} })
  // Storage outlasts a test. Answers left in the record would take their questions out of the next
  // test's open list.
  setStorage('12-offlineExamData', {})
  setStorage('autoTzFlag', false)
})
afterEach(() => unmount())

test('a tap is judged, recorded and drawn, once; the visit leaves its figures', async () => {
  practise()
  await seen('第1问')
  // The next click follows at once, before Vue can redraw. The first one has to stand, so the
  // record holds B although A was clicked last.
  options()[1]?.click()
  options()[0]?.click()
  expect(record()).toMatchObject({ answers: { 1: 'B' }, errorAnswers: { 1: 'B' } })
  // A is marked although it was not the choice that counted: a wrong answer also shows the right
  // one.
  await vi.waitFor(() => expect(marks()).toEqual(['correct', 'error']))
  expect(document.querySelector('.unseen')?.textContent).toBe('回答错误')
  goBack()
  // Read without waiting, so both figures must be stored by the time `goBack` returns.
  expect(['errorNum', 'currentIndex'].map((key) => getStorage(key))).toEqual([1, 1])
})

test('who hears the app is told of every answer, also in a list without a summary', async () => {
  $store.SET_CURRENT_SELECTED_BANK({ results: { 12: [composite] }, extra_data: {} })
  practise('exercise-answer', { pageType: 'random' })
  // Positions run across the parts: 1 is B of the first part, hence wrong, and 2 is A of the
  // second, hence right.
  for (const [at, outcome] of [
    [1, '回答错误'],
    [2, '回答正确'],
  ] as const) {
    // Without this wait the optional call below could find no option and click nothing.
    await vi.waitFor(() => expect(options().length).toBeGreaterThan(at))
    options()[at]?.click()
    await vi.waitFor(() => expect(document.querySelector('.unseen')?.textContent).toBe(outcome))
  }
})

test('where a right answer leads to the next question, a double tap does not answer that one too', async () => {
  setStorage('autoTzFlag', true)
  practise()
  await seen('第1问')
  const place = () => options()[0]?.getBoundingClientRect().x
  const here = place()
  await tap(options()[0])
  await seen('第2问')
  // The next slide has come to rest once its first option stands where the first question's stood,
  // so the second tap hits the same spot.
  await vi.waitFor(() => expect(place()).toBe(here))
  // If this tap counted, the record would also hold an answer for question 2.
  await tap(options()[0], { after: 0.3 })
  expect(record().answers).toEqual({ 1: 'A' })
})

test('the parts of a composite question are answered one by one', async () => {
  // With 1 and 2 answered, the composite question is the only open one and comes up first.
  setStorage('12-offlineExamData', { answers: { 1: 'A', 2: 'A' } })
  practise()
  await seen('案例')
  options()[1]?.click()
  await vi.waitFor(() => expect(marks()).toEqual(['correct', 'error', '', '']))
  options()[2]?.click()
  await vi.waitFor(() => expect(marks()).toEqual(['correct', 'error', 'correct', '']))
  expect(record()).toMatchObject({ answers: { 3: { 1: 'B', 2: 'A' } }, errorAnswers: { 3: { 1: 'B' } } })
})

test("taken off a mock exam's wrong questions, a question stays a wrong one of the practice", async () => {
  setStorage('12-offlineExamData', { errorAnswers: { 1: 'B' }, myErrorAnswers: { 1: 'B' } })
  // The variant `test_total` goes by these ids, not by the wrong answers in the record, so the
  // list holds questions 1 and 2.
  setStorage('12-simulationErrorIds', ['1', '2'])
  practise('exercise-answers', { pageType: 'myError', type: 'test_total' })
  await seen('第1问')
  document.querySelector<HTMLElement>('[aria-label="删除"]')?.click()
  await seen('第2问')
  expect(getStorage('12-simulationErrorIds')).toEqual(['2'])
  expect(record()).toMatchObject({ errorAnswers: { 1: 'B' }, myErrorAnswers: {} })
})

test('a list of the back end: a question leaves it only when the back end agrees, and another page fills in', async () => {
  // Two more than a page of 30, so questions 31 and 32 come only with the request at offset 30.
  const many = Array.from({ length: 32 }, (_, place) => plain(place + 1))
  let refuses = true
  const asked = vi.spyOn(window, 'fetch').mockImplementation(async (address, init) => {
    const url = String(address)
    if (url.includes('my_error_questions')) return Response.json({ code: 0, data: many.map(({ id }) => id) })
    // Other addresses give NaN, which fails the comparison below, while offset 0 passes it as the
    // first page.
    const offset = Number(/getMyWrongTopic\/12\/(\d+)/.exec(url)?.[1] ?? Number.NaN)
    if (offset >= 0) return Response.json({ code: 200, data: many.slice(offset, offset + 30) })
    if (init?.method === 'DELETE') return Response.json(refuses ? { code: 500, msg: '稍后再试' } : { code: 200 })
    return Response.json({ code: 0 })
  })
  practise('exercise-answer', { pageType: 'myError' })
  const remove = document.querySelector<HTMLElement>('[aria-label="删除"]')
  await seen('第1问')
  remove?.click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('稍后再试'))
  await seen('第1问')
  // The mock reads this at each request, so the same deletion is accepted from here on.
  refuses = false
  // a second try within the pause after a deletion does nothing
  await vi.waitFor(() => {
    remove?.click()
    expect(slide()?.textContent).toContain('第2问')
  })
  document.querySelector<HTMLElement>('.counter')?.click()
  // Without question 1 there are 31 left, and the 31st is question 32. It lies beyond the first
  // page, so the jump has to load another.
  const cell = await vi.waitUntil(() => document.querySelector<HTMLElement>('[aria-label^="第31题"]'))
  cell.click()
  await seen('第32问')
  asked.mockRestore()
})
