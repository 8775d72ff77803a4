/*
 * Calls the recruitment route handlers directly as functions, with an account and parameters made
 * up on the spot, so no server has to run. Two company accounts and one crew member play the
 * parts, and the answers' codes and data are checked, along with the posts left in the market. The
 * accounts, crew records and market are shared by the tests and not reset between them. The last
 * test deletes the second company's account, so a test that needs that company belongs before it.
 */
import { expect, test } from 'vitest'
import { crewRecordOf } from '../resume/crewRecords.ts'
import { type Account, addAccount, crewMember, deleteAccount, findAccount } from '../shared/accounts.ts'
import type { Routes } from '../shared/server.ts'
import { recruitment } from './index.ts'
import { companyOf, market } from './jobMarket.ts'

const routes: Routes = Object.assign({}, ...recruitment())
const [own, other] = ['13900000000', '13900001000'].map(findAccount) as [Account, Account]

/**
 * The route is the key in the table, with ":id" left as it is, and the number goes in through
 * params. A mistyped key gives undefined, and reading a field of that throws, so the test fails
 * instead of passing unnoticed.
 */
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
  // The posts are kept as text because a handler could alter them in place; a kept reference would
  // then equal itself whatever had happened.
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

test('a deleted applicant is counted no more, and a deleted company offers nothing', () => {
  const applicant = addAccount('15300000008')
  crewRecordOf(applicant).resume = { id: 9004, open: 1, remark: '', modified: 0, name: '郑远帆' }
  const count = () => call('GET /revarad-api/resume/getCompanyJobInfo/:id', own, 2).data
  const before = count()
  expect(call('POST /revarad-api/apply/addJobRecord', applicant, 0, { jobId: 2 }).code).toBe(200)
  expect(count()).not.toEqual(before)
  deleteAccount(applicant)
  expect(count()).toEqual(before)

  const post = market.posts.find(({ companyId }) => companyId === companyOf(other)?.id)
  const read = () => call('GET /revarad-api/barge/getBoatJobDetail/:id', crewMember, post?.id ?? 0).code
  // Reading the post first shows that it was on offer, so the refusal below can be put down to the
  // deletion.
  expect(read()).toBe(200)
  deleteAccount(other)
  expect(read()).not.toBe(200)
})
