/*
 * Drives the conversation from the socket's side: the tests call the listeners it registers, feed
 * it frames and move a fake clock, then read its entries, draft and busy flag. Before each test a
 * question is sent but the socket isn't opened yet, so a test goes on either with `open` or with
 * the `end` of a failed connection. Session, socket and saving are mocked.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, type EffectScope, effectScope } from 'vue'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { startStream } from './api'
import { listExchanges, saveAnswer } from './exchanges'
import { useConversation } from './useConversation'

const QUESTION = '什么是让路船'
/**
 * One listener per event: a later connection overwrites those of the one before.
 */
const listeners: Record<string, (message?: string) => void> = {}
const socket = {
  on: (event: string, listener: () => void) => {
    listeners[event] = listener
  },
  send: vi.fn(),
  close: vi.fn(),
}
vi.mock('@/platform/socket', () => ({ useSocket: () => () => socket }))
// A spy keeps the real functions working and only records their calls.
vi.mock('@/platform/toast', { spy: true })
vi.mock('./api', () => ({ startStream: vi.fn() }))
vi.mock('./exchanges', () => ({
  saveAnswer: vi.fn((_, __, saved) => saved({ code: 0, data: { id: 5 } })),
  listExchanges: vi.fn(),
  handedOver: { id: 'lishiId', kind: 'lishiAsktype' },
}))

const hear = (frame: unknown) => listeners.message?.(JSON.stringify(frame))
const part = (content: string | null, status = 1) => hear({ code: 0, status, content })
/**
 * Counts on one typed character per 80 ms.
 */
const type = (characters: number) => vi.advanceTimersByTimeAsync(characters * 80)

let scope: EffectScope
let chat: ReturnType<typeof useConversation>
const last = () => chat.entries.value.at(-1)

beforeEach(async () => {
  await openStorage('conversation')
  setStorage('user_id', 7)
  vi.useFakeTimers()
  // The table below reads the first call of `saveAnswer`, which must not be one from an earlier
  // test.
  vi.clearAllMocks()
  const session = { wssUrl: 'wss://x', body: { messages: [{ content: '' }], model: 'm' } }
  vi.mocked(startStream).mockResolvedValue({ code: 0, data: session })
  scope = effectScope()
  // Outside a component, the scope holds the watcher and the dispose hook so that `stop` can end
  // them, and the app context lets `inject` work.
  chat = createApp({}).runWithContext(() => scope.run(useConversation)) as typeof chat
  chat.draft.value = QUESTION
  await chat.send()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

test('an answer is typed as the start of what it reads like in the end, then saved once', async () => {
  // The draft is emptied only when the socket opens, so a failed connection loses nothing.
  expect(chat.draft.value).toBe(QUESTION)
  listeners.open?.()
  expect(socket.send).toHaveBeenCalledWith(JSON.stringify({ messages: [{ content: QUESTION }], model: 'm' }))
  expect(chat.draft.value).toBe('')
  part('讯')
  await type(1)
  expect(last()?.typed).toBe('讯')
  part('飞说')
  // A last part without content adds no text but marks the answer as whole.
  part(null, 2)
  await type(1)
  // With 讯飞 complete the answer reads Kelvaro说, so the 讯 already typed gives way to the first two
  // characters of the new text.
  expect(last()?.typed).toBe('Ke')
  expect(chat.busy.value).toBe(true)
  await type(10)
  expect(last()).toMatchObject({ typed: 'Kelvaro说', state: 'complete', id: 5 })
  expect(saveAnswer).toHaveBeenCalledExactlyOnceWith(QUESTION, 'Kelvaro说', expect.any(Function))
  expect(chat.busy.value).toBe(false)
})

test.each<[string, () => void, object]>([
  ['the socket never opens', () => listeners.end?.(), { draft: QUESTION, entries: 0 }],
  [
    'it breaks before a word has come',
    () => {
      listeners.open?.()
      listeners.end?.()
    },
    { draft: QUESTION, entries: 0 },
  ],
  [
    'no word comes for 15 seconds',
    () => {
      listeners.open?.()
      vi.advanceTimersByTime(15_000)
    },
    { draft: QUESTION, entries: 0 },
  ],
  [
    'it breaks in the middle of the answer',
    () => {
      listeners.open?.()
      part('让路船应')
      // The four characters received are still typed out before the entry ends as cut; it isn't
      // saved, because saving costs a credit.
      listeners.end?.()
    },
    { draft: QUESTION, entries: 1, state: 'cut' },
  ],
  [
    'the user stops the typing of an answer that the line has cut',
    () => {
      listeners.open?.()
      part('让路船应')
      listeners.end?.()
      chat.stop()
    },
    { draft: QUESTION, entries: 1, state: 'cut' },
  ],
  [
    'the user stops it',
    () => {
      listeners.open?.()
      part('让路船应')
      // No time has passed, so nothing is typed yet: what is saved is that empty text, not the
      // four characters received.
      chat.stop()
    },
    { draft: '', entries: 1, state: 'stopped', saved: '' },
  ],
  [
    'a fixed sentence takes the place of a longer answer',
    () => {
      listeners.open?.()
      part('让'.repeat(90))
      // All 90 characters are typed by now, so the fixed sentence of 35 has to replace a longer
      // text.
      vi.advanceTimersByTime(90 * 80)
      hear({ code: 10014 })
    },
    { draft: '', entries: 1, state: 'replaced' },
  ],
])('the input is free again when %s', async (_, happens, expected) => {
  happens()
  await type(50)
  // Unless a row names a saved text, nothing may have been saved.
  expect({
    draft: chat.draft.value,
    entries: chat.entries.value.length,
    state: last()?.state,
    saved: vi.mocked(saveAnswer).mock.calls[0]?.[1],
  }).toMatchObject({ saved: undefined, ...expected })
  expect(chat.busy.value).toBe(false)
  if (last()?.state === 'replaced') expect(last()?.typed).toMatch(/^生成内容中涉及敏感词汇.*重新提出。$/)
})

test('"too many users" is told after half a minute', async () => {
  listeners.open?.()
  hear({ code: 66002 })
  // This also outlasts the 15 seconds of patience, whose timer the frame has to cancel, or the
  // entry would be gone.
  await vi.advanceTimersByTimeAsync(29_000)
  expect(last()?.state).toBe('searching')
  // One second completes the wait of 30, and the other three are enough to type 15 characters.
  await vi.advanceTimersByTimeAsync(4_000)
  expect(last()?.typed).toBe('当前使用人数过多，请稍后再试。')
})

test('a refused or failed session leaves the question in the input', async () => {
  // Ends the exchange begun before the test; while it is busy, `send` returns at once.
  listeners.end?.()
  vi.mocked(startStream).mockResolvedValueOnce({ code: 99999, msg: '次数已用完' })
  await chat.send()
  expect([chat.draft.value, chat.busy.value]).toEqual([QUESTION, false])
  vi.mocked(startStream).mockRejectedValueOnce(new Error('no network'))
  await chat.send()
  expect([chat.draft.value, chat.busy.value]).toEqual([QUESTION, false])
  expect(toast).toHaveBeenLastCalledWith('网络异常，请稍后重试')
})

test('an exchange opened meanwhile is shown, and the running answer is saved whole', async () => {
  listeners.open?.()
  part('让路船')
  setStorage('lishiId', 3)
  const row = { id: 3, ask: '旧问题', answer: '旧回答', creation: '2026-12-31 08:00:00', is_like: 1 }
  vi.mocked(listExchanges).mockResolvedValueOnce({ results: [row as never], count: 1 })
  await chat.openHandedOver()
  // The running answer is no longer shown, so it ends with its last part, without the clock moving
  // for the typing.
  part('应让路', 2)
  expect(chat.entries.value).toMatchObject([{ id: 3, typed: '旧回答', state: 'complete', opinion: 'liked' }])
  expect(saveAnswer).toHaveBeenCalledWith(QUESTION, '让路船应让路', expect.any(Function))
  expect([chat.busy.value, getStorage('lishiId')]).toEqual([false, ''])
})

test('an old exchange that arrives late takes no place from the question that is being answered', async () => {
  listeners.end?.()
  setStorage('lishiId', 3)
  let arrive = (_: object) => {}
  // Keeps the reply back until the test calls `arrive`.
  vi.mocked(listExchanges).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve as typeof arrive)))
  const opening = chat.openHandedOver()
  // Sending removes the stored id, by which the late reply finds that it is no longer wanted.
  await chat.send()
  listeners.open?.()
  arrive({ results: [{ id: 3, ask: '旧问题', answer: '旧回答' }], count: 1 })
  await opening
  expect(chat.entries.value).toMatchObject([{ question: QUESTION, state: 'searching' }])
})
