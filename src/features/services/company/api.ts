import { $http, type ApiResponse } from '@/common/ajax'
import type { ListReply } from '@/common/listReply'
import { $once, sameIn } from '@/common/once'
import { ownId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import type { Company, Condition, Evaluation, Invitation, Recruit, Staff, StaffInfo } from './types'

type Id = string | number
const api = (name: string) => `/services/api/${name}/`
const part = ({ size, offset }: Wanted) => ({ limit: size, offset })

export const getInvitations = (wanted: Wanted) =>
  $http.get<ListReply<Invitation>>(
    api('company_inviting_visits'),
    { ...part(wanted), ordering: '-entry_count,id' },
    { noToast: true },
  )
export const signUp = (path: string, application: object) => $once.post(api(path), application)

export const getFairs = (filter: object) =>
  $http.get<ListReply<Recruit>>(api('company_recruit'), { ordering: '-id', recruit_type: 'school', ...filter })
/** They stand under the fair's own id. */
export const getConditions = (fair: Id) =>
  $http.get<ListReply<Condition>>(api('company_recruit_condition'), { ordering: '-id', id: fair })

/** Posts that companies have published by themselves; an empty word finds all. */
export const getDirectPosts = (wanted: Wanted, filter: { search: string; company?: Id }) =>
  $http.get<ListReply<Recruit>>(api('company_recruit'), {
    recruit_type: 'social',
    status: 1,
    ...filter,
    ordering: '-weight,-id',
    ...part(wanted),
  })
const getOwnPosts = () =>
  $http.get<ListReply<Recruit>>(api('company_recruit'), {
    recruit_type: 'social',
    status: 1,
    user: ownId(),
    ordering: '-id',
    limit: 20,
  })
export async function publishPost(post: { title: string; image: string }): Promise<ApiResponse> {
  const reply = await $once.post(
    api('company_recruit'),
    { status: 1, recruit_type: 'social', ...post },
    { find: () => sameIn(getOwnPosts(), post) },
  )
  // accepted without a message
  return Number(reply.code) === 1 ? { ...reply, code: 0 } : reply
}
export const getStaffInfo = () => $http.get<{ data?: StaffInfo }>(api('get_staff_info'), {}, { noToast: true })

export const getCompanies = (filter: object) => $http.get<ListReply<Company>>(api('company'), filter)
export const getCompany = (id: Id) => getCompanies({ id, limit: 10, offset: 0, ordering: 'id' })
/** `whose` tells the user's own row from all others. */
export const getStaff = (company: Id, whose: 'user' | 'user!', user: Id) =>
  $http.get<ListReply<Staff>>(api('company_staff'), {
    company,
    [whose]: user,
    status: 1,
    fields: 'id,name,position,company_get,user_get',
  })
export const getEvaluations = (company: Id, wanted: Wanted) =>
  $http.get<ListReply<Evaluation>>(api('company_evaluation'), { company, ...part(wanted), ordering: '-id' })
