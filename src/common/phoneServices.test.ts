/*
 * Runs `callNumber` and `sharePage` with the real action sheet and toast in the page, while the
 * phone, its share list and WeChat are mocked. A test sets what the mocks answer, starts the call
 * without awaiting it, chooses in the sheet, and then awaits the end.
 */
import 'vant/lib/index.css'
import { afterEach, expect, test, vi } from 'vitest'
import { dial, systemInfo } from '@/platform/device'
import { pressBack } from '@/platform/pageStack'
import { shareByPhone } from '@/platform/share'
import { shareServices } from '@/platform/wechat'
import { callNumber, sharePage } from './phoneServices'

// These automatic mocks return undefined until a test says otherwise, so `phone` must run before
// `callNumber` asks for the system.
vi.mock('@/platform/device')
vi.mock('@/platform/share')
vi.mock('@/platform/wechat')
const phone = (system: 'ios' | 'android') => vi.mocked(systemInfo).mockReturnValue({ system } as never)
const choose = async (name: string) => {
  const sheet = await vi.waitUntil(() => document.querySelector('.van-action-sheet'))
  const button = [...sheet.querySelectorAll('button')].find(({ textContent }) => textContent === name)
  // a pointer could miss it while the sheet comes up
  if (button) button.click()
  else pressBack()
}

// A sheet still closing would be found by the next test's `choose`, which would then click in the
// wrong one.
afterEach(async () => {
  vi.clearAllMocks()
  await vi.waitFor(() => expect(document.querySelector('.van-action-sheet')).toBeNull())
})

// The number itself is the sheet's first entry and only shows it; just the second one dials. On
// iOS no sheet opens, so the choice goes unused there.
test.each([
  ['ios', '呼叫', true],
  ['android', '呼叫', true],
  ['android', '13800000000', false],
  ['android', '取消', false],
  ['android', 'back', false],
] as const)('on %s, choosing %s: calls %s', async (system, choice, calls) => {
  phone(system)
  vi.mocked(dial).mockResolvedValue(true)
  const call = callNumber('13800000000', { asks: true })
  if (system === 'android') await choose(choice)
  await call
  expect(dial).toHaveBeenCalledTimes(calls ? 1 : 0)
})

test('a page is shared where the user says', async () => {
  const share = vi.fn(async () => {})
  vi.mocked(shareServices).mockResolvedValue([{ id: 'weixin', sharePage: share } as never])
  const page = { link: 'https://a.cn/1', title: '锚泊', summary: '航运知识文库' }
  const shared = sharePage(page)
  await choose('朋友圈')
  await shared
  // Compared in part, since `sharePage` adds the logo as the picture.
  expect(share).toHaveBeenCalledWith(expect.objectContaining(page), 'timeline')
})

test.each([true, false])(
  "without WeChat's service the phone's own list takes the page, where there is one: %s",
  async (has) => {
    vi.mocked(shareServices).mockResolvedValue([])
    vi.mocked(shareByPhone).mockResolvedValue(has)
    await sharePage({ link: 'https://a.cn/1', title: '锚泊', summary: '航运知识文库' })
    await vi.waitFor(() => expect(document.body.textContent?.includes('当前环境不支持微信操作')).toBe(!has))
  },
)
