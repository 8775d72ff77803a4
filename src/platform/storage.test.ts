import { afterEach, expect, test, vi } from 'vitest'

let starts = 0
/** Another window of the app, or its next start. */
async function start(later?: string, apart?: string): Promise<typeof import('./storage')> {
  const storage = await import(/* @vite-ignore */ `./storage.ts?start=${++starts}`)
  await storage.openStorage('storage-test', later, apart)
  return storage
}
const fillPhone = () =>
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
afterEach(() => vi.restoreAllMocks())

test('a write that breaks off changes nothing, is told as long as it lasts, and is made up for', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const killed = await start()
  killed.setStorage('answers', 'old')
  expect(await killed.saved()).toBe(true)
  fillPhone()
  killed.setStorage('answers', 'new')
  expect(await killed.saved()).toBe(false)

  const phone = await start()
  expect(phone.getStorage('answers')).toBe('old')
  phone.setStorage('answers', 'newer')
  expect(await phone.saved()).toBe(false)
  expect(phone.storageFails.value).toBe(true)
  vi.restoreAllMocks()
  expect(await phone.saved()).toBe(true)
  expect(phone.storageFails.value).toBe(false)
  expect((await start()).getStorage('answers')).toBe('newer')
})

test('what could not be written when the app was left comes back, unless something newer was written since', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const left = await start()
  fillPhone()
  left.setStorage('answers', 'left')
  dispatchEvent(new Event('pagehide'))
  const copy = { ...localStorage }
  vi.restoreAllMocks()

  const phone = await start()
  expect(phone.getStorage('answers')).toBe('left')
  phone.setStorage('answers', 'newest')
  await phone.saved()
  Object.assign(localStorage, copy)
  expect((await start()).getStorage('answers')).toBe('newest')
})

test('of two windows the newer one writes, and the older one is told', async () => {
  const older = await start()
  const taken = vi.fn()
  older.onStorageTaken(taken)
  const newer = await start()
  await vi.waitFor(() => expect(taken).toHaveBeenCalledOnce())
  newer.setStorage('answers', 'of the newer')
  await newer.saved()
  older.setStorage('answers', 'of the older')
  expect(await older.saved()).toBe(false)
  expect((await start()).getStorage('answers')).toBe('of the newer')
})

test('a value that is read later takes nothing back that was done meanwhile', async () => {
  const large = 'A'.repeat(2_000_000)
  const before = await start()
  before.setStorage('answers', 'old')
  before.setStorage('bank', large)
  before.setStorage('chosen', 'old')
  await before.saved()

  const phone = await start('bank')
  expect(['answers', 'bank', 'chosen'].map((key) => phone.getStorage(key))).toEqual(['old', '', 'old'])
  await phone.readRest()
  expect(phone.getStorage('bank')).toBe(large)

  for (const [change, left] of [
    [(store: typeof phone) => store.setStorage('bank', 'new'), 'new'],
    [(store: typeof phone) => store.removeStorage('bank'), ''],
  ] as const) {
    const next = await start('bank')
    const read = next.readRest()
    change(next)
    await read
    expect(next.getStorage('bank')).toBe(left)
    await next.saved()
    expect((await start()).getStorage('bank')).toBe(left)
  }
})

test('a backup of the database brings back everything but the secret', async () => {
  const startApart = () => start(undefined, 'token')
  const phone = await startApart()
  phone.setStorage('token', 'a secret')
  phone.setStorage('answers', 'mine')
  await phone.saved()
  const asBefore = await startApart()
  expect(asBefore.getStorage('token')).toBe('a secret')

  // localStorage is written late: killed before, the app finds there what was removed
  const late = { ...localStorage }
  asBefore.removeStorage('token')
  await asBefore.saved()
  Object.assign(localStorage, late)
  const signedOut = await startApart()
  expect(signedOut.getStorage('token')).toBe('')

  signedOut.setStorage('token', 'another secret')
  await signedOut.saved()
  localStorage.clear()
  expect(String((await start()).getStorage('token'))).not.toContain('secret')
  const restored = await startApart()
  expect(['token', 'answers'].map((key) => restored.getStorage(key))).toEqual(['', 'mine'])
})
