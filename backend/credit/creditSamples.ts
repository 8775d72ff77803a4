/** The sample crew's credit, and what companies write to those who once sailed with them. */

import { type Company, market } from '../recruitment/jobMarket.ts'
import { crews, nextId } from '../resume/crewRecords.ts'
import { crewMember } from '../shared/accounts.ts'

/** A name in ink, turned as it was written: with the phone held sideways. */
const signature = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="350" viewBox="0 0 120 350"><path d="M92 30q-60 20-68 6t40-4 20 46-50 20M96 120q-70 4-74 12t60 20-58 30M90 210q-40-14-62 4t56 22-52 30 60 30" fill="none" stroke="#000" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/></svg>',
)}`

const ships = [
  ['安平1', '散杂货船', '国内航线', '1-2万吨'],
  ['长风9', '散杂货船', '环球航线', '5-10万吨'],
  ['新程68', '集装箱船', '中日韩航线', '1-2万吨'],
  ['清源6', '化学品船', '东南亚航海', '1-2万吨'],
] as const

const dayText = (daysAgo: number) => new Date(Date.now() - daysAgo * 86_400_000).toLocaleDateString('sv-SE')

/** They have been through it all. The crew member whose password is known has it before him. */
export function verifySampleCrew(): void {
  const others = crews().filter(({ account }) => account !== crewMember && !account.credit)
  for (const [at, { account, record, resume }] of others.entries()) {
    const [shipName, shipType, routeArea, tonnage] = ships[at % ships.length] as (typeof ships)[number]
    account.credit = {
      card: { front: '', back: '' },
      portalAccount: account.phone,
      letter: { signature, date: dayText(20 + at * 9) },
    }
    Object.assign(record.wishes.at(-1) ?? {}, { shipType, routeArea, tonnage })
    record.certificates.push({
      name: '海船适任证',
      certNo: `AAC2${at * 7919 + 10_000_000}`,
      issueTime: dayText(600),
      expireTime: dayText(-1225),
    })
    record.service.push({
      id: nextId(),
      userResumeId: resume.id,
      seamanBook: null,
      shipName,
      shipowner: market.companies[at + 3]?.name ?? '',
      shipType,
      routeArea,
      tonngue: 12_400 + at * 9300,
      mali: 7860,
      buildDate: '2013',
      job: record.wishes.at(-1)?.job,
      aboardDate: dayText(420 + at * 12),
      disembarkDate: dayText(130 + at * 12),
    })
  }
}

const invitations = [
  '诚邀老同事回船：二副、值班水手各一名，续聘资历奖金照发',
  '下月交接班，大管轮一名，曾在本公司服务的优先',
  '新接一条散货船，欢迎曾一起出海的甲板部同事回流',
  '返聘三管轮，合同期6±2个月，上船前报销体检费',
]

/** The companies that ask their former crew to come back. */
export const invitingCompanies = (): Company[] => market.companies.slice(0, 12)

export const invitationOf = (company: Company) => ({
  title: invitations[company.id % invitations.length],
  creation: `${dayText(company.id * 2)} 09:30:00`,
  user_name: company.linkman,
  user_tel: company.callNo,
})
