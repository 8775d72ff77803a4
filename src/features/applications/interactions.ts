/** Who has looked at whom: the lists of a crew member, and those of a company. */
import type { ApiResponse } from '@/common/ajax'
import { companyRow, personRow, type RecordFacts } from '@/components/record-rows/rows'
import { openCompany, openResume } from '@/features/recruitment/routes'
import { getInterestedCompanies, getInterestedCrew, getVisitedCrew, getVisitingCompanies, getVisitingCrew } from './api'
import type { CompanyInteraction, CrewInteraction } from './types'

/**
 * One shape for companies and crew members, so that a page can draw either and just call `open`.
 */
export interface InteractionRow {
  id: string
  facts: RecordFacts
  note?: string
  date?: string
  open: () => unknown
}
export interface InteractionTab {
  id: number
  name: string
  load: (page: number, size: number) => Promise<ApiResponse<{ rows?: InteractionRow[]; total?: number }>>
}

/**
 * The type of the raw row stays inside this function: `load` and `show` must agree on it, but the
 * finished tab no longer mentions it. So tabs of companies and of crew members fit the same type.
 */
function tab<Row>(
  id: number,
  name: string,
  load: (page: number, size: number) => Promise<ApiResponse<{ rows?: Row[]; total?: number }>>,
  show: (row: Row) => InteractionRow,
): InteractionTab {
  return {
    id,
    name,
    // `total` and any refusal pass through untouched; a reply without rows stays without them.
    load: async (page, size) => {
      const reply = await load(page, size)
      return { ...reply, rows: reply.rows?.map(show) }
    },
  }
}

/**
 * The company's id alone tells the rows apart here, unlike the joined id of a crew member.
 */
const company = (row: CompanyInteraction): InteractionRow => ({
  id: String(row.companyId),
  facts: companyRow(row, ['船东直招'], row.jobCount),
  open: () => openCompany(row.companyId),
})

/** `note` tells what happened; `job` is what the crew member does. */
const crew =
  (note: (row: CrewInteraction) => string, job: (row: CrewInteraction) => string | undefined = (row) => row.job) =>
  (row: CrewInteraction): InteractionRow => ({
    // somebody can stand here once for each post
    id: [row.userId, row.job, row.browseJob, row.createDate].join(),
    facts: personRow({ ...row, job: job(row) }),
    note: note(row),
    date: row.createDate,
    // Goes by `userId`, as the joined `id` is only good for telling rows apart.
    open: () => openResume(row.userId),
  })

/**
 * The ids start from 0 in each group and match the tab's place in it. In the first company tab
 * `job` is the post that was looked at and goes into the note, so the person's own job is read
 * from `userJob`; the other two keep the default, `job`, and the second takes the post from
 * `browseJob`.
 */
export const interactions = {
  crew: [tab(0, '对我感兴趣', getInterestedCompanies, company), tab(1, '看过我', getVisitingCompanies, company)],
  company: [
    tab(
      0,
      '对我感兴趣',
      getInterestedCrew,
      crew(
        ({ job }) => `查看了您的${job ?? ''}职位`,
        ({ userJob }) => userJob,
      ),
    ),
    tab(
      1,
      '看过我',
      getVisitingCrew,
      crew(({ browseJob }) => `查看了您的${browseJob ?? ''}职位`),
    ),
    tab(
      2,
      '我看过',
      getVisitedCrew,
      crew(() => '查看过他的简历'),
    ),
  ],
}
