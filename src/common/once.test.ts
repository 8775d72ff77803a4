/*
 * Checks that a deed sent through `$once` takes effect once however the line fails, and that
 * `sameIn` and `isGone` read lists rightly. The first tests put fakes in place of `$http` methods,
 * with a fake clock where waiting matters. The later ones send folder posts through `fetch` to a
 * back end that keeps them from test to test, so they compare counts with one taken at the start.
 * They need the token stored before the first test, and each spy must be gone before the next test
 * begins.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { openPage, relaunch } from '@/platform/madeUpPages'
import { setUpPages } from '@/platform/pageStack'
import { openStorage, setStorage } from '@/platform/storage'
import { $http, type ApiResponse } from './ajax'
import { readList } from './listReply'
import { $once, isGone, sameIn } from './once'

beforeAll(async () => {
  await openStorage('once')
  const signIn = { username: '15300000041', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(signIn) })
  setStorage('token', (await reply.json()).token)
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/** Milliseconds after a tap: when it arrives, and when an answer or the line's failure comes back */
test.each([
  { when: 'the reply is slow', arrives: 11_000, answer: 12_000, told: ['done', 12_000], sent: 1 },
  { when: 'the reply is late', arrives: 100, answer: 40_000, told: ['done', 8000], sent: 1 },
  { when: 'the reply is lost', arrives: 100, lost: 200, told: ['done', 200], sent: 1 },
  { when: 'the request is lost', lost: 200, told: ['failed', 200], again: ['done', 300], sent: 2 },
  { when: 'both are late', arrives: 20_000, answer: 25_000, told: ['failed', 15_000], again: ['done', 8000], sent: 1 },
  { when: 'no look can tell', arrives: 100, answer: 15_500, told: ['failed', 15_000], again: ['done', 0], sent: 1 },
])('within 15 seconds the user hears how it went, and it is done once, where $when', async (line) => {
  // Must come before the first tap: both the timers and `Date.now()`, by which a tap is measured,
  // have to run on the fake clock.
  vi.useFakeTimers()
  const times = { isDone: 0, sent: 0 }
  // A time left out of a row means never: 1e9 ms is over eleven days, and the test advances the
  // clock by 92 seconds at most.
  const after = (time = 1e9) => new Promise((resolve) => setTimeout(resolve, time))
  vi.spyOn($http, 'post').mockImplementation(async () => {
    times.sent += 1
    // The line is bad for the first post only. A second one is answered after 300 ms, hence
    // `['done', 300]` where the request was lost.
    const { arrives, answer, lost } = times.sent > 1 ? { arrives: 200, answer: 300, lost: undefined } : line
    void after(arrives).then(() => {
      times.isDone += 1
    })
    const failure = after(lost).then(() => {
      throw new Error('the line is down')
    })
    await Promise.race([after(answer), failure])
    return { code: 200 } as ApiResponse
  })
  const tap = async () => {
    const begun = Date.now()
    // For that row this is `false`, and spreading it adds nothing, so `$once` gets neither
    // `isDone` nor `find`.
    const looks = line.when !== 'no look can tell' && { isDone: async () => times.isDone > 0 }
    const told = $once.post('/apply', line, { ...looks }).then(
      () => 'done',
      () => 'failed',
    )
    const heard = told.then((how) => [how, Date.now() - begun])
    // One second past the limit, so a next tap starts at 16,000. Where both are late, looks at
    // 8000 and 16,000 find nothing, and the one at 24,000 finds the deed of 20,000. The second tap
    // shares that answer and hears it 8000 ms after it began.
    await vi.advanceTimersByTimeAsync(16_000)
    return heard
  }
  expect(await tap()).toEqual(line.told)
  if (line.again) expect(await tap()).toEqual(line.again)
  // Lets whatever is still under way finish, so that a late second deed would be counted, too.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(times).toEqual({ isDone: 1, sent: line.sent })
})

test.each([
  { when: 'the reply got lost', on: true, fails: true, taps: [true] },
  { when: 'the request got lost', on: false, fails: true, taps: [true] },
  { when: 'another page still shows how it was', on: false, fails: false, taps: [true, true] },
  { when: 'the user changes their mind', on: false, fails: false, taps: [true, false, true] },
])('what each call turns over stands as the user wants it where $when', async ({ when, on, fails, taps }) => {
  let isOn = on
  // Each post turns the state over, as a follow button does, so one post too many shows as the
  // wrong end state.
  const send = vi.spyOn($http, 'post').mockImplementation(async () => {
    isOn = !isOn
    return { code: 200 } as ApiResponse
  })
  const down = () => Promise.reject(new Error('the line is down'))
  if (fails) {
    // Only this one post fails, and the look fails with it, so the call must throw. The wish stays
    // marked as tried, and the next equal call looks before it posts.
    send.mockImplementationOnce(down)
    await expect($once.post(when, { wanted: true }, { isDone: down })).rejects.toThrow()
  }
  // `wanted` is part of what tells wishes apart. With true, false, true the third call meets the
  // first one's wish again, looks, finds the state off and posts.
  for (const wanted of taps) await $once.post(when, { wanted }, { isDone: async () => isOn === wanted })
  expect(isOn).toBe(taps.at(-1))
})

test.each([
  { there: false, reply: {} },
  { there: true, reply: { code: 500, msg: '不能删除' } },
])('a deletion that is refused has failed only where it is still there: $there', async ({ there, reply }) => {
  vi.spyOn($http, 'delete').mockResolvedValue({ code: 500, msg: '不能删除' } as ApiResponse)
  expect(await $once.delete(`/posts/${there}`, {}, { isDone: async () => !there })).toEqual(reply)
})

// In the last row 7 isn't among the rows, but one row of two has come, so nothing is known about
// the other.
test.each([
  { rows: [{ id: 8 }], total: 1, gone: true },
  { rows: [{ id: 8 }, { id: 7 }], total: 2, gone: false },
  { rows: [{ id: 8 }], total: 2, gone: false },
])('a list of $total with $rows: 7 is gone, $gone', async ({ gone, ...reply }) => {
  expect(await isGone(Promise.resolve(reply), 7)).toBe(gone)
})

/**
 * Both originals are taken before a spy replaces them; the fakes below would otherwise call
 * themselves.
 */
const { post } = $http
const fetchReply = window.fetch.bind(window)
/** As a back end that knows no keys. */
const ignoreKeys = () =>
  vi
    .spyOn($http, 'post')
    .mockImplementation(((path: string, { request_id: _, ...thing }: Record<string, unknown>) =>
      post(path, thing)) as typeof post)
/** The back end gets the next post and answers it; the phone never hears, or it doesn't even get there. */
function loseNext(what: 'reply' | 'request') {
  let isLost = false
  vi.spyOn(window, 'fetch').mockImplementation(async (...call) => {
    // Reading still works, so looks and counts get through, and so does every post after the lost
    // one.
    if (isLost || call[1]?.method !== 'POST') return fetchReply(...call)
    isLost = true
    if (what === 'reply') await fetchReply(...call)
    throw new TypeError('the line is down')
  })
}
const folders = () => $http.get<{ results: { id: number; name: string }[] }>('/services/api/user_folder/')
const count = async () => readList(await folders()).rows.length
const add = (name: string, options = {}) => $once.post('/services/api/user_folder/', { name }, options)

test('what was made before the line went down is made once, also after a second try that was refused', async () => {
  const before = await count()
  loseNext('reply')
  await expect(add('避碰')).rejects.toThrow('网络异常')
  // Refuses once; the call after it reaches the back end again. As a refusal doesn't end the wish,
  // that call still carries the first key.
  vi.spyOn($http, 'post').mockResolvedValueOnce({ code: 500, msg: '不允许重复提交，请稍后再试' })
  await add('避碰')
  await add('避碰')
  expect(await count()).toBe(before + 1)
  // the next one is another one, whatever it says
  await add('避碰')
  expect(await count()).toBe(before + 2)
  // two taps before the first answer want the same
  await Promise.all([add('避碰'), add('避碰')])
  expect(await count()).toBe(before + 3)
})

test('a refusal is told on no other page, also where the form was left before the call went out; but to a second tap', async () => {
  setUpPages({ routes: { '/form': {}, '/next': {} }, tabs: [], entry: '', home: '' }, () => {})
  relaunch('/form')
  // A new response for each call, because a body can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('{"code":500,"msg":"名额已满"}'))
  const tap = () => $once.post('/apply', {}, { find: async () => [] })
  const asked = tap()
  // `find` is awaited before the post, so this page opens while the call is still waiting to go
  // out.
  openPage('/next')
  expect(await asked).toMatchObject({ told: true })
  void tap()
  // The tap on this new form page joins the call begun on the other one and becomes its asker.
  openPage('/form')
  expect(await tap()).not.toHaveProperty('told')
})

test('a list tells at once what has become of it, where keys are ignored, and takes no equal one of before for it', async () => {
  ignoreKeys()
  const inList = { find: () => sameIn(folders(), { name: '货运' }) }
  await add('货运')
  const before = await count()
  loseNext('reply')
  // The look leaves out the ids that stood in the list before the post, so the equal folder made
  // above doesn't pass for this one.
  await add('货运', inList)
  expect(await count()).toBe(before + 1)
  loseNext('request')
  await expect(add('货运', inList)).rejects.toThrow('网络异常')
  await add('货运', inList)
  expect(await count()).toBe(before + 2)
})
