/** What a resume is worth: four parts, a quarter each. */
import { parseList } from '@/common/json'
import type { Certremind, Qualification } from './types'

/** The parts as they were last reported; one whose reply has yet to come is missing. */
export interface ResumeParts {
  basic?: boolean
  wish?: boolean
  certificates?: boolean
  service?: boolean
}

const names = ['basic', 'wish', 'certificates', 'service'] as const

export const pendingParts = (parts: ResumeParts) =>
  Object.fromEntries(names.map((name) => [name, parts[name] === undefined]))

/** In percent; undefined until all parts are known. */
export function resumeProgress(parts: ResumeParts): number | undefined {
  if (names.some((name) => parts[name] === undefined)) return undefined
  return names.filter((name) => parts[name]).length * 25
}

/** From here on a resume can be published. */
export const ENOUGH = 75

/** Why it can't be published, if it can't. */
export function whyNotPublished(parts: ResumeParts): string | undefined {
  if ((resumeProgress(parts) ?? 0) < ENOUGH || !parts.basic) return '请先完善简历信息'
  return parts.wish ? undefined : '请先完善备注、期望'
}

/** Photos of the service book, and what was typed. */
export function splitService(records: readonly Qualification[]) {
  const isTyped = ({ seamanBook }: Qualification) => !seamanBook
  return {
    typed: records.filter(isTyped),
    photos: records
      .filter((record) => !isTyped(record))
      .map(({ id, seamanBook }) => ({ id, pic: parseList<string>(seamanBook) })),
  }
}

const two = (text = '') => text.padStart(2, '0')

/** Those that still hold on this day, the last one included. */
export function validCertificates(certificates: readonly Certremind[], today: Date): Certremind[] {
  const day = `${today.getFullYear()}-${two(String(today.getMonth() + 1))}-${two(String(today.getDate()))}`
  return certificates.filter(({ expireTime }) => {
    const [, year, month, date] = /(\d{4})-(\d{1,2})-(\d{1,2})/.exec(expireTime ?? '') ?? []
    return year !== undefined && `${year}-${two(month)}-${two(date)}` >= day
  })
}
