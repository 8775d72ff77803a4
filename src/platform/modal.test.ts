import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { chooseAction } from './actionSheet'
import { openPage, relaunch } from './madeUpPages'
import { showModal } from './modal'
import { clearOverPages, pressBack, setUpPages, topPage } from './pageStack'
import { showPictures } from './pictureViewer'

const dialog = () => document.querySelector<HTMLElement>('.van-dialog:not([style*="display: none"])')
const press = (which: 'confirm' | 'cancel') => dialog()?.querySelector<HTMLElement>(`.van-dialog__${which}`)?.click()
const shown = (text: string) => vi.waitFor(() => expect(dialog()?.textContent).toContain(text))

beforeEach(() => {
  setUpPages({ routes: { '/a': {}, '/b': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/a')
})

test.each([
  ['its page is left', () => openPage('/b')],
  ['the session ends', clearOverPages],
])('what lies over a page goes when %s, also while its deed runs, and frees the back key', async (_, end) => {
  const running = showModal({ content: '删除？', action: () => new Promise(() => {}) })
  const waiting = showModal({ content: '还有一问' })
  await shown('删除？')
  press('confirm')
  const chosen = chooseAction([{ name: '模拟考试' }])
  showPictures(['/static/images/logo.png'])

  end()
  const notice = showModal({ content: '账号异地登录', cancel: null, outlives: true })
  expect(await Promise.all([running, waiting, chosen])).toEqual([false, false, undefined])
  await shown('账号异地登录')
  await vi.waitFor(() => expect(document.querySelectorAll('.van-action-sheet, .van-image-preview')).toHaveLength(0))
  openPage('/b', { id: 2 })
  press('confirm')
  expect(await notice).toBe(true)
  pressBack()
  expect(topPage()?.query).toEqual({})
})

test('a deed that runs is neither cancelled nor repeated; a refusal keeps the dialog', async () => {
  let finish = (_: boolean) => {}
  const action = vi.fn(() => new Promise((resolve) => (finish = resolve)))
  const answer = showModal({ content: '删除？', action })
  const answered = vi.fn()
  answer.then(answered)
  await shown('删除？')
  press('confirm')
  press('cancel')
  pressBack()
  await userEvent.keyboard('{Escape}{Enter}')
  finish(false)
  await vi.waitFor(() => expect(dialog()?.querySelector('.van-button--loading')).toBeNull())
  expect([action.mock.calls.length, answered.mock.calls.length]).toEqual([1, 0])
  press('confirm')
  finish(true)
  expect(await answer).toBe(true)
})

test('the page behind a dialog is out of reach until it closes, and Escape closes it wherever the focus is', async () => {
  const behind = document.body.appendChild(document.createElement('button'))
  behind.focus()
  const answer = showModal({ content: '删除？' })
  await shown('删除？')
  await vi.waitFor(() => expect(dialog()?.contains(document.activeElement)).toBe(true))
  for (let tab = 0; tab < 4; tab++) {
    await userEvent.tab()
    expect(document.activeElement).not.toBe(behind)
  }
  await userEvent.keyboard('{Escape}')
  expect(await answer).toBe(false)
  expect(document.activeElement).toBe(behind)
})
