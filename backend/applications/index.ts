/** What crew members and companies have to do with each other, as lists: applied for, saved, followed, looked at. */

import { forCompany, forCrew } from '../recruitment/index.ts'
import {
  applicationsAt,
  type Company,
  companyOf,
  companyWith,
  market,
  mayReadResume,
  owns,
  type Post,
  type PostLink,
  postWith,
} from '../recruitment/jobMarket.ts'
import { applicantCard, crewCard, dayText, mainCompany, mainPost, timeText } from '../recruitment/jobShapes.ts'
import { crewRecordOf } from '../resume/crewRecords.ts'
import { accountWith } from '../shared/accounts.ts'
import { type Call, type Handler, pageOf, type Routes, refused, signedIn } from '../shared/server.ts'
import { guarantee } from './guarantee.ts'
import { platformNotices } from './notices.ts'

/**
 * In milliseconds, like Date.now() and the times that the market's records carry.
 */
const DAY = 24 * 3_600_000
const LIST = 'POST /revarad-api/apply/'

/** An empty value asks for nothing; what no record has, for nobody. */
const fits = (record: Record<string, unknown>, filter: object) =>
  Object.entries(filter).every(([field, wanted]) => !wanted || String(record[field]) === String(wanted))
/** By which filters tell crew members apart. */
const traitsOf = ({ job, level, haveCard }: Partial<ReturnType<typeof crewCard>>) => ({
  job,
  level,
  haveCard: haveCard || '无',
})

/** A list and its count, which answer the same filter. */
function counted<Given extends Call>(
  guard: (work: (call: Given) => unknown) => Handler,
  rows: (call: Given) => object[],
) {
  // Both handlers work the rows out anew on each call. The count is taken before any paging, so
  // whatever leaves a record out has to happen in rows; done in the list's handler alone, it would
  // make the two disagree.
  return {
    list: guard((call) => pageOf(rows(call), call.query)),
    count: guard((call) => ({ code: 200, data: rows(call).length })),
  }
}
/**
 * forCompany hands its work two arguments, while counted expects a guard whose work takes one.
 * Folding the company into the call lets the same counted serve both crew members and companies.
 */
type CompanyCall = Call & { company: Company }
const asCompany = (work: (call: CompanyCall) => unknown) => forCompany((company, call) => work({ ...call, company }))

/** The posts behind a crew member's links, as far as they fit the filter. */
function linkedPosts(links: PostLink[], userId: number, filter: Call['body'], more: (link: PostLink) => object) {
  // An empty array drops the link: it belongs to someone else, or its post is no longer found.
  return links.flatMap((link) => {
    const post = link.userId === userId && postWith(link.postId)
    if (!post) return []
    // The two fields taken out here are neither sent nor open to filters: asking for a value of
    // one would be compared with "undefined" and fit no post.
    const { applyCount, managementFee, ...row } = mainPost(post)
    // Looked up for the filter only; the row goes out without it.
    const type = companyWith(post.companyId)?.type
    if (!fits({ ...row, type }, filter)) return []
    // The day of the link replaces any createdDate that the post's own row has, and what the
    // caller adds comes last, so it wins over both.
    return [{ ...row, createdDate: dayText(link.time), ...more(link) }]
  })
}
const applied = counted(forCrew, ({ account, body }) => linkedPosts(market.applications, account.id, body, () => ({})))
const saved = counted(forCrew, ({ account, body }) =>
  linkedPosts(market.savedPosts, account.id, body, ({ id, postId }) => ({ jobId: postId, collectId: id })),
)
/**
 * Takes no filter. The id is that of the follow, companyId that of the company followed.
 */
const followed = counted(forCrew, ({ account }) =>
  market.follows.flatMap(({ id, userId, companyId }) => {
    const company = userId === account.id && companyWith(companyId)
    if (!company) return []
    const { name, avator, jobCount: staffCount } = mainCompany(company)
    return [{ id, companyId, name, avator, staffCount }]
  }),
)

/**
 * An application whose post or crew member can't be found is left out of both list and count. The
 * filter runs on the card while its field is still called level; only the row that goes out has it
 * as shipLevel. The application's id is set after the card's fields, because removeApplication
 * looks for that id when a company deletes.
 */
const received = counted(asCompany, ({ company, body }) =>
  applicationsAt(company).flatMap(({ id, userId, postId, time }) => {
    const post = postWith(postId)
    const crew = accountWith(userId)
    if (!post || !crew) return []
    const applicant = applicantCard(crew, post)
    if (!fits(traitsOf(applicant), body)) return []
    const { name, headUrl, level: shipLevel, ...card } = applicant
    return [{ ...card, id, tel: crew.phone, shipLevel, createDate: timeText(time) }]
  }),
)

/** Whether the company has read the resume within a week, and how long ago the crew member has changed it. */
function fitsHabits({ id }: Company, userId: number, modified: number, { browseStatus, dynamicStatus }: Call['body']) {
  const now = Date.now()
  // Visits are kept in both directions, so by has to be checked: a crew member looking at the
  // company doesn't count as the company having read the resume.
  const seen = market.visits.some(
    (visit) =>
      visit.by === 'company' && visit.companyId === id && visit.userId === userId && now - visit.time < 7 * DAY,
  )
  // The days are spans of 24 hours back from now, not calendar days. A resume changed three days
  // ago fits 本周活跃 (3 < 7) but not 今日活跃 (3 > 1). An unknown status gives 0 days, which no past
  // change fits.
  const active = { 今日活跃: 1, 本周活跃: 7 }[String(dynamicStatus)] ?? 0
  return (
    (!browseStatus || browseStatus === (seen ? '本周看过' : '本周未看过')) &&
    (!dynamicStatus || now - modified < active * DAY)
  )
}
const talents = counted(asCompany, ({ company, body }) =>
  market.talents.flatMap(({ id: collectId, userId, companyId, time }) => {
    // Only this company's saved crew members go on. They drop out of the list, though the saved
    // record stays, while they have no resume or the company may not read it.
    const crew = companyId === company.id && accountWith(userId)
    const { resume, wishes, assessments } = crew ? crewRecordOf(crew) : {}
    if (!crew || !resume || !mayReadResume(company, crew)) return []
    const { userName, ...card } = crewCard(crew)
    const wish = wishes?.at(-1)
    // These three aren't compared for equality, so they must leave the filter first: fits would
    // look for them among the traits, find none and turn everybody away.
    const { browseStatus, dynamicStatus, age, ...filter } = body
    if (!fits({ ...traitsOf(card), shipType: wish?.shipType }, filter)) return []
    // The age asked for is an upper limit: 35 keeps someone of 35 and drops someone of 36. Written
    // as a negated <=, it also drops a card whose age is no number, since NaN <= 35 is false.
    if (age && !(Number(card.age) <= Number(age))) return []
    if (!fitsHabits(company, userId, resume.modified, body)) return []
    const isEvaluation = assessments?.some(({ scores }) => scores) ? 1 : 0
    const dateInfo = `${dayText(time)}收藏`
    return [{ ...card, id: resume.id, jobWantedId: wish?.id, collectId, isEvaluation, dateInfo }]
  }),
)

/** A crew member withdraws the application for the post with this id; a company takes the one with this id off its list. */
const removeApplication = signedIn(({ account, params }) => {
  // For a crew member this is a post's id, for a company an application's. Either way the search
  // covers only the caller's own records, so another's id ends in the refusal below.
  const id = Number(params.id)
  const company = companyOf(account)
  const application = company
    ? applicationsAt(company).find((received) => received.id === id)
    : market.applications.find(({ userId, postId }) => userId === account.id && postId === id)
  if (!application) return refused('该申请记录不存在或已删除')
  // A company only marks the record. It stays in market.applications, where the crew member's own
  // list goes on showing it, as linkedPosts doesn't look at the mark.
  if (company) application.deleted = true
  else market.applications = market.applications.filter((other) => other !== application)
  return { code: 200, msg: '删除成功' }
})

/** Companies that a crew member meets in these links. */
const companies = (links: () => { userId: number; companyId: number }[]) =>
  forCrew(({ account, query }) => {
    // The links come as a function so that each request reads the market as it is then, not as it
    // was when the routes were built.
    const rows = links().flatMap(({ userId, companyId }) => {
      const company = userId === account.id && companyWith(companyId)
      if (!company) return []
      const { id, name, avator, jobCount, type } = mainCompany(company)
      return [{ companyId: id, name, avator, jobCount, type }]
    })
    return pageOf(rows, query)
  })

/**
 * The post is what the two met over; it is undefined for a visit without a post that can be found.
 */
interface Meeting {
  userId: number
  time: number
  post?: Post
}
/** Crew members whom a company has met in one of these ways. */
const crews = (meetings: (company: Company) => Meeting[], jobs: (own: unknown, post?: string) => object) =>
  forCompany((company, { query }) => {
    const rows = meetings(company).flatMap(({ userId, time, post }) => {
      const crew = accountWith(userId)
      if (!crew) return []
      // Unlike in talents, a resume that the company may not read doesn't remove the crew member;
      // the card is just made with that knowledge.
      const { userName, ...card } = crewCard(crew, mayReadResume(company, crew))
      // What jobs returns overrides the card. For those interested in a post, the card's own job
      // moves to userJob and job becomes that of the post.
      return [{ ...card, ...jobs(card.job, post?.job), createDate: timeText(time) }]
    })
    return pageOf(rows, query)
  })

/** Who has applied for a post of the company or has saved it; each post once. */
function interested(company: Company): Meeting[] {
  // Saved posts are those of all companies, hence the check with owns below. Newest first matters,
  // because the first link met for a key is the one kept: a post saved on Monday and applied for
  // on Friday appears once, with Friday's time.
  const links = [...applicationsAt(company), ...market.savedPosts].sort((a, b) => b.time - a.time)
  const met = new Map<string, Meeting>()
  for (const { userId, postId, time } of links) {
    const post = postWith(postId)
    // The space keeps pairs apart: user 1 with post 12 and user 11 with post 2 would otherwise
    // both give 112.
    const key = `${userId} ${postId}`
    if (owns(company, post) && !met.has(key)) met.set(key, { userId, time, post })
  }
  // A Map gives its values in the order they were put in, so the result is still newest first.
  return [...met.values()]
}
const visitsOf = ({ id }: Company, by: 'crew' | 'company'): Meeting[] =>
  market.visits
    .filter((visit) => visit.by === by && visit.companyId === id)
    .map(({ userId, time, postId }) => ({ userId, time, post: postWith(postId) }))

/**
 * Some lists read one store from opposite sides: market.talents tells a company whom it has saved,
 * and a crew member, through getIntentionCompanyList, which companies have saved them.
 */
const routes = (): Routes => ({
  [`${LIST}getApplyJobList`]: applied.list,
  [`${LIST}getApplyCount`]: applied.count,
  [`${LIST}getCollectJobList`]: saved.list,
  [`${LIST}getCollectCount`]: saved.count,
  [`${LIST}getConcernCompanyList`]: followed.list,
  'GET /revarad-api/apply/getConcernCount': followed.count,
  [`${LIST}getCompanyJobRecordList`]: received.list,
  [`${LIST}getCompanyJobRecordCount`]: received.count,
  [`${LIST}getCompanyTalentList`]: talents.list,
  [`${LIST}getCompanyTalentCount`]: talents.count,
  'DELETE /revarad-api/apply/delJobRecord/:id': removeApplication,

  'GET /revarad-api/barge/getIntentionCompanyList': companies(() => market.talents),
  'GET /revarad-api/barge/getViewCompanyList': companies(() => market.visits.filter(({ by }) => by === 'company')),
  'GET /revarad-api/barge/getIntentionUserList': crews(interested, (userJob, job) => ({ userJob, job })),
  'GET /revarad-api/barge/getViewCompanyUserList': crews(
    (company) => visitsOf(company, 'crew'),
    (job, browseJob = '') => ({ job, browseJob }),
  ),
  'GET /revarad-api/barge/getViewUserList': crews(
    (company) => visitsOf(company, 'company'),
    (job) => ({ job }),
  ),
})

export const applications = (): Routes[] => [routes(), guarantee(), platformNotices()]
