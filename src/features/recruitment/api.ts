import { $http, accepted } from '@/common/ajax'
import { withNumbers } from '@/common/numbers'
import { $once, isGone, savedIn } from '@/common/once'
import { videoList } from '@/features/community'
import type { Certremind, JobWanted, Qualification, Resume } from '@/features/resume'
import type { ShipValues } from './shipForms'
import type { Applicant, CompanyRecord, FleetRecord, JobDetail, JobRecord, ListedJob } from './types'

type Id = string | number

export const saveShip = (ship: ShipValues & { id?: string; shipName?: string }) =>
  $once.post('/resume/addFleet', ship, savedIn(getShips, ship))
export const getShip = (id: Id) => $http.get<{ data?: FleetRecord }>(`/resume/getFleetInfo/${id}`)
export const getShips = () => $http.post<{ data?: FleetRecord[] }>('/resume/getFleetList', {})
export const deleteShip = (id: Id) =>
  $once.delete(`/resume/delFleet/${id}`, {}, { isDone: () => isGone(getShips(), id) })
export const getShipCounts = () =>
  $http.get<{ data?: { count?: number; expireCount?: number } }>('/resume/getFleetStatistics')

/** With an `id` a post is changed, without one it is new. */
export const savePost = (post: { id?: Id; status?: number }) =>
  $once.post(
    '/resume/addCompanyJob',
    post,
    savedIn<JobRecord>(() => (post.status === 0 ? getClosedPosts() : getOpenPosts({})), post),
  )
/** A post of the user's own company. */
export const getOwnPost = (id: Id) =>
  withNumbers($http.get<{ data?: JobRecord }>(`/resume/getCompanyJobInfo/${id}`), 'status')
export const getOpenPosts = (filter: object) =>
  $http.post<{ rows?: (JobRecord & { applyCount?: number })[] }>('/resume/getPutOutList', filter)
export const getClosedPosts = () =>
  $http.post<{ rows?: (JobRecord & { company_name?: string; dateInfo?: string })[] }>('/resume/getCloseJobList', {})
export const setPostStatus = (id: Id, status: 0 | 1) =>
  $once.post(
    '/resume/updJobStatus',
    { id, status },
    // sent twice it does no harm: after a silence the next tap needn't wait for the same reply
    { patience: 15_000, isDone: async () => accepted(await getOwnPost(id)).data?.status === status },
  )
export const refreshPost = (id: Id) => $http.post(`/resume/setRefreshJob/${id}`, {}, { patience: 15_000 })
export const deletePost = (id: Id) =>
  $once.delete(
    `/resume/delCompanyJob/${id}`,
    {},
    { isDone: async () => (await isGone(getOpenPosts({}), id)) && (await isGone(getClosedPosts(), id)) },
  )

export const getApplicants = (postId: Id) => $http.get<{ rows?: Applicant[] }>(`/barge/getApplyJobUserList/${postId}`)

/** A resume as a company reads it. */
interface CrewResume extends Partial<Resume> {
  id: number
  userId: number
  jobWanted?: JobWanted
  certremindList?: Certremind[]
  qualificationList?: Qualification[]
  /** The id under which the company keeps it in its talent pool */
  collectId?: number
}
/** Without `data` the user has none, or none that this company may read. */
export const getCrewResume = (userId: Id) =>
  $http.get<{ data?: CrewResume | null }>(`/barge/getSailorJobDetail/${userId}`)
interface KeptCrew {
  status: boolean
  userResumeId: number
  jobWantedId?: number
  collectId?: number
}
/** `isKept`: how a list knows, which shows also those whose resume can't be read any more. */
export const keepCrew = (
  userId: Id,
  crew: KeptCrew,
  isKept = async () => Boolean(accepted(await getCrewResume(userId)).data?.collectId),
) => $once.post('/barge/addCollectUser', crew, { isDone: async () => (await isKept()) === crew.status })

const ALL = 'pageNum=1&pageSize=120'
export const getCompanies = (pageNum: number, pageSize: number, filter: { name?: string } = {}) =>
  $http.post<{ rows?: CompanyRecord[]; total?: number }>(
    `/barge/getCompanyList?pageNum=${pageNum}&pageSize=${pageSize}`,
    filter,
  )
export const getCompany = (id: Id) =>
  withNumbers($http.get<{ data?: CompanyRecord }>(`/barge/getCompanyById/${id}`), 'isCollect')
export const getCompanyPostCount = (id: Id) => $http.get<{ data?: number }>(`/barge/getCompanyJobCount/${id}`)
export const getCompanyPosts = (id: Id) => $http.get<{ rows?: ListedJob[] }>(`/barge/getCompanyByJobList/${id}/?${ALL}`)
export const getOwnCompany = () => $http.get<{ data?: CompanyRecord }>('/barge/getCompanyInfo')
export const getOwnPostCount = () => $http.get<{ data?: number }>('/barge/getComJobCount')
export const getOwnCompanyPosts = () => $http.get<{ rows?: ListedJob[] }>(`/barge/getComByJobList?${ALL}`)
export const followCompany = (companyId: Id, status: 0 | 1) =>
  $once.post(
    '/barge/addFollowCompany',
    { companyId, status },
    { isDone: async () => accepted(await getCompany(companyId)).data?.isCollect === status },
  )

export const getPost = (id: Id) =>
  withNumbers($http.get<{ data?: JobDetail }>(`/barge/getBoatJobDetail/${id}`), 'status', 'isApply')
/** The one address here that a real back end may know by another name. */
export const applyForPost = (jobId: Id) =>
  $once.post(
    '/apply/addJobRecord',
    { jobId },
    { isDone: async () => accepted(await getPost(jobId)).data?.isApply === 1 },
  )
export const keepPost = (
  post: { id: Id; status: boolean; collectId?: number },
  isKept = async () => Boolean(accepted(await getPost(post.id)).data?.collectId),
) => $once.post('/barge/addCollectJob', post, { isDone: async () => (await isKept()) === post.status })

export const reportPost = (jobId: Id | undefined, note: string) =>
  $once.post('/question/common/saveComplaint', { jobId, note })
export const reportCrew = (jobId: Id | undefined, note: string) =>
  $once.post('/personal/addUserComplaint', { jobId, note })

/** Decoration: without them the page is as good. */
export const getCompanyVideos = () => videoList(1, 3, { quiet: true })
