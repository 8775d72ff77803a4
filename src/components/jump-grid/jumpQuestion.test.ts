import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import JumpQuestion from './jumpQuestion.vue'
import type { variants } from './slots'

let unmount = () => {}
afterEach(() => unmount())

/** A grid of 5,000 questions at the 2,500th; the first is wrong, the second right, the third open, and so on. */
function open(variant: keyof typeof variants, indexnum = 2500) {
  const jumpQues = vi.fn()
  const questionsList = Array.from({ length: 5000 }, (_, index) => ({
    id: index + 1,
    status: [0, 1, 3][index % 3] ?? 3,
  }))
  const app = createApp(() => h(JumpQuestion, { variant, questionsList, indexnum, onJumpQues: jumpQues }))
  app.mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  return jumpQues
}
const cell = (name: string) => document.querySelector<HTMLElement>(`button[aria-label^="${name}"]`)

test('thousands of cells: it opens at the current question, and each cell leads to its own', async () => {
  const jumpQues = open('plain')
  const scroller = document.querySelector('.scroller') as HTMLElement
  const seen = scroller.getBoundingClientRect()
  const current = document.querySelector('[aria-current]')?.getBoundingClientRect()
  expect(current?.top).toBeGreaterThan(seen.top)
  expect(current?.bottom).toBeLessThan(seen.bottom)
  expect(document.querySelectorAll('.cells button').length).toBeLessThan(300)

  scroller.scrollTop = scroller.scrollHeight
  await vi.waitFor(() => expect(cell('第5000题')).toBeTruthy())
  expect(cell('第5000题')?.getBoundingClientRect().bottom).toBeLessThanOrEqual(seen.bottom)
  cell('第5000题')?.click()
  expect(jumpQues).toHaveBeenCalledWith({ id: 5000, status: 1 }, 4999)
})

test('an exam does not tell what was wrong', () => {
  const told = (['plain', 'practice', 'exam'] as const).map((variant) => {
    open(variant, 1)
    const colours = [1, 2, 3].map((number) => {
      const mark = cell(`第${number}题`)?.querySelector('.number')
      return mark && getComputedStyle(mark).color
    })
    const names = [1, 2, 3].map((number) => cell(`第${number}题`)?.ariaLabel?.split('，')[1])
    unmount()
    return [...names, colours[0] === colours[2] ? 'wrong looks open' : 'wrong is marked']
  })
  expect(told).toEqual([
    ['答错', '答对', '未答', 'wrong is marked'],
    ['答错', '答对', '未练', 'wrong is marked'],
    ['未答', '已答', '未答', 'wrong looks open'],
  ])
})
