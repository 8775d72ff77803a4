/** What the back end knows of a crew member: resume, job wishes, sea service, certificates. All features read it here. */
import { type Account, accountsInUse, crewMember } from '../shared/accounts.ts'
import { stored } from '../shared/stored.ts'

/** What a user fills in, through whichever form. */
export const resumeFields = [
  'headUrl',
  'name',
  'sex',
  'marriage',
  'nation',
  'education',
  'ancestral',
  'address',
  'phone',
  'weixinNo',
  'cardNo',
  'birthday',
  'age',
  'school',
  'major',
  'level',
  'haveCard',
  'level_rank',
  'experience',
  'height',
  'weight',
  'shoeSize',
] as const
type Value = string | number | null

export type Resume = { id: number; open: 0 | 1; remark: string; modified: number } & Partial<
  Record<(typeof resumeFields)[number], Value>
>

export const wishFields = [
  'job',
  'salaryType',
  'salaryStart',
  'salaryEnd',
  'shipType',
  'routeArea',
  'tonnage',
  'aboardInfo',
  'special',
] as const
export type JobWish = { id: number; userResumeId: number; modified: number } & Partial<
  Record<(typeof wishFields)[number], Value>
>

export const serviceFields = [
  'shipName',
  'shipowner',
  'shipType',
  'routeArea',
  'tonngue',
  'mali',
  'buildDate',
  'job',
  'aboardDate',
  'disembarkDate',
] as const
/** Either typed, or photos of the service book: then `seamanBook` is the JSON list of their addresses. */
export type SeaService = { id: number; userResumeId: number; seamanBook: string | null } & Partial<
  Record<(typeof serviceFields)[number], Value>
>

/** Its photos; none where it was typed. */
export const picturesOf = ({ seamanBook }: SeaService): string[] => JSON.parse(seamanBook || '[]')

/** A certificate of which the crew member is reminded before it expires. */
export interface Certificate {
  name: string
  certNo: string
  issueTime: string
  expireTime: string
}

export interface Assessment {
  id: number
  basics: object
  time: number
  /** By the field's name, from 0 to 100; none until all questions are answered */
  scores?: Map<string, number>
}

export interface CrewRecord {
  resume?: Resume
  wishes: JobWish[]
  service: SeaService[]
  certificates: Certificate[]
  assessments: Assessment[]
}

const ids = stored('crew record ids', () => ({ last: 400 }))
export const nextId = () => ++ids.last

declare module '../shared/accounts.ts' {
  interface Account {
    crew?: CrewRecord
  }
}
/** Kept with the account, and deleted with it. */
export function crewRecordOf(account: Account): CrewRecord {
  account.crew ??= { wishes: [], service: [], certificates: [], assessments: [] }
  return account.crew
}

/** Everybody who has a resume. */
export const crews = () =>
  accountsInUse().flatMap((account) =>
    account.crew?.resume ? [{ account, record: account.crew, resume: account.crew.resume }] : [],
  )

/** The fields of `names` that the app has sent; whatever else it sends is nobody's business. */
export function pickFields<Name extends string>(names: readonly Name[], body: Record<string, unknown>) {
  const known = names.filter((name) => ['string', 'number'].includes(typeof body[name]) || body[name] === null)
  return Object.fromEntries(known.map((name) => [name, body[name]])) as Partial<Record<Name, Value>>
}

const DAY = 86_400_000

/** Both the day of boarding and the day of leaving count. */
export function withDays(service: SeaService) {
  const { aboardDate, disembarkDate } = service
  const days = Math.round((Date.parse(String(disembarkDate)) - Date.parse(String(aboardDate))) / DAY) + 1
  return { ...service, timeLength: Number.isNaN(days) ? null : days }
}

const snake = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)

/** The resume as the service family writes it. */
export function serviceResume({ resume, wishes }: CrewRecord) {
  const { open, modified, ...fields } = resume as Resume
  const named = Object.fromEntries(Object.entries(fields).map(([name, value]) => [snake(name), value]))
  return {
    ...named,
    is_open: open,
    job_wanted: wishes.at(-1)?.job ?? '',
    modification: new Date(modified).toLocaleString('sv-SE'),
  }
}

const dayText = (inDays: number) => new Date(Date.now() + inDays * DAY).toLocaleDateString('sv-SE')

if (!crewMember.crew) {
  const userResumeId = nextId()
  crewMember.crew = {
    resume: {
      id: userResumeId,
      open: 1,
      remark: '',
      modified: Date.now(),
      headUrl: '/media/crew-portrait.svg',
      name: '陈海波',
      sex: 1,
      marriage: 1,
      nation: '汉族',
      education: '大专',
      ancestral: '浙江省舟山市普陀区',
      phone: crewMember.phone,
      weixinNo: 'haibo_chen',
      cardNo: '330903198806124517',
      birthday: '1988-06-12',
      age: new Date().getFullYear() - 1988,
      school: '舟山群岛航海学院',
      major: '航海驾驶',
      level: '甲类',
      haveCard: 'G证',
      level_rank: '二副',
      experience: '9',
      height: '176',
      weight: '72',
      shoeSize: '42',
    },
    wishes: [
      {
        id: nextId(),
        userResumeId,
        modified: Date.now(),
        job: '二副',
        salaryType: 1,
        salaryStart: '3200',
        salaryEnd: '3600',
        shipType: '散杂货船',
        routeArea: '环球航线',
        tonnage: '5-10万吨',
        aboardInfo: '10天后可上船',
        special: '',
      },
    ],
    service: [
      {
        id: nextId(),
        userResumeId,
        seamanBook: null,
        shipName: '海润67',
        shipowner: '舟山海润船务有限公司',
        shipType: '散杂货船',
        routeArea: '东南亚航海',
        tonngue: '32500',
        mali: '6480',
        buildDate: '2012',
        job: '三副',
        aboardDate: dayText(-900),
        disembarkDate: dayText(-640),
      },
      {
        id: nextId(),
        userResumeId,
        seamanBook: null,
        shipName: '东方晨星',
        shipowner: '远洋船舶管理有限公司',
        shipType: '集装箱船',
        routeArea: '环球航线',
        tonngue: '54600',
        mali: '41200',
        buildDate: '2018',
        job: '二副',
        aboardDate: dayText(-420),
        disembarkDate: dayText(-150),
      },
      {
        id: nextId(),
        userResumeId,
        seamanBook: JSON.stringify(['/media/service-book-1.svg', '/media/service-book-2.svg']),
      },
    ],
    certificates: [
      { name: '海船适任证', certNo: 'AAC110388061', issueTime: dayText(-500), expireTime: dayText(1325) },
      { name: '海员证', certNo: 'A03881245', issueTime: dayText(-700), expireTime: dayText(1125) },
      { name: '健康证', certNo: '3309HB24517', issueTime: dayText(-760), expireTime: dayText(-30) },
    ],
    assessments: [],
  }
}
