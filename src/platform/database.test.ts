import { beforeAll, expect, test } from 'vitest'
import { execute, openDatabase, select } from './database'

const NAME = 'order-test'
const count = async () => (await select<{ n: number }>(NAME, 'select count(*) n from t'))[0]?.n

beforeAll(async () => {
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
