import { $http, accepted, type CallOptions, done } from '@/common/ajax'
import { withNumbers } from '@/common/numbers'
import { $once, isGone, savedIn } from '@/common/once'
import type { Certremind, JobWanted, Qualification, Resume, ResumeFields, ServiceFields } from './types'

export const getResume = () => withNumbers($http.get<{ data?: Resume | null }>('/resume/getUserResumeInfo'), 'open')
/** Without an `id` it is the user's first. Nobody has two: one that is there after all gets these fields. */
export async function saveResume(
  resume: Partial<ResumeFields> & { id?: string | number; birthday?: string; age?: number; address?: string },
) {
  const known = resume.id ? undefined : await getResume()
  if (known && !done(known)) return known
  return $http.post('/resume/addUserResumeInfo', { ...resume, id: resume.id ?? known?.data?.id }, { patience: 15_000 })
}

/** The rank on the certificate, which the service family keeps. Its reply is the bare record. */
export const getLevelRank = (id: string | number) =>
  $http.get<{ level_rank?: string | null }>(`/services/api/user_resume/${id}/`)
export const saveLevelRank = (id: string | number, level_rank: string) =>
  $http.put(`/services/api/user_resume/${id}/`, { level_rank }, { quiet: true })

export const publishResume = (id: string | number, open: boolean, options?: CallOptions) =>
  $once.post(
    '/resume/updResumeUpDown',
    { id, open },
    { ...options, isDone: async () => (accepted(await getResume()).data?.open === 1) === open },
  )
export const topWish = (id: number) => $http.post('/resume/updResumeTop', { id })
/** Goes along with other deeds: told as a failure, it would be taken for theirs. */
export const saveRemark = (remark: string) => $http.post('/resume/updateUserResumeInfo', { remark }, { quiet: true })

export const getWishes = () => $http.get<{ data?: JobWanted[] | null }>('/resume/getJobWantedList')
export const getWish = (id: string) => $http.get<{ data?: JobWanted | null }>(`/resume/getJobWantedInfo/${id}`)
export const saveWish = (wish: Omit<JobWanted, 'id'> & { id?: string }) =>
  $once.post('/resume/addUserJobWanted', wish, savedIn(getWishes, wish))

export const getSeaService = () => $http.get<{ data?: Qualification[] | null }>('/resume/getQualificationList')
/** With an `id` a record is changed, without one it is new. It holds the fields of a ship, or photos. */
export const saveSeaService = (
  record: { id?: string; userResumeId?: string } & (Partial<ServiceFields> | { seamanBook: string }),
) => $once.post('/resume/addQualification', record, savedIn(getSeaService, record))
export const deleteSeaService = (id: string) =>
  $once.delete(`/resume/delQualification/${id}`, {}, { isDone: () => isGone(getSeaService(), id) })

/** Everything that the seafarers' register has under this identity number, as JSON text. */
export const findCertificates = (idNumber: string, options?: CallOptions) =>
  $http.get<{ data?: { certificateContent?: string } | null }>(
    `/accreditation/getPersonnelInfo/${encodeURIComponent(idNumber)}`,
    undefined,
    options,
  )
export const saveCertificates = (content: object) =>
  $http.post('/accreditation/addCertremind', content, { noToast: true })
export const getCertificates = () => $http.get<{ data?: Certremind[] | null }>('/resume/getCertremindList')
