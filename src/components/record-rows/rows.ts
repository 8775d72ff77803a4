/** What `RecordRow` shows of the app's records: `<RecordRow v-bind="jobRow(job)" />`. */
import { clamp } from '@/common/filters'
import { formerPrice, money } from '@/common/money'
import { currencyOf } from '@/components/salary-sheet/salary'

type Shown = string | number | null | undefined

export interface RecordFacts {
  title?: Shown
  /** Beside the title */
  tags?: Shown[]
  /** At the right of the title */
  value?: Shown
  /** There as well: how far it is */
  status?: string
  /** One line, with thin dividers */
  facts?: Shown[]
  /** A line each */
  lines?: string[]
  price?: string
  oldPrice?: string
  /** What the picture is of; without it there is none */
  kind?: 'person' | 'company' | 'school' | 'goods'
  picture?: string | null
}

const isMissing = (value: Shown) => value === undefined || value === null || value === ''
export const withUnit = (value: Shown, unit: string) => (isMissing(value) ? '' : `${value}${unit}`)

/** The one way to write a salary. Some records carry the range as a finished text. */
export function salaryText(type: Shown, start: Shown, end: Shown, range: Shown = `${start}-${end ?? ''}`): string {
  const currency = currencyOf(type)
  return currency && !isMissing(start) ? `${currency}${range ?? ''}` : '电议'
}

/** A ship in four facts; the date of its building may be a whole date. */
export const shipLine = (tonnage: Shown, type: Shown, route: Shown, built: Shown): Shown[] => [
  withUnit(tonnage, '吨'),
  type,
  route,
  withUnit(String(built ?? '').slice(0, 4), '年建造'),
]

export interface JobRecord {
  job?: Shown
  shipLevel?: Shown
  salaryType?: Shown
  salaryStart?: Shown
  salaryEnd?: Shown
  tonnage?: Shown
  shipType?: Shown
  shipRoute?: Shown
  buildDate?: Shown
}
export const jobRow = (job: JobRecord): RecordFacts => ({
  title: job.job,
  tags: [job.shipLevel],
  value: salaryText(job.salaryType, job.salaryStart, job.salaryEnd),
  facts: shipLine(job.tonnage, job.shipType, job.shipRoute, job.buildDate),
})

/** The same post as the back end's service family writes it. */
export interface ServiceJob {
  job?: Shown
  trade_type?: Shown
  cert?: Shown
  cert_ext?: Shown
  salary_type?: Shown
  salary_start?: Shown
  salary_range?: Shown
  tonnage?: Shown
  ship_type?: Shown
  route_area?: Shown
  build_date?: Shown
}
export const serviceJobRow = (job: ServiceJob): RecordFacts => ({
  title: job.job,
  tags: [job.trade_type, job.cert, job.cert_ext],
  value: salaryText(job.salary_type, job.salary_start, '', job.salary_range),
  facts: shipLine(job.tonnage, job.ship_type, job.route_area, job.build_date),
})

/** A crew member, as companies see one: the position leads. */
export interface CrewMember {
  job?: Shown
  level?: Shown
  haveCard?: Shown
  name?: Shown
  age?: Shown
  ancestral?: Shown
  aboardInfo?: Shown
  headUrl?: string | null
}
export const personRow = (person: CrewMember): RecordFacts => ({
  title: person.job,
  tags: [person.level, person.haveCard],
  facts: [person.name, withUnit(person.age, '岁'), person.ancestral, person.aboardInfo],
  kind: 'person',
  picture: person.headUrl,
})

export interface Company {
  name?: Shown
  avator?: string | null
}
/** The tags differ from list to list. `jobs` counts the posts that are open. */
export const companyRow = (company: Company, tags: Shown[] = [], jobs?: Shown): RecordFacts => ({
  title: company.name,
  tags,
  facts: [withUnit(jobs, '个职位正在招聘中')],
  kind: 'company',
  picture: company.avator,
})

export interface Goods {
  name?: Shown
  /** Edition, size, colour: whatever tells it from the like */
  particulars?: Shown
  /** What it costs, and what it cost */
  priceVip?: Shown
  price?: Shown
  icon?: string | null
}
export const goodsRow = (goods: Goods): RecordFacts => ({
  title: goods.name,
  facts: [isMissing(goods.particulars) ? '' : `规格：${clamp(goods.particulars, 6)}`],
  price: money(goods.priceVip),
  oldPrice: formerPrice(goods.priceVip, goods.price),
  kind: 'goods',
  picture: goods.icon,
})

/** `lines` are the order's own, as `订单编号：…`; they are never cut. */
export const orderRow = (title: Shown, status: string, lines: string[], amount?: Shown): RecordFacts => ({
  title,
  status,
  lines,
  price: money(amount),
})
