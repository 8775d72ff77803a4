import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { createApp, ref } from 'vue'
import { $http, type ApiResponse } from '@/common/ajax'
import { openStorage, setStorage } from '@/platform/storage'
import { formatCommentDate, type QuestionComment } from './comments'
import { useComments } from './useComments'

beforeAll(() => openStorage('comments'))
let unmount = () => {}
afterEach(() => {
  unmount()
  vi.restoreAllMocks()
})

const comment = (id: number): QuestionComment => ({
  id,
  content: '',
  weight: 0,
  like_status: false,
  like_count: 0,
  is_report: 0,
})

/** The comments of question 1, and what the back end is asked, to be answered by the test: `lists`, also for comments */
function begin({ muted = false, lists = false } = {}) {
  setStorage('user_id', 7)
  const asked: { data: Record<string, unknown>; answer: (reply: object) => void }[] = []
  const list = (...results: object[]) => ({ code: 0, data: { results } })
  vi.spyOn($http, 'post').mockImplementation((_, data, options) => {
    if (!lists && Object(options).reads) return Promise.resolve(list() as ApiResponse)
    return new Promise((resolve) =>
      asked.push({ data: data as Record<string, unknown>, answer: resolve as () => void }),
    )
  })
  const question = ref(1)
  const counted = vi.fn()
  let sheet = null as unknown as ReturnType<typeof useComments>
  const app = createApp({
    setup() {
      sheet = useComments(
        () => question.value,
        () => muted,
        counted,
      )
      return () => null
    },
  })
  app.mount(document.createElement('div'))
  unmount = () => app.unmount()
  const sent = (at: number) => vi.waitFor(() => asked[at] ?? Promise.reject(new Error('not sent')))
  return { sheet, question, counted, asked, list, sent }
}

test('comments that arrive after the question has changed are dropped', async () => {
  const { sheet, question, counted, asked, list } = begin({ lists: true })
  sheet.getCommentList()
  question.value = 2
  await Promise.resolve()
  sheet.getCommentList()
  asked[1]?.answer(list(comment(21), comment(22)))
  asked[0]?.answer(list(comment(11)))
  await vi.waitFor(() => expect(sheet.state.value).toBe('loaded'))
  expect(sheet.commentList.value.map(({ id }) => id)).toEqual([21, 22])
  expect(counted.mock.calls).toEqual([[2]])
})

test('two quick taps send one like, and a refused one counts nothing', async () => {
  const { sheet, asked } = begin()
  const liked = comment(1)
  const refused = comment(2)
  for (const tapped of [liked, liked, refused]) sheet.commentLike(tapped)
  expect(asked.map(({ data }) => data.comment_id)).toEqual([1, 2])
  asked[0]?.answer({ code: 0 })
  asked[1]?.answer({ code: 500, msg: '您已点过赞' })
  await vi.waitFor(() => expect(liked).toMatchObject({ like_status: true, like_count: 1 }))
  expect(refused).toMatchObject({ like_status: false, like_count: 0 })
})

test.each([
  [5, { code: 0 }, true],
  [6, { code: 99999, msg: '您已举报过该评论' }, 0],
])('a report names its comment, %i; after the reply %o it is reported: %s', async (id, reply, is_report) => {
  const { sheet, asked, sent } = begin()
  const reported = comment(id)
  sheet.jubao(reported)
  await sheet.tijiaojb()
  expect(asked).toEqual([])
  sheet.jbType.value = '垃圾信息'
  const told = sheet.tijiaojb()
  expect((await sent(0)).data).toMatchObject({ comment: id, report_type: '垃圾信息' })
  asked[0]?.answer(reply)
  await told
  expect([reported.is_report, sheet.reported.value]).toEqual([is_report, undefined])
})

test('a report that got nowhere can be sent again', async () => {
  const { sheet, sent } = begin()
  sheet.jubao(comment(8))
  sheet.jbType.value = '垃圾信息'
  const told = sheet.tijiaojb()
  ;(await sent(0)).answer(Promise.reject(new Error('no reply')))
  await told
  expect(sheet.reported.value?.id).toBe(8)
})

test('a late reply leaves the sheet open for the next report', async () => {
  const { sheet, sent } = begin()
  sheet.jubao(comment(7))
  sheet.jbType.value = '垃圾信息'
  const told = sheet.tijiaojb()
  sheet.jubao(comment(9))
  ;(await sent(0)).answer({ code: 0 })
  await told
  expect(sheet.reported.value?.id).toBe(9)
})

test('a refused comment stays in the field; blanks are not sent, and a muted user writes nothing', async () => {
  const { sheet, asked, sent } = begin()
  sheet.showComment()
  sheet.myComment.value = ' \n'
  await sheet.publishComment()
  expect(asked).toEqual([])
  sheet.myComment.value = '选 B'
  const refused = sheet.publishComment()
  ;(await sent(0)).answer({ code: 500 })
  await refused
  expect([sheet.writing.value, sheet.myComment.value]).toEqual([true, '选 B'])
  const published = sheet.publishComment()
  sheet.myComment.value = '更正：选 C' // while the first is on its way
  ;(await sent(1)).answer({ code: 200 })
  await published
  expect([sheet.writing.value, sheet.myComment.value]).toEqual([true, '更正：选 C'])
  unmount()

  const muted = begin({ muted: true })
  muted.sheet.showComment()
  expect(muted.sheet.writing.value).toBe(false)
})

test.each([
  ['2024-03-05T09:07:03', '2024/03/05 09:07:03·发布'],
  ['2024-03-05 09:07:03', '2024/03/05 09:07:03·发布'],
  ['昨天', '昨天·发布'],
  ['', ''],
])('the time %s is written %s', (time, text) => {
  expect(formatCommentDate(time)).toBe(text)
})
