/*
 * Plays one phone whose number signs in a second time, and checks what is left of session,
 * records, pages and dialogs. `setUpSession` signs this phone in; a further `signedInElsewhere`,
 * whose token isn't stored, makes that session void, so the next call is answered with 401 and
 * `forceSignOut` runs through `onSessionEnd`. The tests share one storage, one database and the
 * flag for an open dialog in `forcedSignOut`, so a test has to answer its dialog before the next
 * one begins.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { $http, onSessionEnd } from '@/common/ajax'
import { clearSession, refreshUser, sessionKeys } from '@/common/session'
import { clearAllBanks } from '@/features/banks'
import { relaunch } from '@/platform/madeUpPages'
import { setUpPages, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, setStorage, storageKeys } from '@/platform/storage'
import { homeRoute } from '@/routes'
import { $store } from '@/store'
import { signInByCode } from './api'
import { expectEnd, forceSignOut } from './forcedSignOut'
import { endOwnSession } from './ownEnd'
import { setUpSession } from './setUpSession'

const NUMBER = '15100000001'
/**
 * Only gives back a token and stores nothing: passed to `setUpSession` it signs this phone in,
 * left unused it plays the other phone.
 */
const signedInElsewhere = () => signInByCode(NUMBER, '123456')
const questions = async () => (await $store.SELECT_SQL_All({ contentsId: 12 })).results[12]
/**
 * A closed dialog can stay in the document, hidden by its inline style, and must not count.
 */
const dialogs = () => document.querySelectorAll('.van-dialog:not([style*="display: none"])')
const confirm = () => document.querySelector<HTMLElement>('.van-dialog__confirm')?.click()

beforeAll(async () => {
  await openStorage('forced-sign-out')
  onSessionEnd(forceSignOut)
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
})
beforeEach(() =>
  setUpPages({ routes: { '/pages/login/login': {}, '/home': {} }, tabs: [], entry: '', home: '' }, () => {}),
)
afterEach(clearSession)

test('several refusals at once: one dialog over the sign-in page; confirming it wipes the banks and leads to the sign-in page', async () => {
  await setUpSession((await signedInElsewhere()).token)
  setStorage('12-offlineExamData', { answers: { 1: 'A' } })
  setStorage('selectContent', { title: '大副-船舶管理' })
  setStorage('noteStatistics', { total: 1 })
  $store.EXECUTESQL('insert into question_bank values (?, ?, ?)', ['1', '[{"id":1}]', '12'])
  expect(await questions()).toEqual([{ id: 1 }])

  await signedInElsewhere()
  // The first refusal opens the dialog. The second finds it open, so `forceSignOut` relaunches the
  // sign-in page beneath it instead of asking again.
  const replies = await Promise.all([$http.get('/personal/getIsCompany'), $http.get('/personal/getIsCompany')])
  expect(replies.map(({ code }) => code)).toEqual([401, 401])
  // The session is gone before the user has confirmed; the banks and answers wait for the
  // confirmation.
  expect(sessionKeys.filter((key) => getStorage(key) !== '')).toEqual([])
  await vi.waitFor(() => expect(dialogs()).toHaveLength(1))
  expect(topPage()?.route).toBe('/pages/login/login')
  // A change of page must not take the notice away, which is what `outlives` in `forceSignOut` is
  // for.
  relaunch('/home')
  expect(document.body.textContent).toContain('账号异地登录提示')

  confirm()
  await vi.waitFor(() => expect(topPage()?.route).toBe('/pages/login/login'))
  expect(storageKeys().filter((key) => !key.startsWith('note'))).toEqual([])
  // `forceSignOut` doesn't wait for the database to be emptied, so this asks again for up to 8
  // seconds, not the usual one.
  await vi.waitFor(async () => expect(await questions()).toEqual([]), 8000)
})

test('a refusal after a sign-out that nobody has answered is that sign-out; a session that lives on ends with a word', async () => {
  // `before` runs between the user's wish to sign out and the refusal. If it does nothing, the
  // wish still stands and explains the refusal; if it fetches the user, the session has proved
  // alive and the wish no longer counts.
  const signedOut = async (before: () => unknown) => {
    await setUpSession((await signedInElsewhere()).token)
    expectEnd('signOut')
    setStorage('12-offlineExamData', { answers: { 2: 'B' } })
    await before()
    await signedInElsewhere()
    await $http.get('/personal/getIsCompany')
    await vi.waitFor(() => expect(topPage()?.route).toBe('/pages/login/login'))
    expect(getStorage('token')).toBe('')
  }
  await signedOut(() => {})
  expect(dialogs()).toHaveLength(0)
  // `endAsExpected` clears the session but not the banks, so the answers are still there.
  expect(getStorage('12-offlineExamData')).toEqual({ answers: { 2: 'B' } })
  await signedOut(refreshUser)
  await vi.waitFor(() => expect(dialogs()).toHaveLength(1))
  confirm()
  // Until the dialog is answered, `sessionModalOpen` stays set and the next test would get no
  // dialog of its own.
  await vi.waitFor(() => expect(dialogs()).toHaveLength(0))
})

const lost = () => Promise.reject(new Error('no reply'))
const refuse = async () => {
  await signedInElsewhere()
  await $http.get('/personal/getIsCompany')
}
const deleted = { code: 0 }

test('the late news that the account is gone takes the sign-in page from nobody', async () => {
  setUpPages({ routes: { '/pages/login/login': {}, [homeRoute]: {} }, tabs: [], entry: '', home: '' }, () => {})
  await setUpSession((await signedInElsewhere()).token)
  // The refusal ends the session while the deletion is still under way. When its answer comes
  // there is no token left, so `ends.deletion` sets no timer for leaving to the home page.
  await endOwnSession('deletion', () => refuse().then(() => deleted))
  // Longer than the 1000 ms after which that timer would have led away from the sign-in page.
  await new Promise((resolve) => setTimeout(resolve, 1100))
  expect(topPage()?.route).toBe('/pages/login/login')
})

// `tells` is the number of dialogs expected. A lost answer keeps the wish to delete, which
// explains the refusal without a dialog; a plain 401 on the first try withdraws it, so the notice
// about the other phone appears.
test.each<[string, () => Promise<{ code: number }>, { tells?: number; isGone?: true }]>([
  ['answered', async () => deleted, { isGone: true }],
  ['answered after another call was refused', () => refuse().then(() => deleted), { isGone: true }],
  ['lost, and this session refused', () => signedInElsewhere().then(lost), {}],
  ['refused, as another phone has signed in', () => signedInElsewhere().then(() => ({ code: 401 })), { tells: 1 }],
])(
  'a deletion that is %s: only an account that is gone for certain leaves its records to the next user',
  async (...row) => {
    const [, call, { tells = 0, isGone }] = row
    await setUpSession((await signedInElsewhere()).token)
    setStorage('12-offlineExamData', { answers: { 3: 'C' } })
    const reply = await endOwnSession('deletion', call)
    // no refusal is told over the words on how it ended
    expect(isGone || reply.told).toBe(true)
    expect(getStorage('token')).toBe('')
    await vi.waitFor(() => expect(dialogs()).toHaveLength(tells))
    // Another number, so the answers count as somebody else's and are cleared, unless the deletion
    // has made `forgetOwner` drop their owner.
    await setUpSession((await signInByCode('15100000002', '123456')).token)
    expect(getStorage('12-offlineExamData') !== '').toBe(Boolean(isGone))
    confirm()
    // Where the account is gone the answers are still stored, and would reach into the next row.
    clearAllBanks()
    await vi.waitFor(() => expect(dialogs()).toHaveLength(0))
  },
)

test('on a slow line a user who is known by then stays; nobody waits for the question whether it is a company', async () => {
  const send = window.fetch
  let fail = () => {}
  const line = vi.spyOn(window, 'fetch').mockImplementation((address, init) => {
    // Never settles. If `setUpSession` waited for `findCompany`, `begun` would be held up too.
    if (String(address).includes('getIsCompany')) return new Promise(() => {})
    if (!String(address).includes('getInfoH5') || line.mock.calls.length > 2) return send(address, init)
    return new Promise((_, reject) => {
      fail = () => reject(new Error('no reply'))
    })
  })
  const { token } = await signedInElsewhere()
  const begun = setUpSession(token)
  await refreshUser()
  fail()
  await begun
  // Comes before the assertion, so the real `fetch` is back even if that fails.
  line.mockRestore()
  // A failed request for the record is let pass while the token is unchanged and a user id is
  // stored; without the id, `setUpSession` would take the token away again.
  expect([getStorage('token'), getStorage('userInfo').userName]).toEqual([token, NUMBER])
})

test('a guest, and a late reply for an earlier token, end no session', async () => {
  await $http.get('/personal/getIsCompany')
  const late = (await signedInElsewhere()).token
  const { token } = await signedInElsewhere()
  setStorage('token', late)
  // Both start under the token that the second sign-in has made void, and `setUpSession` replaces
  // it while they are under way. Their refusals speak of the old token and must leave the new one
  // alone.
  const asked = [$http.get('/personal/getIsCompany'), refreshUser()]
  await setUpSession(token)
  await Promise.all(asked)
  expect(getStorage('token')).toBe(token)
  expect(getStorage('userInfo').userName).toBe(NUMBER)
  expect(dialogs()).toHaveLength(0)
})

test('whoever leaves while they are being signed in stays a guest', async () => {
  relaunch('/pages/login/login')
  const asked = signedInElsewhere()
  relaunch('/home')
  await expect(asked).rejects.toThrow('left')

  const { token } = await signedInElsewhere()
  // Here the token is already stored when the page is left. As no user id is known yet,
  // `setUpSession` removes the token before it passes the error on.
  const begun = setUpSession(token)
  relaunch('/pages/login/login')
  await expect(begun).rejects.toThrow('left')
  expect([getStorage('token'), getStorage('user_id')]).toEqual(['', ''])
})
