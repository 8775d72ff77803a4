/** A post as the form holds it, and what is sent of it. */
import { currencyOf, type Salary, storedKind } from '@/components/salary-sheet/salary'
import type { FleetRecord, JobRecord } from './types'

export interface PostValues extends Salary {
  fleetId: string
  job: string
  shipLevel: string
  /** The width of the range; null where its ends are no numbers */
  salary: string | number | null
  salaryUnit: string
  aboardAddress: string
  other: string
}

export const emptyPost: PostValues = {
  fleetId: '',
  job: '',
  shipLevel: '',
  salaryType: 0,
  salaryStart: '',
  salaryEnd: '',
  salary: '0',
  salaryUnit: '电议',
  aboardAddress: '',
  other: '',
}

function widthOf({ salaryStart, salaryEnd }: Pick<Salary, 'salaryStart' | 'salaryEnd'>): number | null {
  const width = Number(salaryEnd) - Number(salaryStart)
  return Number.isNaN(width) ? null : width
}

/** What a choice of the salary changes; negotiable, a range chosen before stays with the post and is shown nowhere. */
export function chosenSalary(choice: Pick<Salary, 'salaryType'> & Partial<Salary>): Partial<PostValues> {
  const { salaryType, salaryStart = '', salaryEnd = '' } = choice
  if (!salaryType) return { salaryType }
  const salaryUnit = currencyOf(salaryType)
  return { salaryType, salaryStart, salaryEnd, salary: widthOf({ salaryStart, salaryEnd }), salaryUnit }
}

/** What a stored post gives the form. */
export function postValues(post: JobRecord): Partial<PostValues> {
  const { job, shipLevel, salaryUnit = '', aboardAddress, other } = post
  const ends = { salaryStart: post.salaryStart ?? '', salaryEnd: post.salaryEnd ?? '' }
  const salaryType = storedKind(post.salaryType)
  const texts = { aboardAddress: aboardAddress ?? '', other: other ?? '' }
  return { job, shipLevel, salaryType, salaryUnit, ...ends, salary: widthOf(ends), ...texts }
}

/** A post carries a copy of its ship's data. */
const particularsOf = ({ buildDate, mali, shipRoute, shipType, tonnage }: FleetRecord | JobRecord) => ({
  buildDate,
  mali,
  shipRoute,
  shipType,
  tonnage,
})

export const newPost = ({ fleetId: _, ...values }: PostValues, ship: FleetRecord) => ({
  ...values,
  ...particularsOf(ship),
  status: 1,
})

/** Changes what the form shows; whether the post is open is for another page. */
export function changedPost({ fleetId: _, ...values }: PostValues, post: JobRecord) {
  const noSalary = { salary: '', salaryStart: '', salaryEnd: '', salaryUnit: '' }
  return {
    ...values,
    ...(!values.salaryType && noSalary),
    ...particularsOf(post),
    status: post.status,
    fleetId: post.fleetId,
    name: post.fleetName,
  }
}

/** The back end writes a text here; a number says something else. */
export const isGuaranteed = (post: { company_is_zeblun_bao?: unknown }): boolean => post.company_is_zeblun_bao === '1'
