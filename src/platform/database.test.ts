import { beforeAll, expect, test, vi } from 'vitest'
import { closeDatabase, execute, openDatabase, select } from './database'

const NAME = 'order-test'
const unlessMissing = (error: Error) => {
  if (error.name !== 'NotFoundError') throw error
}
const count = async () => (await select<{ n: number }>(NAME, 'select count(*) n from t'))[0]?.n

beforeAll(async () => {
  // a first start that broke off has made one file of the eight
  const root = await navigator.storage.getDirectory()
  await vi.waitFor(() => root.removeEntry('.app', { recursive: true }).catch(unlessMissing))
  const files = await (await root.getDirectoryHandle('.app', { create: true })).getDirectoryHandle('.opaque', {
    create: true,
  })
  await files.getFileHandle('first', { create: true })
  await openDatabase(NAME)
  await execute(NAME, { sql: 'drop table if exists t' }, { sql: 'create table t (id integer primary key, x text)' })
})

test('statements run in the order of their calls, without waiting for one another', async () => {
  const insert = 'insert into t values (?, ?)'
  const all = [
    execute(NAME, { sql: insert, values: [1, "it's"] }),
    execute(NAME, { sql: 'delete from t' }),
    execute(NAME, { sql: insert, rows: Array.from({ length: 500 }, (_, id) => [id, '锚']) }),
    count(),
    execute(NAME, { sql: 'delete from t where id > ?', values: [0] }),
    select(NAME, 'select * from t where x = ?', ['锚']),
  ]
  expect((await Promise.all(all)).slice(3)).toEqual([500, undefined, [{ id: 0, x: '锚' }]])
})

test('several statements are done together or not at all, and a failure reaches its caller alone', async () => {
  const before = await count()
  const failing = execute(NAME, { sql: 'delete from t' }, { sql: 'insert into nowhere values (1)' })
  const after = count()
  await expect(failing).rejects.toThrow('nowhere')
  expect(await after).toBe(before)
})

test('a page that its browser has frozen keeps no other from the files, and is answered once it is back', async () => {
  const answer = count()
  dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }))
  await navigator.locks.request('app-database', { signal: AbortSignal.timeout(3000) }, () => {})
  const later = count()
  dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  expect([await answer, await later]).toEqual([1, 1])
})

test('the files go to another window that asks for them, and come back for the next call', async () => {
  expect(await count()).toBe(1)
  new BroadcastChannel('app-database').postMessage('yield')
  await navigator.locks.request('app-database', { signal: AbortSignal.timeout(3000) }, () => {})
  expect(await count()).toBe(1)
})

test('a damaged database is made anew, with its tables, and can be written again', async () => {
  await execute(NAME, { sql: 'PRAGMA writable_schema = ON' })
  await execute(NAME, { sql: "UPDATE sqlite_master SET sql = 'CREATE damaged'" })
  await closeDatabase(NAME)
  await openDatabase(NAME, ['CREATE TABLE t (id integer primary key, x text)'])
  expect(await count()).toBe(0)
  await execute(NAME, { sql: 'insert into t values (1, ?)', values: ['锚'] })
  expect(await count()).toBe(1)
})
