import 'vant/lib/index.css'
import '@/tokens.css'
import '@/app.css'
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, ref } from 'vue'
import PickerField from './PickerField.vue'
import type { Question } from './questions'

// sheets come and go, on a busy machine slowly
vi.setConfig({ testTimeout: 30_000 })
const inTime = <T>(look: () => T) => vi.waitFor(look, 10_000)

let unmount = () => {}
afterEach(() => unmount())

function field(question: Question, value?: unknown) {
  const chosen = ref(value)
  const app = createApp(() =>
    h(PickerField, {
      question,
      modelValue: chosen.value,
      'onUpdate:modelValue': (choice: unknown) => (chosen.value = choice),
    }),
  )
  const root = document.body.appendChild(document.createElement('div'))
  app.mount(root)
  unmount = () => {
    app.unmount()
    root.remove()
  }
  return { chosen, shown: () => root.textContent?.trim(), open: () => root.querySelector('button')?.click() }
}

const press = (name: string) =>
  inTime(() => {
    const buttons = [...document.querySelectorAll<HTMLElement>('.page-popup button')]
    const button = buttons.find(({ textContent, ariaLabel }) => [textContent?.trim(), ariaLabel].includes(name))
    if (!button) throw new Error(`no button ${name}`)
    button.click()
  })
const gone = () => inTime(() => expect(document.querySelector('.page-popup')).toBeNull())

const marriage = [
  { text: '未婚', value: 0 },
  { text: '已婚', value: 1 },
]

test.each([1, '1'])(
  '%j is marked in the sheet, which changes nothing when it is closed; 0 is a choice',
  async (value) => {
    const { chosen, shown, open } = field({ title: '婚姻状况', options: marriage }, value)
    expect(shown()).toBe('已婚')
    open()
    await inTime(() => expect(document.querySelector('.page-popup [aria-pressed=true]')?.textContent).toBe('已婚'))
    await press('关闭')
    await gone()
    expect(chosen.value).toBe(value)
    open()
    await press('未婚')
    await gone()
    expect([chosen.value, shown()]).toEqual([0, '未婚'])
  },
)

test('a stored text that is no option any more stays until it is taken away', async () => {
  const { chosen, shown, open } = field({ title: '特殊证书', options: ['油船', '客船'], many: true }, ['旧证'])
  open()
  await press('客船')
  await press('确定')
  await gone()
  expect(shown()).toBe('旧证、客船')
  open()
  await press('旧证')
  await press('确定')
  await gone()
  expect(chosen.value).toEqual(['客船'])
})

test('a request that failed is tried again in the sheet', async () => {
  const options = vi.fn().mockResolvedValueOnce(undefined).mockResolvedValue(marriage)
  const { shown, open } = field({ title: '婚姻状况', options })
  open()
  await press('重试')
  await press('已婚')
  await gone()
  expect(shown()).toBe('已婚')
})

test('a region changes only with a whole choice', async () => {
  const { chosen, open } = field({ title: '籍贯', kind: 'region' }, '山东省青岛市市南区')
  open()
  await press('江苏省')
  await press('南通市')
  await press('取消')
  await gone()
  expect(chosen.value).toBe('山东省青岛市市南区')
  open()
  for (const name of ['江苏省', '南通市', '海安市']) await press(name)
  await gone()
  expect(chosen.value).toBe('江苏省南通市海安市')
})

test('a wheel turned from 31 January to February stands at its last day, also while it still turns', async () => {
  const { chosen, open } = field({ title: '登船时间', kind: 'date', max: '2029' }, '2027-01-31 08:00:00')
  open()
  const february = await inTime(() => {
    const options = [...document.querySelectorAll<HTMLElement>('.van-picker-column__item')]
    const option = options.find(({ textContent }) => textContent === '02月')
    if (!option) throw new Error('no month')
    return option
  })
  february.click()
  await press('确定')
  await gone()
  expect(chosen.value).toBe('2027-02-28')
})
