import { expect, test } from 'vitest'
import { crewRecordOf } from '../resume/crewRecords.ts'
import { type Account, crewMember, findAccount } from '../shared/accounts.ts'
import type { Routes } from '../shared/server.ts'
import { recruitment } from './index.ts'
import { market } from './jobMarket.ts'

const routes: Routes = Object.assign({}, ...recruitment())
const [own, other] = ['13900000000', '13900001000'].map(findAccount) as [Account, Account]

const call = (route: string, account: Account, id: number, body: object = {}) =>
  routes[route]?.({ account, body, params: { id: String(id) }, query: {}, origin: '' }) as {
    code: number
    data?: object
  }

test.each([
  ['GET /revarad-api/resume/getCompanyJobInfo/:id', {}],
  ['DELETE /revarad-api/resume/delCompanyJob/:id', {}],
  ['DELETE /revarad-api/resume/delFleet/:id', {}],
  ['GET /revarad-api/barge/getApplyJobUserList/:id', {}],
  ['POST /revarad-api/resume/addCompanyJob', { id: 1, fleetId: 1, job: '船长', shipLevel: '甲类', salaryType: 0 }],
])('%s is refused to another company', (route, body) => {
  const before = JSON.stringify(market.posts)
  expect(call(route, other, 1, body).code).toBe(500)
  expect(call(route, crewMember, 1, body).code).toBe(500)
  expect(JSON.stringify(market.posts)).toBe(before)
})

test('a resume that is not published reaches only the companies it was sent to, without the identity number', () => {
  const read = (company: Account) => call('GET /revarad-api/barge/getSailorJobDetail/:id', company, crewMember.id).data
  Object.assign(crewRecordOf(crewMember).resume ?? {}, { open: 0 })
  expect(read(own)).toBeUndefined()
  expect(call('POST /revarad-api/apply/addJobRecord', crewMember, 0, { jobId: 1 }).code).toBe(200)
  expect(read(own)).toMatchObject({ name: '陈海波' })
  expect(read(own)).not.toHaveProperty('cardNo')
})
