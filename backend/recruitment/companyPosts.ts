/** What a company keeps of its own: its ships, its posts, and who has applied for them. */

import { accountWith } from '../shared/accounts.ts'
import { type Call, type Routes, refused } from '../shared/server.ts'
import { done, forCompany, noPost, textOf } from './jobCalls.ts'
import {
  applicationsFor,
  type Company,
  market,
  nextId,
  owns,
  type Post,
  postsOf,
  postWith,
  type Ship,
  shipWith,
} from './jobMarket.ts'
import { applicantCard, mainPost } from './jobShapes.ts'

/**
 * Lets a company manage its ships and the posts on them, all held in the shared market. A request
 * first gets its company, then the ship or post it names, and goes on only if that company owns
 * it. Each post belongs to a ship through its fleetId, so a ship must exist before a post can be
 * saved, and removing the ship removes its posts. A post has status 1 while open and 0 once
 * closed; removal only marks records and leaves them in the market.
 */
const noShip = refused('该船舶不存在或已删除')

/**
 * The id comes from the path or, where the route has none, from the body, as when a status is
 * changed. Another company's post gets the same answer as one that does not exist.
 */
const ownPost = (work: (post: Post, call: Call) => unknown) =>
  forCompany((company, call) => {
    const post = postWith(call.params.id ?? call.body.id)
    return owns(company, post) ? work(post, call) : noPost
  })
const ownShip = (work: (ship: Ship, call: Call) => unknown) =>
  forCompany((company, call) => {
    const ship = shipWith(call.params.id ?? call.body.id)
    return owns(company, ship) ? work(ship, call) : noShip
  })

const shipsOf = (company: Company) => market.ships.filter((ship) => owns(company, ship))

/**
 * Sets the status to 0 as well, so code that looks at the status alone no longer takes the post
 * for open.
 */
const removePost = (post: Post) => Object.assign(post, { status: 0, deleted: true })

/**
 * Serves both as the list of fields taken from a request and as the list of those that must be
 * filled in.
 */
const shipFields = ['name', 'shipType', 'shipRoute', 'tonnage', 'mali', 'buildDate'] as const

/**
 * Adds a ship when no id is given and changes the named one otherwise. Only the listed fields are
 * copied, so a request cannot set the owner or the counts.
 */
function saveShip(company: Company, { id, ...body }: Call['body']) {
  const fields = Object.fromEntries(shipFields.map((field) => [field, textOf(body[field])])) as Record<
    (typeof shipFields)[number],
    string
  >
  if (shipFields.some((field) => !fields[field])) return refused('请将船舶信息补充完整')
  if (id === undefined) {
    market.ships.push({ id: nextId(), companyId: company.id, currentCount: 0, expireCount: 0, ...fields })
    return done()
  }
  const ship = shipWith(id)
  if (!owns(company, ship)) return noShip
  // The fields hold neither owner nor counts, so both survive the change.
  Object.assign(ship, fields)
  return done()
}

function savePost(company: Company, { id, ...body }: Call['body']) {
  // Checked for new and changed posts alike, so a post cannot be moved to another company's ship.
  const ship = shipWith(body.fleetId)
  if (!owns(company, ship)) return refused('请选择船队')
  const [job, shipLevel] = [textOf(body.job), textOf(body.shipLevel)]
  if (!job || !shipLevel) return refused('请选择职位和证书')
  // The match is strict: the number 1 passes, the text '1' does not.
  if (![0, 1, 2].includes(body.salaryType)) return refused('薪资有误')
  // Only the number 0 saves the post as closed. Any other status, or none, saves it as open, also
  // when an existing post is changed.
  const fields = {
    companyId: company.id,
    fleetId: ship.id,
    job,
    shipLevel,
    salaryType: body.salaryType as Post['salaryType'],
    salaryStart: textOf(body.salaryStart),
    salaryEnd: textOf(body.salaryEnd),
    salaryUnit: textOf(body.salaryUnit),
    aboardAddress: textOf(body.aboardAddress),
    other: textOf(body.other),
    status: (body.status === 0 ? 0 : 1) as Post['status'],
  }
  if (id === undefined) {
    // Read once, so a new post starts with equal times of creation and refreshing.
    const now = Date.now()
    market.posts.push({ id: nextId(), welfare: '', managementFee: 0, time: now, refreshed: now, ...fields })
    return done()
  }
  const post = postWith(id)
  if (!owns(company, post)) return noPost
  // Leaves both times alone, so editing a post does not count as refreshing it.
  Object.assign(post, fields)
  return done()
}

export const companyPosts = (): Routes => ({
  'POST /revarad-api/resume/addFleet': forCompany((company, { body }) => saveShip(company, body)),
  'GET /revarad-api/resume/getFleetInfo/:id': ownShip((ship) => ({
    code: 200,
    data: { ...ship, count: ship.currentCount },
  })),
  'POST /revarad-api/resume/getFleetList': forCompany((company) => ({ code: 200, data: shipsOf(company) })),
  'DELETE /revarad-api/resume/delFleet/:id': ownShip((ship) => {
    // The posts go with their ship, as they would otherwise point to one that is deleted.
    market.posts.filter(({ fleetId }) => fleetId === ship.id).forEach(removePost)
    ship.deleted = true
    return done('删除成功')
  }),
  'GET /revarad-api/resume/getFleetStatistics': forCompany((company) => ({
    code: 200,
    data: {
      count: postsOf(company, 1).length,
      expireCount: shipsOf(company).reduce((sum, { expireCount }) => sum + expireCount, 0),
    },
  })),

  'POST /revarad-api/resume/addCompanyJob': forCompany((company, { body }) => savePost(company, body)),
  'GET /revarad-api/resume/getCompanyJobInfo/:id': ownPost((post) => ({ code: 200, data: mainPost(post) })),
  'POST /revarad-api/resume/getPutOutList': forCompany((company, { body: { job, level } }) => ({
    code: 200,
    rows: postsOf(company, 1)
      .filter((post) => (!job || post.job === job) && (!level || post.shipLevel === level))
      .map(mainPost),
  })),
  'POST /revarad-api/resume/getCloseJobList': forCompany((company) => ({
    code: 200,
    rows: postsOf(company, 0).map((post) => {
      // The closed list uses other names for the company and the date than the open one, and
      // leaves out the number of applications.
      const { applyCount, companyName, createdDate, ...row } = mainPost(post)
      return { ...row, company_name: companyName, dateInfo: createdDate }
    }),
  })),
  'POST /revarad-api/resume/updJobStatus': ownPost((post, { body }) => {
    if (![0, 1].includes(body.status)) return refused('职位状态有误')
    post.status = body.status
    return done()
  }),
  'POST /revarad-api/resume/setRefreshJob/:id': ownPost((post) => {
    if (!post.status) return refused('该职位已关闭')
    post.refreshed = Date.now()
    return done('刷新成功')
  }),
  'DELETE /revarad-api/resume/delCompanyJob/:id': ownPost((post) => {
    removePost(post)
    return done('删除成功')
  }),
  'GET /revarad-api/barge/getApplyJobUserList/:id': ownPost((post) => {
    // Applicants whose account cannot be found are skipped, and the total counts only the cards
    // that are sent.
    const rows = applicationsFor(post).flatMap(({ userId }) => {
      const crew = accountWith(userId)
      return crew ? [applicantCard(crew, post)] : []
    })
    return { code: 200, total: rows.length, rows }
  }),
})
