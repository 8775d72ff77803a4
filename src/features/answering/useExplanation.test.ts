import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import { checkNetwork } from '@/common/network'
import { toast } from '@/platform/toast'
import { getExplanation } from './api'
import { type Assistant, useExplanation } from './useExplanation'
import type { RunState } from './useRun'

vi.mock('@/common/network', () => ({ checkNetwork: vi.fn(async () => true) }))
vi.mock('@/platform/toast', { spy: true })
vi.mock('./api', () => ({ getExplanation: vi.fn() }))

const current = ref({ id: 1, type: 1 })
let scope: EffectScope
const open = (isEnglish = false) =>
  scope.run(() => useExplanation({ current, isEnglish } as unknown as RunState)) as Assistant

beforeEach(() => {
  vi.useFakeTimers()
  scope = effectScope()
  current.value = { id: 1, type: 1 }
  vi.mocked(getExplanation).mockResolvedValue({ data: { jiangjie: '让'.repeat(300), fenxi: '-', cihui: 'ahead' } })
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
  vi.clearAllMocks()
})

test.each([
  ['离线模式下 该功能不可用', { online: false, type: 7 }],
  ['当前题型暂不支持AI答疑功能', { online: true, type: 7 }],
  ['此问题只适用于英语题', { online: true, type: 1 }],
])('refused without a request: %s', async (text, { online, type }) => {
  vi.mocked(checkNetwork).mockResolvedValueOnce(online)
  current.value = { id: 1, type }
  const { ask, exchange } = open()
  expect(await ask('cihui')).toBe(false)
  expect(toast).toHaveBeenCalledExactlyOnceWith(text)
  expect(getExplanation).not.toHaveBeenCalled()
  expect(exchange.askText).toBe('')
})

test('an answer is typed out, and goes with its question', async () => {
  const { ask, asking, exchange, text } = open()
  const first = ask('jiangjie')
  await nextTick()
  expect(asking.value).toBe('详细讲解本题')
  await first
  expect(asking.value).toBe('')
  expect(exchange).toEqual({ askText: '详细讲解本题', ready: true })
  vi.advanceTimersByTime(299 * 80)
  expect(text.value).toHaveLength(299)
  vi.advanceTimersByTime(80)
  expect(text.value).toHaveLength(300)

  await ask('fenxi')
  expect(exchange).toEqual({ askText: '详细分析本题各选项', ready: false })

  // a refusal, or a cut line, is told and leaves the exchange as it was
  vi.mocked(getExplanation).mockResolvedValueOnce({ code: 500, msg: '次数已用完' })
  expect(await ask('jiangjie')).toBe(false)
  expect(exchange.askText).toBe('详细分析本题各选项')

  const late = ask('jiangjie')
  current.value = { id: 2, type: 1 }
  await nextTick()
  expect(exchange.askText).toBe('')
  expect(await late).toBe(false)
  expect(exchange.askText).toBe('')
})
