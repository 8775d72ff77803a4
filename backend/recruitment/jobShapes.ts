/** The job market's records as the app reads them: camel case in the main family, underscores in the service family. */

import { type CrewRecord, crewRecordOf } from '../resume/crewRecords.ts'
import type { Account } from '../shared/accounts.ts'
import {
  applicationsFor,
  type Company,
  companyWith,
  isGuaranteed,
  type Post,
  postsOf,
  type Ship,
  shipWith,
} from './jobMarket.ts'

const KINDS = ['', '船东直聘', '船管整派']
const QUALIFICATIONS = ['', '海员外派资质', '劳务派遣资质']

export const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')
export const dayText = (time: number) => timeText(time).slice(0, 10)

const logoOf = ({ id }: Company) => `media/companies/${id}.svg`

function rangeOf({ salaryType, salaryStart, salaryEnd }: Post): string {
  return salaryType && salaryStart ? `${salaryStart}-${salaryEnd}` : ''
}
const moneyOf = (post: Post) => (rangeOf(post) ? `${['', '$', '￥'][post.salaryType]}${rangeOf(post)}` : '电议')

const particularsOf = ({ name, shipType, shipRoute, tonnage, mali, buildDate }: Ship) => ({
  fleetName: name,
  shipType,
  shipRoute,
  tonnage,
  mali,
  buildDate,
})

/** A post with its ship and its company. */
export function mainPost({ time, refreshed, deleted, ...post }: Post) {
  const company = companyWith(post.companyId)
  const ship = shipWith(post.fleetId)
  return {
    ...post,
    ...(ship && particularsOf(ship)),
    money: moneyOf({ time, refreshed, ...post }),
    createDate: timeText(time),
    createdDate: dayText(refreshed),
    companyName: company?.name,
    company_is_zeblun_bao: company && isGuaranteed(company) ? '1' : '0',
    applyCount: applicationsFor(post).length,
  }
}

export function servicePost(post: Post) {
  const company = companyWith(post.companyId)
  const ship = shipWith(post.fleetId)
  return {
    id: post.id,
    job: post.job,
    status: post.status,
    salary_type: post.salaryType,
    salary_start: rangeOf(post) ? Number(post.salaryStart) : null,
    salary_range: rangeOf(post),
    trade_type: /国内|江/.test(ship?.shipRoute ?? '') ? '内贸' : '外贸',
    cert: post.shipLevel,
    cert_ext: '',
    tonnage: Number(ship?.tonnage),
    ship_type: ship?.shipType,
    route_area: ship?.shipRoute,
    build_date: `${ship?.buildDate}-01-01`,
    company: post.companyId,
    company_name: company?.name,
    company_type: company?.type,
  }
}

export const mainCompany = (company: Company) => {
  const { owner, guarantee, type, qualification, ...fields } = company
  return {
    ...fields,
    type: KINDS[type],
    qualification: QUALIFICATIONS[qualification],
    avator: logoOf(company),
    jobCount: postsOf(company, 1).length,
  }
}

/** Captains have been to two of three companies. */
const visitOf = ({ id }: Company) => (id % 3 ? `2026-${String(1 + (id % 11)).padStart(2, '0')}-1${id % 10}` : null)

export const serviceCompany = (company: Company) => ({
  id: company.id,
  name: company.name,
  avator: logoOf(company),
  nature: company.nature,
  ship_type: company.shipType,
  route: company.route,
  province: company.province,
  type: company.type,
  qualification: company.qualification,
  status: 2,
  captain_visits_time: visitOf(company),
  is_zeblun_bao: isGuaranteed(company),
  job_list: postsOf(company, 1).map(servicePost),
})

/** A crew member as companies see one in their lists: without a resume to read, by the name that everybody sees. */
export function crewCard(account: Account, readable = true) {
  const { resume, wishes }: Partial<CrewRecord> = readable ? crewRecordOf(account) : {}
  const name = resume?.name || account.name
  return {
    userId: account.id,
    userName: name,
    name,
    headUrl: resume?.headUrl ?? account.headUrl ?? '',
    age: resume?.age,
    ancestral: resume?.ancestral,
    job: wishes?.at(-1)?.job ?? resume?.level_rank,
    level: resume?.level,
    haveCard: resume?.haveCard,
    aboardInfo: wishes?.at(-1)?.aboardInfo,
  }
}

/** One who has applied for a post stands under its position; the one that is wished for may be another. */
export const applicantCard = (account: Account, { job }: Post) => ({ ...crewCard(account), job })
