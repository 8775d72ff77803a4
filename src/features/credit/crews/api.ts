import { $http } from '@/common/ajax'
import { readList } from '@/common/listReply'
import type { Category } from '@/components/category-panel/categories'
import type { Wanted } from '@/components/paged-list/usePaged'
import type { Certremind, Qualification } from '@/features/resume'
import { settings } from '@/settings'
import type { CrewHeader, CrewSummary, CrewWish } from './types'

interface List<Row> {
  count?: number
  results?: Row[]
}

export const getCrewHeader = (id: string) => $http.get<List<CrewHeader>>('/services/api/user_resume/', { id })

export const getCrewSummary = (id: string) =>
  $http.post<{ data?: List<CrewSummary> }>('/services/api/get_credit_revarad_summary/', { id })

export const makeDocument = (user_id: string) =>
  $http.post<{ path?: string }>(`${settings.imageHost}zeblun/generate_resume_pdf_new/`, { user_id })

export const getCrewService = (user: string) =>
  $http.get<{ data?: (Qualification & { shipBelong?: string })[] }>(`/resume/getUserQualificationList/${user}`)

export const getCrewCertificates = (user: string) =>
  $http.get<{ data?: Certremind[] }>(`/resume/getUserCertremindList/${user}`)

export interface CrewFilters {
  job: string
  user_resume__level: string
  ship_type: string
  route_area: string
}

/** Only those whom the platform recommends, and whose resume is published. */
export const findCrews = (filters: CrewFilters, wanted: Wanted) =>
  $http.get<List<CrewWish>>(
    '/services/api/job_wanted/',
    {
      limit: wanted.size,
      offset: wanted.offset,
      ordering: '-id',
      user_resume__is_recommend: 1,
      user_resume__is_open: true,
      ...filters,
    },
    { noToast: true },
  )

/** The positions of a department, in groups. */
export async function getPositions(name: string): Promise<Category[]> {
  const { rows } = readList<Category>(await $http.get('/services/api/job_content/', { name, parent1__isnull: true }))
  return rows.flatMap(({ children }) => children ?? [])
}
