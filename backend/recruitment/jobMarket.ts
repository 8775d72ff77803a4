/**
 * Companies, their ships and posts, and who has to do with whom: applications, saved posts, saved crew members, follows,
 * visits, reports. Whatever can be counted or worked out is stored nowhere. All features read and change it here.
 */

import { crewRecordOf, nextId as nextCrewId } from '../resume/crewRecords.ts'
import { type Account, addAccount, crewMember, findAccount, whenDeleted } from '../shared/accounts.ts'
import { stored } from '../shared/stored.ts'
import { sampleCompanies, sampleCrew, sampleFleet } from './jobSamples.ts'

/** What a company registers for the guarantee of agency fees. */
export interface GuaranteeSignUp {
  business_license: string
  address: string
  email: string
  /** Of the account that the fees go to */
  name: string
  bank: string
  bank_no: string
  linkman: string
  call_no: string
  legal_card_no: string
  time: number
}

export interface Company {
  id: number
  name: string
  city: string
  province: string
  /** From 1, in the dictionary's company kinds */
  type: 1 | 2
  /** From 1, in the dictionary's qualifications; 0: the company has none */
  qualification: 0 | 1 | 2
  scale: string
  nature: string
  shipType: string
  route: string
  introduce: string
  address: string
  licenseLegal: string
  licenseCapital: string
  legalCardNo: string
  licenseDate: string
  linkman: string
  callNo: string
  guarantee?: GuaranteeSignUp
  /** The account that speaks for it; the sample companies besides the first have none */
  owner?: number
}

/** What a company has deleted is off its own lists; crew members keep what they have applied for or saved. */
interface Deletable {
  deleted?: true
}

export interface Ship extends Deletable {
  id: number
  companyId: number
  name: string
  shipType: string
  shipRoute: string
  tonnage: string
  mali: string
  buildDate: string
  /** Crew members on board, and those whose contract ends soon */
  currentCount: number
  expireCount: number
}

export interface Post extends Deletable {
  id: number
  companyId: number
  fleetId: number
  job: string
  shipLevel: string
  salaryType: 0 | 1 | 2
  salaryStart: string
  salaryEnd: string
  salaryUnit: string
  aboardAddress: string
  other: string
  status: 0 | 1
  welfare: string
  managementFee: number
  time: number
  /** The lists begin with the post that was refreshed last */
  refreshed: number
}

/** A crew member and a post: an application, or a post kept for later. */
export interface PostLink extends Deletable {
  id: number
  userId: number
  postId: number
  time: number
}
/** A crew member and a company: who follows, who was kept in the talent pool. */
interface CompanyLink {
  id: number
  userId: number
  companyId: number
  time: number
}
/** The crew member has looked at the company or its post, or the company at the resume. */
export interface Visit extends CompanyLink {
  by: 'crew' | 'company'
  postId?: number
}
export interface Report {
  userId: number
  about: 'post' | 'crew'
  target: number
  note: string
}

function makeMarket() {
  const companies = sampleCompanies()
  return {
    last: 1000,
    companies,
    ...sampleFleet(companies, Date.now()),
    applications: [] as PostLink[],
    savedPosts: [] as PostLink[],
    follows: [] as CompanyLink[],
    talents: [] as CompanyLink[],
    visits: [] as Visit[],
    reports: [] as Report[],
  }
}
export const market = stored('job market', makeMarket)
export const nextId = () => ++market.last

export const companyWith = (id: unknown) => market.companies.find((company) => company.id === Number(id))
export const shipWith = (id: unknown) => market.ships.find((ship) => ship.id === Number(id))
export const postWith = (id: unknown) => market.posts.find((post) => post.id === Number(id))

/** The sample platform checks a sign-up quickly. */
const REVIEW = 60_000
/** Whether the company guarantees the agency fee: everybody learns it here, the company itself, too. */
export const isGuaranteed = ({ guarantee }: Company) => guarantee !== undefined && Date.now() - guarantee.time > REVIEW

/** The company that a company's account speaks for. */
export function companyOf(account: Account): Company | undefined {
  return account.company ? market.companies.find(({ owner }) => owner === account.id) : undefined
}

/** Whether the company has this ship or post. */
export const owns = <Thing extends Ship | Post>({ id }: Company, thing: Thing | undefined): thing is Thing =>
  thing?.companyId === id && !thing.deleted

/** The ones refreshed last come first. */
export const postsOf = (company: Company, status?: 0 | 1): Post[] =>
  market.posts
    .filter((post) => owns(company, post) && (status === undefined || post.status === status))
    .sort((a, b) => b.refreshed - a.refreshed)

/** As the company has them. */
export const applicationsFor = ({ id }: Pick<Post, 'id'>): PostLink[] =>
  market.applications.filter(({ deleted, postId }) => !deleted && postId === id)
/** The applications for all posts of the company. */
export const applicationsAt = (company: Company): PostLink[] =>
  market.applications.filter(({ deleted, postId }) => !deleted && owns(company, postWith(postId)))

/** A company goes with its account, and with it what it offers. */
whenDeleted((account) => {
  const own = companyOf(account)
  market.posts = market.posts.filter(({ companyId }) => companyId !== own?.id)
  market.ships = market.ships.filter(({ companyId }) => companyId !== own?.id)
  market.companies = market.companies.filter((company) => company !== own)

  const staysFor = ({ userId }: { userId: number }) => userId !== account.id
  const stays = (link: CompanyLink) => staysFor(link) && link.companyId !== own?.id
  const isThere = (link: PostLink) => staysFor(link) && postWith(link.postId)
  market.applications = market.applications.filter(isThere)
  market.savedPosts = market.savedPosts.filter(isThere)
  market.follows = market.follows.filter(stays)
  market.talents = market.talents.filter(stays)
  market.visits = market.visits.filter(stays)
})

/** Remembers a visit; of several the last one counts. */
export function addVisit(visit: Omit<Visit, 'id' | 'time'>, time = Date.now()): void {
  const isSame = (other: Visit) =>
    other.by === visit.by && other.userId === visit.userId && other.companyId === visit.companyId
  const known = market.visits.find(isSame)
  market.visits = market.visits.filter((other) => other !== known)
  market.visits.unshift({ ...visit, postId: visit.postId ?? known?.postId, id: nextId(), time })
}

/** Nobody has the numbers that sample companies are called at; a company signs in with one that could be. */
export function addOwner(company: Company): number {
  company.owner = addAccount(company.callNo.replace(/^120/, '139'), { name: company.name, company: true }).id
  return company.owner
}

if (!market.companies[0]?.owner) {
  const [own, second, third] = market.companies as [Company, Company, Company]
  own.owner = findAccount('13900000000')?.id
  // more to try both sides with: they sign in by an SMS code
  for (const company of market.companies.slice(1, 4)) {
    addOwner(company)
  }

  const ago = (hours: number) => Date.now() - hours * 3_600_000
  const apply = (userId: number, postId: number, hoursAgo: number) =>
    market.applications.unshift({ id: nextId(), userId, postId, time: ago(hoursAgo) })

  for (const [at, { applied, job, aboardInfo, born, ...fields }] of sampleCrew.entries()) {
    const account = addAccount(`136000002${String(at).padStart(2, '0')}`, { name: fields.name })
    const resumeId = nextCrewId()
    const record = crewRecordOf(account)
    const age = new Date().getFullYear() - born
    const modified = Date.now()
    record.resume = { id: resumeId, open: 1, remark: '', modified, phone: account.phone, age, ...fields }
    record.wishes.push({ id: nextCrewId(), userResumeId: resumeId, modified, job, aboardInfo, salaryType: 0 })
    for (const [place, postId] of applied.entries()) apply(account.id, postId, 30 - at * 5 - place * 2)
    addVisit({ by: 'crew', userId: account.id, companyId: own.id, postId: applied[0] }, ago(30.1 - at * 5))
  }

  const { id: userId } = crewMember
  const [wanted, kept] = market.posts.filter(({ companyId, status }) => companyId !== own.id && status)
  if (wanted) apply(userId, wanted.id, 20)
  if (kept) market.savedPosts.push({ id: nextId(), userId, postId: kept.id, time: Date.now() })
  market.follows.push({ id: nextId(), userId, companyId: second.id, time: Date.now() })
  market.talents.push({ id: nextId(), userId, companyId: third.id, time: Date.now() })
  for (const { id: companyId } of [second, third]) addVisit({ by: 'company', userId, companyId })
}

/** A company reads a resume that is published, or that came to it with an application. */
export const mayReadResume = (company: Company, account: Account): boolean =>
  crewRecordOf(account).resume?.open === 1 || applicationsAt(company).some(({ userId }) => userId === account.id)
