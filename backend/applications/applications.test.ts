/*
 * Calls the route handlers of recruitment and applications directly, without a server, and checks
 * that what one side does shows correctly to the other. The sample company, the sample crew member
 * and the guarantee's books are shared by the tests, so a change made in one remains for those
 * after it. Where a test needs a clean person it adds an account with a phone number of its own.
 * Time matters in the last test alone, which moves the clock forward and puts it back.
 */
import { expect, test, vi } from 'vitest'
import { recruitment } from '../recruitment/index.ts'
import { type Company, companyOf, postsOf } from '../recruitment/jobMarket.ts'
import { crewRecordOf } from '../resume/crewRecords.ts'
import { type Account, addAccount, crewMember, findAccount } from '../shared/accounts.ts'
import type { Routes } from '../shared/server.ts'
import { applications } from './index.ts'

/**
 * Both sets go into one table, because the tests apply through one and delete posts or read job
 * lists through the other. If two sets had the same route, the later one would win.
 */
const routes: Routes = Object.assign({}, ...recruitment(), ...applications())
const company = findAccount('13900000000') as Account
/**
 * Takes part in no application and no guarantee, so what this account tries must be refused or
 * come back empty.
 */
const stranger = addAccount('15300000001')

// biome-ignore lint/suspicious/noExplicitAny: each test names what it reads
const call = (account: Account, route: string, sent: object = {}): any =>
  routes[route]?.({ account, params: {}, query: {}, body: {}, origin: '', ...sent })

test('an application stands in both lists; what the company deletes the crew member keeps', () => {
  const [post] = postsOf(companyOf(company) as Company, 1)
  // Asks for 99 rows, so that a row said to be gone isn't merely on the next page.
  const applied = () => call(crewMember, 'POST /revarad-api/apply/getApplyJobList', { query: { pageSize: '99' } }).rows
  const received = (body = {}) =>
    call(company, 'POST /revarad-api/apply/getCompanyJobRecordList', { query: { pageSize: '99' }, body }).rows
  const remove = (account: Account, id: unknown) =>
    call(account, 'DELETE /revarad-api/apply/delJobRecord/:id', { params: { id: String(id) } }).code

  call(crewMember, 'POST /revarad-api/apply/addJobRecord', { body: { jobId: post?.id } })
  // The crew member's list knows the application by the post's id, while the company's list has an
  // id of its own for it. That is why the two sides delete by different ids below.
  expect(applied()[0]).toMatchObject({ id: post?.id })
  const [mine] = received()
  expect(mine).toMatchObject({ userId: crewMember.id, tel: crewMember.phone })
  // Filters sent empty must count as no filters, not as a search for an empty value.
  expect(received({ level: '', haveCard: '', job: '' })).toHaveLength(received().length)
  expect(received({ job: '船医' })).toHaveLength(0)
  expect(received({ shipType: '油轮' })).toHaveLength(0)

  // Tries both ids, since either might be the one by which a record is found.
  for (const id of [post?.id, mine.id]) expect(remove(stranger, id)).not.toBe(200)
  expect(remove(company, mine.id)).toBe(200)
  // The second delete must fail, which shows that the first one really took the record away.
  expect(remove(company, mine.id)).not.toBe(200)
  expect(received()).not.toContainEqual(mine)
  // Now the post itself goes. The application must stay in the crew member's list, with status 0,
  // until the crew member deletes it.
  expect(call(company, 'DELETE /revarad-api/resume/delCompanyJob/:id', { params: { id: post?.id } }).code).toBe(200)
  expect(applied()[0]).toMatchObject({ id: post?.id, status: 0 })
  expect(remove(crewMember, post?.id)).toBe(200)
  expect(applied()).not.toContainEqual(expect.objectContaining({ id: post?.id }))
})

test('whoever applies for several posts stands under the position of each, wherever the company looks', () => {
  const crew = addAccount('15300000003')
  const record = crewRecordOf(crew)
  // Written straight into the record instead of through the resume routes. The wish below points
  // to this resume by its id, 9002.
  record.resume = { id: 9002, open: 1, remark: '', modified: 0, name: '郑远帆' }
  // One wish only, for 船长. The rows must carry the job of the post applied for, so a list that
  // took it from the wish would fail at a post for another job.
  record.wishes.push({ id: 9003, userResumeId: 9002, modified: 0, job: '船长' })
  for (const { id, job } of postsOf(companyOf(company) as Company, 1)) {
    call(crew, 'POST /revarad-api/apply/addJobRecord', { body: { jobId: id } })
    const lists = [
      call(company, 'POST /revarad-api/apply/getCompanyJobRecordList', { body: { job } }),
      call(company, 'GET /revarad-api/barge/getApplyJobUserList/:id', { params: { id: String(id) } }),
    ]
    // Checked after each application, so the newest must be found under its own job while the
    // earlier ones are there too.
    for (const { rows } of lists) expect(rows).toContainEqual(expect.objectContaining({ userId: crew.id, job }))
  }
})

test('a refund is answered once, by the side that may; the same answer again is no other', () => {
  const ANSWER = 'POST /services/api/confirm_refund_intermediary_guarantee/'
  const WITHDRAW = 'POST /services/api/cancel_refund_intermediary_guarantee/'
  // The order matters, because each step meets what the earlier ones left. Request 1 is first
  // tried by those who may not, then refused, refused again, and closed to any other answer.
  // Request 2 is withdrawn, after which the company can't approve it.
  const steps = [
    { by: crewMember, route: ANSWER, body: { id: 1, status: 1 }, code: 99999 },
    { by: company, route: WITHDRAW, body: { id: 1 }, code: 99999 },
    { by: stranger, route: WITHDRAW, body: { id: 1 }, code: 99999 },
    { by: company, route: ANSWER, body: { id: 1, status: 2, refuse_refund_str: '已订机票' }, code: 0 },
    { by: company, route: ANSWER, body: { id: 1, status: 2, refuse_refund_str: '' }, code: 0 },
    { by: company, route: ANSWER, body: { id: 1, status: 1 }, code: 99999 },
    { by: crewMember, route: WITHDRAW, body: { id: 1 }, code: 99999 },
    { by: crewMember, route: WITHDRAW, body: { id: 2 }, code: 0 },
    { by: company, route: ANSWER, body: { id: 2, status: 1 }, code: 99999 },
  ]
  for (const { by, route, body, code } of steps) expect(call(by, route, { body })).toMatchObject({ code })
  const LIST = 'GET /services/api/intermediary_guarantee/'
  // The repeated refusal came with an empty reason; the first reason must still be there.
  expect(call(crewMember, LIST, { query: { id: '1' } }).results).toMatchObject([
    { status: 31, refuse_refund_str: '已订机票' },
  ])
  expect(call(stranger, LIST).results).toHaveLength(0)
})

test('a company keeps nobody whose resume it may not read, and loses sight of who withdraws it', () => {
  const record = crewRecordOf(addAccount('15300000002'))
  // The record holds this very object, so setting open further down changes what the routes see.
  // The wider type is needed because a plain 0 starts the test.
  const resume = { id: 9001, open: 0 as 0 | 1, remark: '', modified: 0, name: '周远航' }
  record.resume = resume
  const keep = () =>
    call(company, 'POST /revarad-api/barge/addCollectUser', { body: { status: true, userResumeId: resume.id } }).code
  // Turned into text, so that the name is found wherever in the reply it stands.
  const pool = () => JSON.stringify(call(company, 'POST /revarad-api/apply/getCompanyTalentList'))
  // A resume that isn't open can't be kept, and the same call succeeds once it is.
  expect(keep()).toBe(500)
  resume.open = 1
  expect(keep()).toBe(200)
  expect(pool()).toContain(resume.name)
  resume.open = 0
  // Nobody removed the entry from the pool; closing the resume alone must hide it.
  expect(pool()).not.toContain(resume.name)
})

test('a sign-up for the guarantee shows on the own page, in the search and on posts at once: when it is approved', () => {
  const account = findAccount('13900001000') as Account
  const { id, name } = companyOf(account) as Company
  // Lacks business_license, which the sign-up requires and which is added where it is sent.
  const data = { name: '瀚程船务', bank: '中国银行', bank_no: '1', linkman: '王平', call_no: '1', legal_card_no: '1' }
  const STAFF = 'GET /services/api/company_staff/'
  // Reads all three places anew at each call: the company's own page, a crew member's search, and
  // the first of the company's posts. Number turns the flag on the post into something that
  // compares with the two counts.
  const seen = () => [
    call(account, STAFF, { query: { user: String(account.id), company__type: '3', status: '1' } }).results.length,
    call(crewMember, STAFF, { query: { search: name, status: '1', company_status__in: '2,100' } }).results.length,
    Number(
      call(crewMember, 'GET /revarad-api/barge/getCompanyByJobList/:id/', { params: { id } }).rows[0]
        .company_is_zeblun_bao,
    ),
  ]
  call(account, 'POST /services/api/submit_company/', { body: { data: { ...data, business_license: 'x.png' } } })
  // The sign-up has been received but not approved, so none of the three may show it yet.
  expect(seen()).toEqual([0, 0, 0])
  // Approval comes with time and not through a call, so the clock is set two minutes ahead.
  vi.useFakeTimers({ now: Date.now() + 120_000 })
  expect(seen()).toEqual([1, 1, 1])
  // Gives the real clock back, so that the shift doesn't reach code that runs later.
  vi.useRealTimers()
})
