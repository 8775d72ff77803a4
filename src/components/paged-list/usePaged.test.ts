import { expect, test, vi } from 'vitest'
import { readList } from '@/common/listReply'
import { toast } from '@/platform/toast'
import { type PagedOptions, usePaged, type Wanted } from './usePaged'

vi.mock(import('@/platform/toast'), async (load) => ({ ...(await load()), toast: vi.fn(() => () => {}) }))

type Row = { id: number; liked?: boolean }
const range = (from: number, to: number): Row[] =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index }))
const ids = (list: { rows: Row[] }) => list.rows.map((row) => row.id)

/** A back end of `rows`, asked by offset, by page or for a growing first page. */
function listOf(rows: Row[], by: 'offset' | 'page', options: Partial<PagedOptions<Row>> = {}) {
  const asked: Wanted[] = []
  const line = { isDown: false }
  const load = async (wanted: Wanted) => {
    asked.push(wanted)
    if (line.isDown) throw new Error('no line')
    const from = by === 'offset' ? wanted.offset : (wanted.page - 1) * wanted.size
    return { results: rows.slice(from, from + wanted.size), count: rows.length }
  }
  return { asked, line, list: usePaged<Row>({ load, start: 'call', ...options }) }
}

test('every reply form gives its rows; a refusal and a reply without a list are no empty list', () => {
  const rows = [{ id: 1 }]
  for (const reply of [
    { code: 200, rows, total: 1 },
    { results: rows, count: 1 },
    { code: 0, data: { results: rows, count: '1' } },
  ]) {
    expect(readList(reply)).toEqual({ rows, total: 1 })
  }
  expect(readList({ code: 200, data: rows })).toEqual({ rows })
  for (const reply of [{ code: 500, msg: 'no', rows }, { code: 200 }, { code: 200, data: null }]) {
    expect(() => readList(reply)).toThrow()
  }
})

test.each(['offset', 'page'] as const)(
  'asked by %s, no row is missing or doubled when others come and go',
  async (by) => {
    const rows = range(0, 33)
    const { list } = listOf(rows, by)
    await list.restart()
    expect(ids(list)).toEqual(ids({ rows: range(0, 10) }))

    rows.splice(3, 2)
    list.remove(3)
    list.remove(4)
    await list.more()
    rows.unshift({ id: 100 })
    while (!list.ended) await list.more()
    expect(ids(list)).toEqual(ids({ rows: rows.slice(1) }))
  },
)

test('a growing list asks for the first page again, ten rows larger', async () => {
  const { list, asked } = listOf(range(0, 25), 'page', { mode: 'grow' })
  await list.restart()
  while (!list.ended) await list.more()
  expect(asked.map(({ page, size }) => [page, size])).toEqual([
    [1, 10],
    [1, 20],
    [1, 30],
  ])
  expect(list.rows).toHaveLength(25)
})

test('a growing list ends where the back end counts more rows than it gives', async () => {
  const load = vi.fn(async () => ({ rows: range(0, 2), total: 3 }))
  const list = usePaged<Row>({ load, mode: 'grow', start: 'call' })
  await list.restart()
  for (let seen = 0; seen < 3; seen++) await list.more()
  expect([list.ended, load.mock.calls.length]).toEqual([true, 2])
})

test('rows without an id are no copies of each other', async () => {
  const rows = [{ id: null }, { id: null }]
  const list = usePaged({ load: async () => ({ rows }), start: 'call' })
  await list.restart()
  expect(list.rows).toEqual(rows)
})

test('a list that its page only refreshes goes on behind its first rows, also after a failure, and isn’t empty without them', async () => {
  const { list } = listOf(range(0, 25), 'offset')
  await list.refresh()
  await list.more()
  expect(list.rows).toHaveLength(20)
  for (const id of ids(list)) list.remove(id)
  expect(list.state).toBe('loading')
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue([{ id: 1 }])
  const tried = usePaged<Row>({ load, start: 'call' })
  await tried.refresh()
  await tried.retry()
  expect(ids(tried)).toEqual([1])
})

test('a list that is nobody’s is empty, and asks for nothing', async () => {
  const load = vi.fn()
  const list = usePaged<Row>({ load, of: undefined })
  await vi.waitFor(() => expect(list.state).toBe('empty'))
  expect(load).not.toHaveBeenCalled()
})

test('the next rows come although those shown are being read again, and no answer comes to that', async () => {
  const load = vi.fn(async ({ size }: Wanted) => ({ rows: range(0, size), total: 25 }))
  const list = usePaged<Row>({ load, start: 'call' })
  await list.restart()
  load.mockReturnValueOnce(new Promise(() => {}))
  void list.refresh()
  await list.more()
  expect(ids(list)).toEqual(ids({ rows: range(0, 20) }))
})

test('where neither those shown nor the next rows could be had, the next try brings both', async () => {
  const rows = range(0, 30)
  const { list, line } = listOf(rows, 'offset')
  await list.restart()
  rows.unshift({ id: 100 })
  line.isDown = true
  void list.refresh()
  await list.more()
  expect([list.rows.length, list.failed]).toEqual([10, true])
  line.isDown = false
  await list.more()
  expect(ids(list)).toEqual(ids({ rows: rows.slice(0, 20) }))
})

test('another filter: its rows take the place of the old ones, and a late reply for the old filter is dropped', async () => {
  const replies: ((rows: Row[]) => void)[] = []
  const list = usePaged<Row>({ load: () => new Promise((resolve) => replies.push(resolve)) })
  replies[0]?.(range(0, 10))
  await vi.waitFor(() => expect(list.rows).toHaveLength(10))

  void list.more()
  void list.more()
  expect(replies).toHaveLength(2)
  void list.restart()
  expect([list.rows.length, list.former]).toEqual([10, true])
  replies[2]?.(range(50, 53))
  await vi.waitFor(() => expect(ids(list)).toEqual([50, 51, 52]))
  replies[1]?.(range(10, 20))
  await Promise.resolve()
  expect(ids(list)).toEqual([50, 51, 52])
  expect(list.loading).toBe(false)
})

test('a reply that was on its way undoes neither a like nor a deletion', async () => {
  const replies: ((rows: Row[]) => void)[] = []
  const list = usePaged<Row>({ load: () => new Promise((resolve) => replies.push(resolve)), size: 3 })
  replies[0]?.(range(0, 3))
  await vi.waitFor(() => expect(list.rows).toHaveLength(3))

  const [, unchanged] = list.rows
  const refreshed = list.refresh()
  list.patch(2, { liked: true })
  list.remove(0)
  replies[1]?.(range(0, 3))
  await refreshed
  expect(list.rows).toEqual([{ id: 1 }, { id: 2, liked: true }])
  expect(list.ended).toBe(false)
  // and what is the same isn't drawn anew
  expect(list.rows[0]).toBe(unchanged)
})

test('a failure keeps the rows that hold, never those of another filter, and is tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let broken = false
  const load = async ({ offset, size }: Wanted) => {
    if (broken) throw new Error('no network')
    return range(offset, Math.min(25, offset + size))
  }
  const list = usePaged<Row>({ load, start: 'call' })
  await list.restart()

  broken = true
  await list.refresh()
  expect([list.rows.length, list.failed]).toEqual([10, false])
  await list.more()
  expect([list.rows.length, list.failed, list.loading]).toEqual([10, true, false])
  await list.restart()
  expect(list.state).toBe('failed')

  broken = false
  await list.retry()
  expect(ids(list)).toEqual(ids({ rows: range(0, 10) }))
})

test('what a deed has added comes as soon as the line is back, and nobody hears that it was gone', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const told = vi.mocked(toast).mock.calls.length
  const replies = [async () => range(0, 1), () => Promise.reject(new Error('no line')), async () => range(0, 2)]
  const list = usePaged<Row>({ start: 'call', load: () => replies.shift()?.() ?? Promise.resolve([]) })
  await list.restart()
  await list.refresh()
  expect([ids(list), vi.mocked(toast).mock.calls.length]).toEqual([[0], told])
  await vi.runAllTimersAsync()
  expect(ids(list)).toEqual([0, 1])
  vi.useRealTimers()
})

test('a list that was cleared asks for nothing until it is told to', async () => {
  const load = vi.fn(async () => ({ rows: [{ id: 1 }], total: 20 }))
  const list = usePaged({ start: 'call', load })
  await list.restart()
  list.clear()
  await list.more()
  expect(load).toHaveBeenCalledTimes(1)
  await list.restart()
  expect(list.rows).toEqual([{ id: 1 }])
})

test('a tap that depends on the rows waits for them, and ends where they can’t be had', async () => {
  const replies: (() => Promise<Row[]>)[] = [
    () => new Promise((come) => setTimeout(come, 20, range(0, 2))),
    () => Promise.reject(new Error('no line')),
    () => Promise.reject(new Error('no line')),
    async () => range(0, 1),
  ]
  const list = usePaged<Row>({ start: 'call', load: () => replies.shift()?.() ?? Promise.resolve([]) })
  void list.restart()
  expect(await list.settled()).toBeTruthy()
  expect(ids(list)).toEqual([0, 1])
  await list.restart()
  expect(await list.settled()).toBeUndefined()
  expect(await list.settled()).toBeTruthy()
  expect(ids(list)).toEqual([0])

  // known, they serve while they are read again, however long that takes
  replies.push(() => new Promise(() => {}))
  void list.refresh()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const rows = list.settled()
  await vi.advanceTimersByTimeAsync(2000)
  expect(await rows).toBeTruthy()
  vi.useRealTimers()
})

test('the total is that of the word; a field emptied before its word was searched asks for nothing', async () => {
  const load = vi.fn(async (_: Wanted, word: string) => ({ rows: range(0, 1), total: word.length }))
  const list = usePaged<Row>({ load, start: 'call' })
  await list.search('航海')
  const searched = list.search('轮机员')
  expect([ids(list), list.total]).toEqual([[0], undefined])
  await searched
  await list.search('轮机员')
  expect([list.total, load.mock.calls.length]).toEqual([3, 2])
})
