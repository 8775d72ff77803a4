/*
 * Checks downloading banks, publishing a new version and keeping practice records, through the
 * merged route table and without a server. The ask helper calls a route by its key and gives back
 * plain data, whatever form the reply has. The tests share the back end's state, so the one on
 * versions compares with a count taken just before, not with a fixed number.
 */
import { expect, test } from 'vitest'
import { addAccount } from '../shared/accounts.ts'
import type { Call, Routes } from '../shared/server.ts'
import { banks } from './index.ts'

const routes: Routes = Object.assign({}, ...banks({ VITE_TITLE_KEY: 'SampleTitleKey16' }))

// biome-ignore lint/suspicious/noExplicitAny: every route has a reply of its own
async function ask(route: string, call: Partial<Call>): Promise<any> {
  // Some replies carry JSON text in a body; those are parsed, so that the tests can treat them
  // like plain objects.
  const reply = await routes[route]?.({ params: {}, query: {}, body: {}, origin: '', ...call })
  return reply && typeof reply === 'object' && 'body' in reply ? JSON.parse(String(reply.body)) : reply
}

const download = (ids: unknown) => ask('POST /services/api/function/get_question_bank/', { body: { ids } })

test('a bank in two parts is sent whole; ids of two banks, unknown ones and none are refused', async () => {
  const { code, data } = await download(['22', '23'])
  expect(code).toBe(0)
  expect(Object.keys(data.results)).toEqual(['22', '23'])
  // In order: parts of two different banks, an unknown id, an empty list, and no list at all.
  for (const ids of [[22, 31], [4], [], undefined]) expect(await download(ids)).toMatchObject({ code: 500 })
})

test('a new version brings a question, and is newer than all downloads before it but none after it', async () => {
  const count = async () => (await download([92])).data.results['92'].length
  // Both have to be taken before publishing, as the checks below compare against them.
  const [before, old] = [new Date(), await count()]
  const { update_time } = await ask('POST /stand-ins/publish/:bank', { params: { bank: '92' } })
  // The time comes as text without a zone and is read as UTC+8. Without the offset, the result
  // would depend on the zone of the machine running the test.
  const time = new Date(`${update_time.replace(' ', 'T')}+08:00`)
  expect(await count()).toBe(old + 1)
  expect(time > before).toBe(true)
  expect(time <= new Date()).toBe(true)
})

test('practice records come back to their own user; a damaged one changes nothing', async () => {
  const [owner, other] = [addAccount('13100000001'), addAccount('13100000002')]
  const save = (data: unknown) =>
    ask('POST /services/api/function/sync_data/', { account: owner, body: { contentsId: '31', data } })
  const saved = async (account = owner) =>
    (await ask('POST /services/api/function/get_sync_data/', { account, body: { contentsId: 31 } })).data

  // The whole record goes in first, so that the damaged one, with text where a list belongs, has
  // something it could wrongly overwrite.
  await save({ offlineExamData: { answers: { 310001: 'B' } }, collectedQuestionIds: [310001] })
  expect(await save({ offlineExamData: {}, collectedQuestionIds: 'lost' })).toMatchObject({ code: 500 })
  expect(await saved()).toEqual({ offlineExamData: { answers: { 310001: 'B' } }, collectedQuestionIds: [310001] })
  expect(await saved(other)).toBeUndefined()
})
