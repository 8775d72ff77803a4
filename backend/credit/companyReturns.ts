/** A crew member and the companies: who asks their crew back, what was thought of them, what was collected. */

import { type Company, companyWith, market, nextId, postsOf, postWith } from '../recruitment/jobMarket.ts'
import { serviceCompany, servicePost, timeText } from '../recruitment/jobShapes.ts'
import { opinions as sampleOpinions } from '../services/companyEventSamples.ts'
import type { Account } from '../shared/accounts.ts'
import { type Call, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { invitationOf, invitingCompanies } from './creditSamples.ts'

/**
 * Answers the calls about companies from a crew member's side: who invites former crew back, what
 * was said of a company, and which companies and posts the caller keeps. Most handlers turn stored
 * rows into pairs of a company and a reply row, so that one helper can search by company name and
 * cut out a page without knowing the row's shape. A company's figures are worked out from the
 * shared evaluations on each call, so a newly posted one counts in the next reply.
 */
interface Evaluation {
  id: number
  user: number
  company: number
  score: number
  is_return: 0 | 1
  tags: string
  content: string
}

/** Those of crew members who have since left the app. */
const earlier = (): Evaluation[] =>
  invitingCompanies().flatMap(({ id: company }) =>
    Array.from({ length: 1 + (company % 3) }, (_, at) => ({
      id: nextId(),
      user: 0,
      company,
      ...(sampleOpinions[(company + at) % sampleOpinions.length] as (typeof sampleOpinions)[number]),
    })),
  )
/**
 * The starting rows come from earlier, which gives each inviting company one to three of them: id
 * 4 gets 1 + 4 % 3 = 2.
 */
const evaluations = stored('company evaluations', earlier)

/**
 * Undefined means that this account has not evaluated the company yet. The first match is enough,
 * because the POST route refuses a second evaluation by the same account.
 */
const opinionOf = (account: Account, company: number) =>
  evaluations.find((row) => row.user === account.id && row.company === company)

function returnsOf(company: Company) {
  const opinions = evaluations.filter((row) => row.company === company.id)
  const sum = opinions.reduce((total, { score }) => total + score, 0)
  const { job_list, ...shown } = serviceCompany(company)
  // The mean score is rounded to one decimal: 5, 4 and 4 give 13 / 3 = 4.33, times 10 and rounded
  // 43, so 4.3. Without evaluations it is 0, which avoids dividing by zero.
  return {
    ...shown,
    evaluation_count: opinions.length,
    recruit_count: postsOf(company, 1).length,
    reflux_index: opinions.length ? Math.round((sum / opinions.length) * 10) / 10 : 0,
    reflux_count: opinions.filter(({ is_return }) => is_return).length,
  }
}

/** The rows of a list that this call asks for. A list of one's own is nobody else's. */
const ownList = (rowsOf: (account: Account) => { company?: Company; row: object }[]) =>
  signedIn(({ account, query }) => {
    // The query holds text, so the id is turned into text for the comparison. A call that names no
    // user is refused too.
    if (query.user !== String(account.id)) return refused('只能查看自己的记录')
    return pieceOf(rowsOf(account), query)
  })

/**
 * The count covers all matches, not just the page: with 25 found, offset 20 and limit 10, five
 * rows come back beside a count of 25. A missing or zero limit gives everything from the offset
 * on.
 */
function pieceOf(all: { company?: Company; row: object }[], { search = '', offset, limit }: Call['query']) {
  const found = all.filter(({ company }) => !search || company?.name.includes(search))
  const start = Number(offset) || 0
  return {
    count: found.length,
    results: found.slice(start, start + (Number(limit) || found.length)).map(({ row }) => row),
  }
}

/**
 * Reads market.follows anew on each call, because removing a follow replaces that array.
 */
const followsOf = (account: Account) => market.follows.filter(({ userId }) => userId === account.id)

/**
 * Evaluations are appended, so reversing puts the newest first. The filter has already made a new
 * array, which keeps the shared list in its order.
 */
const ownEvaluations = ownList((account) =>
  evaluations
    .filter(({ user }) => user === account.id)
    .reverse()
    .flatMap((opinion) => {
      // An evaluation whose company can't be found is dropped here, before paging, so the count
      // leaves it out as well.
      const company = companyWith(opinion.company)
      return company ? [{ company, row: { ...opinion, company_get: returnsOf(company) } }] : []
    }),
)

export const companyReturns = (): Routes => ({
  'POST /services/api/get_my_reflux/': signedIn(({ account, body }) => {
    const companies = invitingCompanies()
    // The action 'reflux' lists every inviting company with its invitation. Any other action lists
    // those that the caller has yet to evaluate, so a company leaves that list once an evaluation
    // is posted.
    const rows =
      body.action === 'reflux'
        ? companies.map((company) => ({
            company,
            row: { id: company.id, ...invitationOf(company), company_get: returnsOf(company) },
          }))
        : companies.filter(({ id }) => !opinionOf(account, id)).map((company) => ({ company, row: returnsOf(company) }))
    return { code: 0, data: pieceOf(rows, body) }
  }),

  // what is said of a company is for everybody to read, but not who says it
  'GET /services/api/company_evaluation/': (call) => {
    const { query } = call
    // A call that names a user, or no company, goes to the caller's own list, which refuses any
    // user but the caller.
    if (!query.company || query.user) return ownEvaluations(call)
    const said = evaluations.filter(({ company }) => String(company) === query.company).toReversed()
    return pieceOf(
      said.map(({ user, ...row }) => ({ row })),
      query,
    )
  },
  'POST /services/api/company_evaluation/': signedIn(({ account, body }) => {
    const company = companyWith(body.company)
    if (!company) return refused('该企业不存在')
    if (opinionOf(account, company.id)) return refused('您已评价过该企业')
    // The comparison is strict, so the text '5' and a score of 4.5 are both refused. This keeps
    // the mean between 1 and 5.
    if (![1, 2, 3, 4, 5].includes(body.score)) return refused('请选择评分')
    const opinion: Evaluation = {
      id: nextId(),
      user: account.id,
      company: company.id,
      score: body.score,
      is_return: body.is_return ? 1 : 0,
      tags: String(body.tags ?? ''),
      content: String(body.content ?? ''),
    }
    evaluations.push(opinion)
    return opinion
  }),

  'GET /services/api/collection_company/': ownList((account) =>
    followsOf(account)
      .toSorted((a, b) => b.id - a.id)
      .flatMap(({ id, companyId }) => {
        const company = companyWith(companyId)
        // 0 stands both for an answer of no and for a company not evaluated yet.
        const is_return = opinionOf(account, companyId)?.is_return ?? 0
        return company ? [{ company, row: { id, company: companyId, is_return, company_get: returnsOf(company) } }] : []
      }),
  ),
  'DELETE /services/api/collection_company/:id/': signedIn(({ account, params }) => {
    const row = followsOf(account).find(({ id }) => String(id) === params.id)
    if (!row) return refused('该收藏不存在')
    // The row was looked up among the caller's own follows, so the id of somebody else's never
    // gets this far.
    market.follows = market.follows.filter((other) => other !== row)
    return { code: 0, msg: '取消收藏成功' }
  }),
  'GET /services/api/collection_job/': ownList((account) =>
    market.savedPosts
      .filter(({ userId }) => userId === account.id)
      .flatMap(({ id, postId, time }) => {
        const post = postWith(postId)
        return post ? [{ row: { id, job: postId, create_date: timeText(time), job_get: servicePost(post) } }] : []
      }),
  ),
})
