/*
 * Holds the back-end calls behind the lists of applications, saved posts, followed companies,
 * talents, visits, notices and training offers. Small factories take a path and return the
 * function that pages call: `list` posts a filter and gets up to 1200 rows, `count` asks quietly
 * for the number alone, and `interactions` goes page by page. The removals hand over a callback
 * that fetches the list again with an empty filter and looks for the entry by its id, so the
 * getter must be that of the list the entry stands in.
 */
import { $http } from '@/common/ajax'
import { withNumbers } from '@/common/numbers'
import { $once, isGone } from '@/common/once'
import { keepCrew, keepPost } from '@/features/recruitment'
import { settings } from '@/settings'
import type {
  CollectedJob,
  CompanyInteraction,
  CrewInteraction,
  FollowedCompany,
  JobApplication,
  Notice,
  ReceivedApplication,
  TalentPoolEntry,
} from './types'

/** All rows at once: nobody has more. */
const list =
  <Row>(path: string) =>
  (filter: object) =>
    withNumbers($http.post<{ rows?: Row[] }>(`${path}?pageNum=1&pageSize=1200`, filter), 'status')

type Count = { data?: number }
/** Decoration: a list is as good without it. */
const count = (path: string) => (filter: object) => $http.post<Count>(path, filter, { quiet: true })

/**
 * Nothing is sent here: `list` only binds the path, and each call with a filter posts anew. That
 * is why `deleteApplication` can call the same getter again for its check.
 */
export const getApplied = list<JobApplication>('/apply/getApplyJobList')
export const countApplied = count('/apply/getApplyCount')
export const getSaved = list<CollectedJob>('/apply/getCollectJobList')
export const countSaved = count('/apply/getCollectCount')
export const getFollowed = list<FollowedCompany>('/apply/getConcernCompanyList')
/**
 * Unlike the other counts this is a GET and takes no filter.
 */
export const countFollowed = () => $http.get<Count>('/apply/getConcernCount', undefined, { quiet: true })
export const getReceived = list<ReceivedApplication>('/apply/getCompanyJobRecordList')
export const countReceived = count('/apply/getCompanyJobRecordCount')
export const getTalents = list<TalentPoolEntry>('/apply/getCompanyTalentList')
export const countTalents = count('/apply/getCompanyTalentCount')

/** By the post's id for a crew member, by the application's for a company: as their lists have it. */
export const deleteApplication = (id: number, from: typeof getApplied | typeof getReceived) =>
  $once.delete(`/apply/delJobRecord/${id}`, {}, { isDone: () => isGone(from({}), id) })
/**
 * Two ids are at work: the post is named by `jobId`, while the list is searched by the row's own
 * `id`. The callback negates `isGone`, the reverse of `isDone` in `deleteApplication`, so the two
 * can't be swapped.
 */
export const dropSaved = ({ id, jobId, collectId }: CollectedJob) =>
  keepPost({ id: jobId, status: false, collectId }, async () => !(await isGone(getSaved({}), id)))
/**
 * Here the row's `id` goes out as `userResumeId` and also serves to find the entry in the list;
 * `userId` names the person.
 */
export const dropTalent = ({ id, userId, jobWantedId, collectId }: TalentPoolEntry) =>
  keepCrew(
    userId,
    { status: false, userResumeId: id, jobWantedId, collectId },
    async () => !(await isGone(getTalents({}), id)),
  )

/**
 * Page and size travel in the address, and the reply's `total` is passed on beside the rows.
 */
const interactions =
  <Row>(path: string) =>
  (pageNum: number, pageSize: number) =>
    $http.get<{ rows?: Row[]; total?: number }>(`${path}?pageNum=${pageNum}&pageSize=${pageSize}`)

export const getInterestedCompanies = interactions<CompanyInteraction>('/barge/getIntentionCompanyList')
export const getVisitingCompanies = interactions<CompanyInteraction>('/barge/getViewCompanyList')
export const getInterestedCrew = interactions<CrewInteraction>('/barge/getIntentionUserList')
export const getVisitingCrew = interactions<CrewInteraction>('/barge/getViewCompanyUserList')
export const getVisitedCrew = interactions<CrewInteraction>('/barge/getViewUserList')

/**
 * Highest id first, and no more than 999 notices.
 */
export const getNotices = (notice_type: string) =>
  $http.get<{ results?: Notice[] }>('/services/api/notice/', { ordering: '-id', limit: 999, notice_type })

export interface TrainingOffer {
  id: number
  name: string
  left_quota: number
  price: number | string
  school?: { name: string; logo?: string | null } | null
  end_time: string
}
/**
 * The seven offers with the highest ids. The address is built on `legacyHost`, and `noAuth` is set
 * for this call alone in the file.
 */
export const getTrainingOffers = () =>
  $http.get<{ results?: TrainingOffer[] }>(
    `${settings.legacyHost}zeblun/commoditybusinessmodel/`,
    {
      train_type: 2,
      end_time__gte: '2022-04-13 00:00:00',
      type_commodity_business: 2,
      limit: 7,
      offset: 0,
      status: 1,
      ordering: '-id',
    },
    { noAuth: true },
  )
