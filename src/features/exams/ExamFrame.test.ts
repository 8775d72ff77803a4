/*
 * Runs whole exams in a browser: each test opens one with `sit`, taps its buttons by name, and
 * looks at the page stack and at the sheet in storage. Before each test the storage is emptied,
 * the pages are set up anew and bank 12 gets its three questions. The tests of `ExamFrame` hand in
 * a store of their own instead, so that answers, time and hand-in go through mocks.
 */
import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { type Component, createApp, defineComponent, h } from 'vue'
import { openPage } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { pressBack, type QueryValues, setUpPages, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, removeStorage, setStorage, storageKeys } from '@/platform/storage'
import { $store } from '@/store'
import ExamFrame from './ExamFrame.vue'
import { exams } from './exams'
import MockExam from './MockExam.vue'
import type { AnswerStore } from './types'

const EXAM = '/pages/exercise/chongci-test/chongci-test'
const RESULT = '/pages/exercise/test-score/test-score'
const option = JSON.stringify({ A: '一', B: '二', C: '三', D: '四' })
/**
 * C is right for all three, so each test knows what a tap is worth.
 */
const questions = [1, 2, 3].map((id) => ({ id, type: 1, title: `第${id}问`, option, rightkey: 'C' }))

/**
 * Takes down the exam that is mounted; does nothing until there is one.
 */
let unmount = () => {}
/** Opens an exam; the one before it is broken off. */
function sit(query: QueryValues = {}, exam: Component = MockExam, props = {}) {
  // The earlier exam is only unmounted, not handed in, so its sheet stays in storage for the next
  // one to find.
  unmount()
  // Bank 12 is also the start of the key that `sheet` reads. What a test passes goes last and
  // wins.
  openPage(EXAM, { content: 12, pageType: 'normal', questionType: 1, num: 3, duration: 900, ...query })
  const page = topPage()
  if (!page) throw new Error('not opened')
  const app = createApp(
    defineComponent(() => {
      providePage(page)
      return () => h(exam, props)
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
 * The slide in view is the one that isn't inert; the options are read from it alone.
 */
const slide = () => document.querySelector('.slide:not([inert])')
const options = () => [...(slide()?.querySelectorAll<HTMLElement>('.option') ?? [])]
const press = (name: string) => {
  const buttons = [...document.querySelectorAll<HTMLElement>('button')]
  // The last match wins, so that a dialog's button goes before one of the same name earlier in the
  // document. An aria-label counts before the text.
  const button = buttons.findLast(({ ariaLabel, textContent }) => (ariaLabel ?? textContent?.trim()) === name)
  if (!button) throw new Error(`no button ${name}`)
  button.click()
}
const seen = (text: string) => expect.element(screen.getByText(text).last(), { timeout: 4000 }).toBeVisible()
const sheet = () => getStorage('12-testOfflineExam')

beforeAll(() => openStorage('exams'))
beforeEach(() => {
  setUpPages({ routes: { '/': {}, [EXAM]: {}, [RESULT]: {} }, tabs: [], entry: '', home: '' }, () => {})
  // Gives the exam a page to go back to.
  openPage('/')
  for (const key of storageKeys()) removeStorage(key)
  $store.SET_CURRENT_SELECTED_BANK({ results: { 12: questions }, extra_data: {} })
})
afterEach(() => unmount())

test('options in a new order: the choice stands where it was tapped, the record has the letter of the bank', async () => {
  setStorage('mnautoRemoves', true)
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.99) // always the last that is left
  sit()
  await vi.waitFor(() => expect(options()).toHaveLength(4))
  const first = slide()
  press('下一题')
  // Until the slide has changed, the options would still be those of the first question.
  await vi.waitFor(() => expect(slide()).not.toBe(first))
  expect(options().map(({ textContent }) => textContent?.trim())).toEqual(['A四', 'B三', 'C二', 'D一'])
  options()[1]?.click()
  await vi.waitFor(() => expect(options()[1]?.ariaPressed).toBe('true'))
  // The second place now holds 三, the bank's C and the right one: a third of 100 points.
  expect(sheet()).toMatchObject({ answeredCount: 1, totalScore: 33.3333 })
  expect(Object.values(sheet().userAnswers)).toEqual(['C'])
  random.mockRestore()
})

test('an exam that was broken off goes on where it was, paused; once handed in, the next one is new', async () => {
  sit()
  await vi.waitFor(() => expect(options()).toHaveLength(4))
  options()[0]?.click()
  // as an exam that was left two minutes ago
  setStorage('12-testOfflineExam', { ...sheet(), consumTime: 120 })
  const before = sheet()
  sit()
  await seen('为您恢复计时')
  // 900 seconds less the 120 used are 780, or 13 minutes.
  expect(document.querySelector('[role="timer"]')?.textContent).toBe('00:13:00')
  expect(sheet()).toEqual(before)
  // While the exam is paused, a tap must not change the sheet.
  options()[0]?.click()
  expect(sheet()).toEqual(before)
  press('继续考试')
  press('交卷')
  await seen('还有2道未做，确认交卷？')
  press('确定')
  await vi.waitFor(() => expect(topPage()?.route).toBe(RESULT), 5000)
  // The one answer given was A, which is wrong. The numbers have become text on their way through
  // the query.
  expect(topPage()?.query).toMatchObject({ num: '3', errorNum: '1', total_score: '100', duration: '900' })
  sit()
  await vi.waitFor(() => expect(sheet().userAnswers).toEqual({}))
})

test('two sprint papers are opened alike: one that was broken off is not taken for the other', async () => {
  const sprint = { pageType: 'chongci', id: 12 }
  // The queries are the same both times; only the stored list of questions differs.
  for (const list of [[3], [1, 2]]) {
    setStorage('chongciQuestions', list)
    sit(sprint)
    await vi.waitFor(() => expect(sheet().allTextIds).toEqual(list))
  }
})

test('at the end of the time there is only the hand-in', async () => {
  sit({ duration: 1 })
  await seen('时间已到,可以交卷了!')
  expect(document.querySelector('[role="timer"]')?.textContent).toBe('00:00:00')
  // The time is over, so this tap must leave no answer.
  options()[0]?.click()
  expect(sheet().userAnswers).toEqual({})
  // Even the way back ends at the result here.
  pressBack()
  await vi.waitFor(() => expect(topPage()?.route).toBe(RESULT), 5000)
})

test('without a paper no earlier exam is handed in again, and the user can leave', async () => {
  setStorage('12-testOfflineExam', { totalScore: 90 })
  sit({ pageType: 'chongci', questionType: '', highId: 3 })
  await seen('暂无符合条件的冲刺题目')
  // `press` throws where there is no such button: that is the proof that nothing can be handed in.
  expect(() => press('交卷')).toThrow()
  // The sheet from before must be neither counted again nor overwritten.
  expect(sheet()).toEqual({ totalScore: 90 })
  pressBack()
  expect(topPage()?.route).toBe('/')
})

test('answers kept elsewhere: questions come when they are needed, and a hand-in that failed can be repeated, or left', async () => {
  const save = vi.fn()
  const handIn = vi
    .fn<AnswerStore['handIn']>()
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue({ id: 7 })
  const store: AnswerStore = {
    // Only the first question is there at the start, the others have to come through `load`. With
    // two seconds left, the time runs out in the middle of the test.
    open: async () => ({
      questions: [questions[0], undefined, undefined],
      slots: questions,
      answers: {},
      duration: 900,
      left: 2,
      load: async () => new Map(questions.map((question, place) => [place, question])),
    }),
    save,
    unsaved: vi.fn<NonNullable<AnswerStore['unsaved']>>().mockResolvedValueOnce(3).mockResolvedValue(0),
    handIn,
  }
  sit({}, ExamFrame, { exam: exams.classTest, store })
  await seen('第1问')
  press('下一题')
  await seen('第2问')
  await vi.waitFor(() => expect(slide()?.textContent).toContain('第2问'))
  options()[1]?.click()
  expect(save).toHaveBeenCalledWith(expect.objectContaining({ id: 2 }), 'B', expect.any(Number))
  await seen('时间已到,可以交卷了!')
  press('确定')
  await seen('3道题的答案没能保存，仍要交卷？')
  // Putting the hand-in off leads back to the dialog of the ended time, and so does staying after
  // 返回.
  press('稍后交卷')
  await seen('时间已到,可以交卷了!')
  press('返回')
  await seen('您还未交卷 退出可能会导致数据异常或丢失，是否确认退出?')
  press('取消')
  // The first hand-in is rejected and the dialog comes back; the second succeeds.
  for (const times of [1, 2]) {
    await seen('时间已到,可以交卷了!')
    press('确定')
    await vi.waitFor(() => expect(handIn).toHaveBeenCalledTimes(times))
  }
  // What `handIn` resolves with becomes the query of the next page, as text.
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ id: '7' }))
})

test('left by its bar, a test keeps the time that it has been under way', async () => {
  const keepTime = vi.fn()
  // One second of 900 is gone, so there is time to keep.
  const open = async () => ({ questions, slots: questions, answers: {}, duration: 900, left: 899 })
  sit({}, ExamFrame, { exam: exams.classTest, store: { open, keepTime } })
  await seen('第1问')
  press('返回')
  await seen('您还未交卷 退出可能会导致数据异常或丢失，是否确认退出?')
  press('确认退出')
  await vi.waitFor(() => expect(topPage()?.route).toBe('/'))
  expect(keepTime).toHaveBeenCalledOnce()
})
