/** What the lists of companies have in common. */
import { companyRow } from '@/components/record-rows/rows'
import { openPage } from '@/platform/pageStack'
import { routes } from './routes'
import type { Company } from './types'

/** Captains have seen for themselves how the company treats its crews. */
export const VISITED = '船长走访'
const visited = ({ captain_visits_time }: Company) => (captain_visits_time ? VISITED : '')

export const companyCard = (company: Company, ...tags: string[]) => companyRow(company, [visited(company), ...tags])

/** Its page opens at the first, second or third tab. */
export const openCompany = ({ id }: Company, tabIndex: 1 | 2) => openPage(routes.company, { tabIndex, id })

export const PIECE = 5
export const END = '没有更多数据了'
