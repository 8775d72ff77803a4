/** Recruitment: what companies offer, and how crew members find it, apply for it and report it. */

import { guaranteeStaff } from '../applications/guarantee.ts'
import { crewRecordOf, crews, withDays } from '../resume/crewRecords.ts'
import { companyStaff } from '../services/companyEvents.ts'
import { type Account, accountWith } from '../shared/accounts.ts'
import { svg } from '../shared/media.ts'
import { type Call, list, pageOf, type Routes, refused, signedIn } from '../shared/server.ts'
import { companyPosts } from './companyPosts.ts'
import { drawHouseFlag } from './houseFlags.ts'
import { done, forCompany, forCrew, noPost, textOf } from './jobCalls.ts'
import {
  addVisit,
  type Company,
  companyWith,
  market,
  mayReadResume,
  nextId,
  type Post,
  postsOf,
  postWith,
} from './jobMarket.ts'
import { mainCompany, mainPost, serviceCompany } from './jobShapes.ts'

export { forCompany, forCrew } from './jobCalls.ts'

/** A resume for a company's eyes: without the identity number. */
function resumeFor(company: Company, userId: number) {
  // An unknown account, an account without a resume and a resume the company may not read all end
  // in undefined, so the caller can't tell them apart.
  const crew = accountWith(userId)
  if (!crew) return undefined
  const record = crewRecordOf(crew)
  if (!record.resume || !mayReadResume(company, crew)) return undefined
  // Besides the card number, the remark and the time of change stay behind; whatever else the
  // resume holds is passed on by the spread below, new fields included.
  const { cardNo, remark, modified, ...resume } = record.resume
  // This comes after the checks, so a refused reading leaves no visit behind.
  addVisit({ by: 'company', userId, companyId: company.id })
  const kept = market.talents.find((talent) => talent.userId === userId && talent.companyId === company.id)
  return {
    ...resume,
    userId,
    jobWanted: record.wishes.at(-1),
    certremindList: record.certificates,
    qualificationList: record.service.map(withDays),
    collectId: kept?.id,
  }
}

/** What the post's readers see, and what the caller has to do with it. */
function postFor(post: Post, account?: Account) {
  // The number of applications and the management fee are taken out here; the company's own list
  // calls mainPost directly and keeps them.
  const { applyCount, managementFee, ...shown } = mainPost(post)
  // Without an account the id is undefined and matches no row: isApply is then 0 and collectId
  // undefined.
  const isOwn = ({ userId, postId }: { userId: number; postId: number }) => userId === account?.id && postId === post.id
  return {
    ...shown,
    isApply: market.applications.some(isOwn) ? 1 : 0,
    collectId: market.savedPosts.find(isOwn)?.id,
  }
}

/**
 * Only crew members leave a trace here. A company's account or a caller without one looks around
 * unrecorded; a company's visits are added in resumeFor.
 */
function visit(account: Account | undefined, companyId: number, postId?: number): void {
  if (account && !account.company) addVisit({ by: 'crew', userId: account.id, companyId, postId })
}

const apply = forCrew(({ account, body }) => {
  const post = postWith(body.jobId)
  // An unknown post and one with status 0 get the same answer.
  if (!post?.status) return refused('该职位已停止招聘')
  if (!crewRecordOf(account).resume) return refused('请先完善简历，再申请职位')
  const { id: userId } = account
  const postId = post.id
  // Rows marked as deleted count as well: a company that has taken an application off its list
  // doesn't open the post to a second one by the same crew member.
  if (market.applications.some((known) => known.userId === userId && known.postId === postId)) {
    return refused('您已申请过该职位')
  }
  // New rows go to the front, as in the saved posts, follows and talents, so the list runs from
  // the newest to the oldest.
  market.applications.unshift({ id: nextId(), userId, postId, time: Date.now() })
  return done('申请成功')
})

const savePostForLater = forCrew(({ account, body }) => {
  const { id: userId } = account
  const post = postWith(body.id)
  // Taking the old row out first serves both directions: saving again replaces it with a new id
  // and time instead of doubling it, and removing needs nothing more.
  const others = market.savedPosts.filter((saved) => saved.userId !== userId || saved.postId !== Number(body.id))
  // The post has to exist only for saving; a row can be removed even if its post can no longer be
  // found.
  if (body.status && !post) return noPost
  market.savedPosts = body.status
    ? [{ id: nextId(), userId, postId: Number(body.id), time: Date.now() }, ...others]
    : others
  return done()
})

const follow = forCrew(({ account, body }) => {
  const company = companyWith(body.companyId)
  // Unlike a saved post, a follow needs its target in both directions: unfollowing an unknown
  // company is refused, too.
  if (!company) return refused('该企业不存在')
  const { id: userId } = account
  const companyId = company.id
  const others = market.follows.filter((row) => row.userId !== userId || row.companyId !== companyId)
  // The status goes through Number, so the text '0' unfollows just as 0 does, and so does anything
  // that isn't a number.
  market.follows = Number(body.status) ? [{ id: nextId(), userId, companyId, time: Date.now() }, ...others] : others
  return done()
})

/**
 * The two directions use different ids: removing goes by collectId, the id of the row in the
 * talent pool, and adding by userResumeId, the id of the resume.
 */
const keepTalent = forCompany((company, { body }) => {
  const companyId = company.id
  // The company is part of the search, so a company can't remove a row of another one by sending
  // its id.
  const crew = market.talents.find((row) => row.id === Number(body.collectId) && row.companyId === companyId)
  if (!body.status) {
    if (!crew) return refused('该简历不在人才库中')
    market.talents = market.talents.filter((row) => row !== crew)
    return done()
  }
  const owner = crews().find(({ resume }) => resume.id === Number(body.userResumeId))?.account
  // Keeping somebody takes the same right as reading the resume: it is published, or its owner has
  // applied to this company.
  if (!owner || !mayReadResume(company, owner)) return refused('该用户的简历已下架或删除')
  const userId = owner.id
  const others = market.talents.filter((row) => row.userId !== userId || row.companyId !== companyId)
  market.talents = [{ id: nextId(), userId, companyId, time: Date.now() }, ...others]
  return done()
})

/** The report's note is JSON text; the description in it is required. */
function hasDescription(note: unknown): boolean {
  // A missing note becomes the text 'undefined', which doesn't parse, and the JSON text 'null' has
  // no property to read; both throw and count as no description.
  try {
    return Boolean(JSON.parse(String(note)).note)
  } catch {
    return false
  }
}
/**
 * Makes the handlers for both kinds of report. It is built on signedIn alone, so companies may
 * report as well as crew members; isThere looks the target up among posts or accounts.
 */
const report = (about: 'post' | 'crew', isThere: (id: number) => unknown) =>
  signedIn(({ account, body }) => {
    // The id comes in jobId for both kinds, even where it is that of a crew member.
    const target = Number(body.jobId)
    if (!isThere(target)) return refused('举报对象不存在')
    if (!hasDescription(body.note)) return refused('请填写您的问题')
    market.reports.push({ userId: account.id, about, target, note: body.note })
    return done('提交成功')
  })

/** The filters of the service family's company list: parts of a text, whatever their case. */
function isWanted(
  company: ReturnType<typeof serviceCompany>,
  owner: number | undefined,
  query: Call['query'],
): boolean {
  // A company has to pass all parameters at once. A key is a field, or a field and a test joined
  // by two underscores: name__icontains=abc looks for abc anywhere in the name.
  return Object.entries(query).every(([key, wanted]) => {
    const [field = '', how] = key.split('__')
    // The owner is handed in separately and compared as text, since query values are texts.
    if (key === 'user') return wanted !== '' && String(owner) === wanted
    const value = company[field as keyof typeof company]
    // A wanted 'true' in whatever case keeps the companies whose field is null, and any other
    // value keeps the rest. An undefined field doesn't count as null.
    if (how === 'isnull') return (value === null) === /^true$/i.test(wanted)
    if (how === 'icontains') return String(value).toLowerCase().includes(wanted.toLowerCase())
    // Of the plain keys only id and status filter, by equality; others, such as ordering, must let
    // every company through.
    return ['id', 'status'].includes(key) ? String(value) === wanted : true
  })
}

const routes = (): Routes => ({
  'GET /image-host/media/companies/:name': ({ params }) => {
    // parseInt stops at the first character that isn't a digit, so a name like '12.svg' leads to
    // company 12. A name without a leading number gives NaN and finds none.
    const company = companyWith(Number.parseInt(params.name ?? '', 10))
    return company && svg(drawHouseFlag(company.id))
  },

  // the staff of companies, as the guarantee has them or as the company pages show them
  'GET /services/api/company_staff/': (call) => guaranteeStaff(call) ?? companyStaff(call),
  'GET /revarad-api/barge/getSailorJobDetail/:id': forCompany((company, { params }) => ({
    code: 200,
    data: resumeFor(company, Number(params.id)),
  })),
  'POST /revarad-api/barge/addCollectUser': keepTalent,

  'POST /revarad-api/barge/getCompanyList': ({ query, body }) => {
    // A missing name becomes an empty text, which every company name includes, so the whole list
    // is answered.
    const word = textOf(body.name)
    return pageOf(market.companies.filter(({ name }) => name.includes(word)).map(mainCompany), query)
  },
  'GET /revarad-api/barge/getCompanyById/:id': ({ params, account }) => {
    const company = companyWith(params.id)
    if (!company) return refused('该企业不存在')
    visit(account, company.id)
    const follows = market.follows.some((row) => row.userId === account?.id && row.companyId === company.id)
    return { code: 200, data: { ...mainCompany(company), isCollect: follows ? 1 : 0 } }
  },
  'GET /revarad-api/barge/getCompanyJobCount/:id': ({ params }) => {
    const company = companyWith(params.id)
    return company ? { code: 200, data: postsOf(company, 1).length } : refused('该企业不存在')
  },
  // the app's address ends with a slash
  'GET /revarad-api/barge/getCompanyByJobList/:id/': ({ params, query }) => {
    // postFor gets no account here: the posts in this list have isApply 0 and no collectId,
    // whoever asks. The detail call below fills them in.
    const company = companyWith(params.id)
    return company
      ? pageOf(
          postsOf(company, 1).map((post) => postFor(post)),
          query,
        )
      : refused('该企业不存在')
  },
  'GET /revarad-api/barge/getCompanyInfo': forCompany((company) => ({ code: 200, data: mainCompany(company) })),
  'GET /revarad-api/barge/getComJobCount': forCompany((company) => ({ code: 200, data: postsOf(company, 1).length })),
  'GET /revarad-api/barge/getComByJobList': forCompany((company, { query }) =>
    pageOf(postsOf(company, 1).map(mainPost), query),
  ),
  'GET /services/api/company/': ({ query }) => {
    // The owner travels beside the shaped company because the user filter needs it, and is dropped
    // again after filtering.
    const found = market.companies
      .map((company) => ({ company: serviceCompany(company), owner: company.owner }))
      .filter(({ company, owner }) => isWanted(company, owner, query))
      .map(({ company }) => company)
    // The array is a new one, so reversing it in place leaves the market's order alone. It has to
    // happen before list gets it, to turn the whole result around.
    if (query.ordering === '-id') found.reverse()
    return list(found, query, 10)
  },

  'GET /revarad-api/barge/getBoatJobDetail/:id': ({ params, account }) => {
    const post = postWith(params.id)
    if (!post) return noPost
    // The visit belongs to the post's company and carries the post's id; a later visit to the
    // company page alone keeps that id.
    visit(account, post.companyId, post.id)
    return { code: 200, data: postFor(post, account) }
  },
  'POST /revarad-api/apply/addJobRecord': apply,
  'POST /revarad-api/barge/addCollectJob': savePostForLater,
  'POST /revarad-api/barge/addFollowCompany': follow,

  'POST /revarad-api/question/common/saveComplaint': report('post', postWith),
  'POST /revarad-api/personal/addUserComplaint': report('crew', accountWith),
})

export const recruitment = (): Routes[] => [routes(), companyPosts()]
