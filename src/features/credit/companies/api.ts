import { $http } from '@/common/ajax'
import { type ListReply, type ListRows, readList } from '@/common/listReply'
import { $once, isGone, sameIn } from '@/common/once'
import { ownId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import type { CollectedCompany, CollectedJob, Company, Evaluation, Invitation } from './types'

interface List<Row> {
  count?: number
  results?: Row[]
}

const piece = ({ size, offset }: Wanted) => ({ limit: size, offset })

/** Rows on a company or a post that is no more come with null in its place: they go, too. */
async function existing<Row>(subject: keyof Row, call: Promise<ListReply<Row>>): Promise<ListRows<Row>> {
  const { rows, total } = readList(await call)
  const left = rows.filter((row) => row[subject])
  return { rows: left, total: total && total - rows.length + left.length }
}

export const getInvitations = (search: string, wanted: Wanted) =>
  existing<Invitation>(
    'company_get',
    $http.post('/services/api/get_my_reflux/', { ...piece(wanted), action: 'reflux', search }),
  )

export const getNotEvaluated = (search: string) =>
  $http.post<{ data?: List<Company> }>('/services/api/get_my_reflux/', { action: 'not_evaluated', search })

export const getEvaluations = (search: string, wanted: Wanted) =>
  existing<Evaluation>(
    'company_get',
    $http.get('/services/api/company_evaluation/', {
      user: ownId(),
      ...piece(wanted),
      ordering: '-id',
      search,
    }),
  )

/** Nobody says anything of the same company twice. */
export const evaluate = (opinion: { company: number; score: number }) =>
  $once.post('/services/api/company_evaluation/', opinion, {
    isDone: async () => (await sameIn(getEvaluations('', { page: 1, offset: 0, size: 10 }), opinion))[0],
  })

const COLLECTED = '/services/api/collection_company/'
const findCollected = async (filter: object) =>
  existing<CollectedCompany>('company_get', $http.get(COLLECTED, { user: ownId(), ordering: '-id', ...filter }))
export const searchCollected = (search: string, wanted: Wanted) => findCollected({ ...piece(wanted), search })
export const getCollected = () => findCollected({ limit: 99 })
export const uncollect = (id: number) =>
  $once.delete(`${COLLECTED}${id}/`, {}, { isDone: () => isGone(getCollected(), id) })
export const getCollectedJobs = () =>
  existing<CollectedJob>('job_get', $http.get('/services/api/collection_job/', { user: ownId(), limit: 99 }))
