/** The back end's catalogue of official banks, sorted into the two tabs. */
import { parseChinaTime, parseTime } from '@/common/dates'
import type { BankRecord } from './types'

export interface CatalogueBank {
  id: number
  name: string
  sub_name?: string
  update_time?: string
  relations?: number[]
}

export interface Rank {
  name: string
  contents_parent1: CatalogueBank[]
}

const SEAGOING = 14
const SHOWN = 18

export function parseCatalogue(content: string | undefined): Rank[][] {
  const ranks = JSON.parse(content || '[]') as Rank[]
  return [ranks.slice(0, SEAGOING), ranks.slice(SEAGOING, SHOWN)]
}

/** Where a bank stands within its tab; an inland rank counts before a seagoing one, a later one before an earlier. */
export function positionOf(tabs: Rank[][], bankId: string): number | undefined {
  const positions = tabs.flatMap((ranks) => ranks.map((rank, position) => ({ rank, position })))
  return positions.findLast(({ rank }) => rank.contents_parent1.some(({ id }) => String(id) === bankId))?.position
}

/** Whether a downloaded bank lacks something that the back end has: a later change, or what failed to arrive. */
export function isOutdated(
  updateTime: string | undefined,
  bank: Pick<BankRecord, 'downloadTime' | 'downloadedAt' | 'incomplete'> | undefined,
): boolean {
  const downloaded = bank?.downloadedAt ?? parseTime(bank?.downloadTime)?.getTime() ?? Number.NaN
  return Boolean(bank?.incomplete) || parseChinaTime(updateTime) > downloaded
}
