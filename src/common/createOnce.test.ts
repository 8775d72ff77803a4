import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { openStorage, setStorage } from '@/platform/storage'
import { $http, type ApiResponse } from './ajax'
import { createOnce, listed, sameIn } from './createOnce'
import { readList } from './listReply'
import { isGone, lookAfter, switchTo, unlessDone } from './unlessDone'

beforeAll(async () => {
  await openStorage('create-once')
  const signIn = { username: '15300000041', code: '123456' }
  const reply = await fetch('/revarad-api/loginSms', { method: 'POST', body: JSON.stringify(signIn) })
  setStorage('token', (await reply.json()).token)
})
afterEach(() => {
  vi.restoreAllMocks()
})

/** The back end gets the next call and answers it; the phone never hears. */
function loseReply() {
  const send = window.fetch
  vi.spyOn(window, 'fetch').mockImplementationOnce(async (...call) => {
    await send(...call)
    throw new TypeError('the line is down')
  })
}

const { post } = $http
const COMMENTS = '/services/api/get_question_comment/'
const comments = () => $http.post<{ data: { results: object[] } }>(COMMENTS, { question_id: 310001, pageSize: 100 })
const folders = () => $http.get<{ results: { id: number; name: string }[] }>('/services/api/user_folder/')

test.each([
  {
    how: 'by its key, where no list tells whose it is',
    make: () => createOnce('/question/submitQuestionComment', { questionId: 310001, content: '选 B' }),
    list: comments,
  },
  {
    how: 'in its list, also on a back end that knows no keys',
    make: () => {
      const forget = (path: string, { request_id: _, ...thing }: Record<string, unknown>) => post(path, thing)
      vi.spyOn($http, 'post').mockImplementation(forget as typeof post)
      return createOnce(
        '/services/api/user_folder/',
        { name: '避碰' },
        { newest: 0, find: () => sameIn(folders(), { name: '避碰' }) },
      )
    },
    list: folders,
  },
])('what was saved before the line went down is found again $how', async ({ make, list }) => {
  const count = async () => readList<object>(await list()).rows.length
  const before = await count()
  loseReply()
  await expect(make()).rejects.toThrow('网络异常')
  await make()
  expect(await count()).toBe(before + 1)
  // the next one is another one, whatever it says
  await make()
  expect(await count()).toBe(before + 2)
})

test('two quick taps make two, and what was there before is none of them', async () => {
  const forget = (path: string, { request_id: _, ...thing }: Record<string, unknown>) => post(path, thing)
  const count = async () => readList(await folders()).rows.length
  const add = async () => createOnce('/services/api/user_folder/', { name: '货运' })
  const before = await count()
  await Promise.all([add(), add()])
  expect(await count()).toBe(before + 2)

  vi.spyOn($http, 'post').mockImplementation(forget as typeof post)
  const seen = listed(folders)
  await seen()
  const addNewer = () => createOnce('/services/api/user_folder/', { name: '货运' }, seen.finds({ name: '货运' }))
  vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('never sent'))
  await expect(addNewer()).rejects.toThrow('网络异常')
  await addNewer()
  expect(await count()).toBe(before + 3)
})

test.each([
  ['what waits on the phone and fails meanwhile', 'its own'],
  ['another wish that fails meanwhile', undefined],
])('%s takes no second try away from a form', async (_, key) => {
  const count = async () => readList(await folders()).rows.length
  const add = (name: string, key?: string) => createOnce('/services/api/user_folder/', { name }, { key })
  const before = await count()
  loseReply()
  await expect(add('机舱')).rejects.toThrow('网络异常')
  vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('never sent'))
  await expect(add('甲板', key)).rejects.toThrow('网络异常')
  await add('机舱')
  expect(await count()).toBe(before + 1)
})

test('a second try that is refused tells nothing of the first: the third makes none anew', async () => {
  const count = async () => readList(await folders()).rows.length
  const add = () => createOnce('/services/api/user_folder/', { name: '驾驶台' })
  const before = await count()
  loseReply()
  await expect(add()).rejects.toThrow('网络异常')
  vi.spyOn($http, 'post').mockResolvedValueOnce({ code: 500, msg: '不允许重复提交，请稍后再试' })
  await add()
  await add()
  expect(await count()).toBe(before + 1)
})

test.each([
  { rows: [{ id: 8 }], total: 1, gone: true },
  { rows: [{ id: 8 }, { id: 7 }], total: 2, gone: false },
  { rows: [{ id: 8 }], total: 2, gone: false },
])('a list of $total with $rows: 7 is gone, $gone', async ({ gone, ...reply }) => {
  expect(await isGone(Promise.resolve(reply), 7)).toBe(gone)
})

test.each([
  { when: 'the reply got lost', on: true, before: true, taps: [true] },
  { when: 'the request got lost', on: false, before: true, taps: [true] },
  { when: 'another page still shows how it was', on: false, before: false, taps: [true, true] },
  { when: 'the user changes their mind', on: false, before: false, taps: [true, false] },
])('a switch stands as the user wants it where $when', async ({ on, before, taps }) => {
  let isOn = on
  const what = `like ${on} ${before} ${taps}`
  const flip = async () => {
    isOn = !isOn
    return { code: 200 }
  }
  const lost = async (): Promise<ApiResponse> => {
    throw new Error('the line is down')
  }
  if (before) await expect(switchTo(what, true, async () => isOn, lost)).rejects.toThrow()
  for (const wanted of taps) await switchTo(what, wanted, async () => isOn, flip)
  expect(isOn).toBe(taps.at(-1))
})

test('a like whose answer got lost has an id all the same, by which its author is told', async () => {
  let likes: number[] = []
  let last = 0
  const flip = async () => {
    last += 1
    likes = likes.length ? [] : [last]
    return { code: 200, data: last }
  }
  const lost = async (): Promise<ApiResponse> => {
    await flip()
    throw new Error('the line is down')
  }
  const like = (send: () => Promise<ApiResponse>) =>
    switchTo('like with an id', true, async () => likes.length > 0, send, true)
  await expect(like(lost)).rejects.toThrow()
  expect([(await like(flip)).data]).toEqual(likes)
  // told of it once
  expect((await like(flip)).data).toBeUndefined()
  expect(likes).toHaveLength(1)
})

test('a deed without an answer is repeated only where it is not so', async () => {
  let followed = false
  const follow = () =>
    unlessDone(
      'follow 7',
      async () => followed,
      async () => {
        followed = !followed
        return { code: 200 }
      },
    )
  const lost = unlessDone(
    'follow 7',
    async () => followed,
    async () => {
      followed = true
      throw new Error('the line is down')
    },
  )
  await expect(lost).rejects.toThrow()
  await follow()
  expect(followed).toBe(true)
  // answered: the next tap is a new wish
  await follow()
  expect(followed).toBe(false)
})

test('a deed without an answer has failed only where the page, read again, shows it undone', async () => {
  let followed = false
  let shown = false
  const look = async () => {
    shown = followed
  }
  const lost = async (arrives: boolean) => {
    followed = arrives
    throw new Error('the line is down')
  }
  await lookAfter(lost(true), look, () => shown)
  await expect(lookAfter(lost(false), look, () => shown)).rejects.toThrow('the line is down')
})
