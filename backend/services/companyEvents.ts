/** How companies meet crews and students: visits, job fairs, posts of their own, people who answer the phone. */

import { addOwner, type Company, companyOf, companyWith, market } from '../recruitment/jobMarket.ts'
import { serviceCompany, timeText } from '../recruitment/jobShapes.ts'
import type { Account } from '../shared/accounts.ts'
import { pictureUrl } from '../shared/media.ts'
import { type Call, list, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { contactOf, directPosts, fairs } from './companyEventSamples.ts'

/**
 * Serves visits, recruits, sign-ups and company staff from lists held on the server. Companies are
 * looked up in the job market at each request, and visits and recruits whose company has gone are
 * left out of their lists. Sign-ups for visits and fairs share one list and one checking routine,
 * and their number is added to the starting counts when a list is shown. Recruits hold both the
 * school fairs and the companies' own posts; only the posts can be published or deleted here.
 */
const REFUSED = 99999
const DAY = 86_400_000

/**
 * Each kind is also the name of the body field in which its sign-up sends the event's number.
 */
type Kind = 'invite_visit' | 'recruit'
interface SignUp {
  kind: Kind
  event: number
  user: number
  name: string
  card_no: string
}
const signUps = stored('event sign-ups', (): SignUp[] => [])
/**
 * The kind is needed because visits and recruits are numbered separately: visit 3 and recruit 3
 * both exist.
 */
const countOf = (kind: Kind, event: number) => signUps.filter((row) => row.kind === kind && row.event === event).length

/** One company has yet to say how many it can take. */
const invitations = Array.from({ length: 23 }, (_, at) => ({
  id: at + 1,
  company: ((at * 7) % 45) + 1,
  total: at === 16 ? 0 : 20 + ((at * 5) % 4) * 10,
  entries: (at * 11) % 19,
  browse_count: 120 + ((at * 137) % 900),
}))

interface Recruit {
  id: number
  recruit_type: 'social' | 'school'
  title: string
  /** Addresses joined by commas; those of samples are names of pictures */
  image: string
  weight: number
  /**
   * Milliseconds; recruitFor turns it into text under the name creation.
   */
  time: number
  company: number
  /** The account that has published it */
  user?: number
  apply_count: number
}

/** Whoever publishes has an account. */
function ownerOf(id: number): number | undefined {
  const company = companyWith(id)
  return company && (company.owner ?? addOwner(company))
}

const recruits = stored('company recruits', () => {
  const rows: Recruit[] = []
  // The fairs come first, so their numbers are their places in the samples. The condition route
  // counts on this.
  for (const { company, title, signedUp } of fairs) {
    const time = Date.now() - (rows.length + 2) * DAY
    const id = rows.length + 1
    rows.push({ id, recruit_type: 'school', title, image: '', weight: 0, time, company, apply_count: signedUp })
  }
  // Taken from the end, so the first sample gets the highest number and leads among equal weights.
  // Ages fall as numbers rise: with 4 fairs and 13 posts, from 9.1 days down to 0.7.
  for (const { company, text, pictures = [], weight = 0 } of directPosts.toReversed()) {
    rows.push({
      id: rows.length + 1,
      recruit_type: 'social',
      title: text,
      image: pictures.map(pictureUrl).join(','),
      weight,
      time: Date.now() - (fairs.length + directPosts.length - rows.length) * 0.7 * DAY,
      company,
      user: ownerOf(company),
      apply_count: 0,
    })
  }
  return rows
})

/** One page of a list, as the service family answers it. */
const pieceOf = <Row>(rows: Row[], query: Call['query']) => list(rows, query, 10)
/** The others went with their account. */
const isThere = ({ company }: { company: number }) => companyWith(company) !== undefined
const companyShown = (id: number) => {
  const company = companyWith(id)
  return company && serviceCompany(company)
}

/**
 * Shapes a recruit for the app. Addresses that begin with a slash get the server's origin in
 * front, others stay, and the sign-ups made here are added to the starting count.
 */
const recruitFor = ({ time, image, ...recruit }: Recruit, origin: string) => {
  const company = companyWith(recruit.company)
  return {
    ...recruit,
    status: 1,
    image: image
      .split(',')
      .map((address) => (address.startsWith('/') ? origin + address : address))
      .join(','),
    creation: timeText(time),
    company_get: company && serviceCompany(company),
    user_name: company?.linkman,
    user_nickname: company?.linkman,
    user_tel: company?.callNo,
    apply_count: recruit.apply_count + countOf('recruit', recruit.id),
  }
}

function isWanted(recruit: Recruit, { id, user, company, recruit_type, search = '' }: Call['query']): boolean {
  // Query values are text, so the field is turned into text too. A missing or empty filter accepts
  // everything.
  const isGiven = (wanted: string | undefined, value: unknown) => !wanted || wanted === String(value)
  return (
    isGiven(id, recruit.id) &&
    isGiven(user, recruit.user) &&
    isGiven(company, recruit.company) &&
    isGiven(recruit_type, recruit.recruit_type) &&
    `${companyWith(recruit.company)?.name} ${recruit.title}`.includes(search.trim())
  )
}

const texts = ['name', 'school', 'in_school_time'] as const
/**
 * Makes the sign-up handler for one kind of event. isOpen is asked at each request, so an event
 * closes as soon as its company is gone. School and time at school must be filled in but are not
 * kept.
 */
const signUpFor = (kind: Kind, isOpen: (event: number) => boolean) =>
  signedIn(({ account, body }) => {
    const event = Number(body[kind])
    const { name, phone } = body
    // an identity number is the same with a small x
    const card_no = String(body.card_no ?? '').toUpperCase()
    if (!isOpen(event)) return refused('该活动已结束', REFUSED)
    if (texts.some((field) => !String(body[field] ?? '').trim())) return refused('报名信息不完整', REFUSED)
    if (!/^\d{17}[\dX]$/.test(card_no)) return refused('身份证格式不正确', REFUSED)
    if (!/^1[3-9]\d{9}$/.test(phone)) return refused('手机号格式不正确', REFUSED)
    // Either match is enough: an account can't enter two people for one event, nor can one person
    // enter from two accounts.
    const isSame = (row: SignUp) => row.user === account.id || row.card_no === card_no
    if (signUps.some((row) => row.kind === kind && row.event === event && isSame(row))) {
      return refused('您已报名，请勿重复提交', REFUSED)
    }
    signUps.push({ kind, event, user: account.id, name, card_no })
    return { code: 0, msg: '' }
  })

/** Pictures are those that the image host has taken. */
const isUploaded = (address: string) => /^https?:\/\/[^/]+\/image-host\/media\/uploads\/[\w-]+\.\w+$/.test(address)

function publish(account: Account, { title, image }: Call['body']) {
  const company = companyOf(account)
  if (!company) return refused('仅企业用户可以发布直聘', REFUSED)
  const text = String(title ?? '')
  const pictures = String(image ?? '')
  // Pictures alone make a post, and so does text alone.
  if (!text.trim() && !pictures) return refused('请输入发布内容', REFUSED)
  if (text.length > 500) return refused('发布内容不能超过500字', REFUSED)
  // Each address must pass, so a stray comma, which leaves an empty one, is refused as well.
  if (pictures && !pictures.split(',').every(isUploaded)) return refused('图片地址有误，请重新上传', REFUSED)
  // The next number follows the highest, not the length: with 17 recruits and number 5 deleted,
  // the length would give 17 a second time. A new post leads those of weight 0 but stays below the
  // weighted ones.
  recruits.push({
    id: Math.max(...recruits.map(({ id }) => id)) + 1,
    recruit_type: 'social',
    title: text,
    image: pictures,
    weight: 0,
    time: Date.now(),
    company: company.id,
    user: account.id,
    apply_count: 0,
  })
  return { code: 0, msg: '发布成功' }
}

/** Who answers for a company: the one in charge, and somebody of the crewing department. */
function staffOf(company: Company) {
  const person = (id: number, user: number, name: string, position: string, tel: string) => ({
    id,
    name,
    position,
    status: 1,
    company: company.id,
    company_get: serviceCompany(company),
    user,
    user_get: { tel },
  })
  const { id, owner, linkman, callNo } = company
  // The name is borrowed from another entry of the market's list; the remainder keeps the index
  // inside it.
  const colleague = market.companies[(id + 7) % market.companies.length]?.licenseLegal ?? ''
  // One higher than the company's own number, so an ending of 09 becomes 10.
  const second = String(Number(callNo) + 1)
  return [
    person(id * 2, owner ?? -id, linkman, '船员部经理', callNo),
    person(id * 2 + 1, -id - 1000, colleague, '招聘专员', second),
  ]
}

/** The staff of one company. */
export function companyStaff(call: Call) {
  // Looked up before the sign-in check, so an unknown company is refused for anybody.
  const company = companyWith(call.query.company)
  if (!company) return refused('该企业不存在', REFUSED)
  return signedIn(({ query }) => {
    const { user, 'user!': others } = query
    // A given user keeps only that person's row; otherwise "user!" leaves that person out. With
    // neither, both rows pass.
    const rows = staffOf(company).filter((row) =>
      user === undefined ? String(row.user) !== others : String(row.user) === user,
    )
    return pieceOf(rows, query)
  })(call)
}

export const companyEvents = (): Routes => ({
  'GET /services/api/company_inviting_visits/': ({ query }) => {
    // Sorted by the summed count, with the number settling ties so that pages don't overlap.
    // Company details are added only to the rows of the page.
    const rows = invitations
      .filter(isThere)
      .map(({ entries, ...row }) => ({ ...row, entry_count: entries + countOf('invite_visit', row.id) }))
      .sort((a, b) => b.entry_count - a.entry_count || a.id - b.id)
    const { count, results } = pieceOf(rows, query)
    return { count, results: results.map((row) => ({ ...row, company_get: companyShown(row.company) })) }
  },
  'POST /services/api/company_inviting_visits_application/': signUpFor('invite_visit', (event) =>
    invitations.some((row) => row.id === event && isThere(row)),
  ),
  'POST /services/api/company_recruit_application/': signUpFor('recruit', (event) =>
    recruits.some((row) => row.id === event && row.recruit_type === 'school' && isThere(row)),
  ),

  'GET /services/api/company_recruit/': ({ query, origin }) => {
    // Filtering gives a new array, so the sorting below leaves the stored order alone.
    const found = recruits.filter((recruit) => isThere(recruit) && isWanted(recruit, query))
    const { count, results } = pieceOf(
      found.sort((a, b) => b.weight - a.weight || b.id - a.id),
      query,
    )
    return { count, results: results.map((recruit) => recruitFor(recruit, origin)) }
  },
  'POST /services/api/company_recruit/': signedIn(({ account, body }) => publish(account, body)),
  'DELETE /services/api/company_recruit/:id/': signedIn(({ account, params }) => {
    // A post of somebody else and one that doesn't exist get the same refusal. Fairs have no user
    // and can't be deleted this way.
    const at = recruits.findIndex(({ id, user }) => id === Number(params.id) && user === account.id)
    if (at < 0) return refused('只能删除自己发布的招聘', REFUSED)
    // Removed in place, because the other routes hold this same array.
    recruits.splice(at, 1)
    return { code: 0, msg: '删除成功' }
  }),
  'GET /services/api/company_recruit_condition/': ({ query }) => {
    const rows = fairs.map(({ company, condition }, at) => {
      const { linkman = '', callNo = '' } = companyWith(company) ?? {}
      const apply_condition = `<ol>${condition.map((text) => `<li>${text}</li>`).join('')}</ol>`
      // The number equals that of the fair among the recruits, so the app can ask for the
      // conditions with the recruit's number.
      return { id: at + 1, apply_condition, contact: contactOf(linkman, callNo) }
    })
    return pieceOf(
      rows.filter(({ id }) => !query.id || query.id === String(id)),
      query,
    )
  },

  'GET /services/api/get_staff_info/': signedIn(({ account }) => {
    const company = companyOf(account)
    if (!company) return refused('您还不是企业联系人', REFUSED)
    const { avator: company__avator, name: company__name } = serviceCompany(company)
    return { code: 0, data: { company__avator, company__name, name: company.linkman, user__tel: account.phone } }
  }),
})
