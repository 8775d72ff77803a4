/** What students ask of the back end. */

import { $http, accepted, type CallOptions } from '@/common/ajax'
import { $once } from '@/common/once'
import { userId } from '@/common/session'
import { getUserProfile, saveUserProfile } from '@/common/userApi'
import type { Wanted } from '@/components/paged-list/usePaged'
import { paging } from './api'
import {
  type List,
  type Membership,
  MembershipStatus,
  type SchoolClass,
  type StudentPaper,
  type TeacherRecord,
} from './types'

const teachers = '/services/api/teachers'

/**
 * The sign-in can change before the reply comes; `StudentProfile.test.ts` expects that nothing
 * more is sent then.
 */
export const checkCode = (phone: string, code: string) =>
  $http.post('/services/api/qlsms/check', { phone, code }, { showLoading: true, noAuth: true, noToast: true })

/** How a student is called: in the user's profile, or in one class. */
export interface StudentName {
  name: string
  /**
   * The same number is called `no` in a membership, so it has to be renamed on the way to a class.
   */
  student_no: string
}
export const getProfile = () => getUserProfile<StudentName>()
export const saveProfile = (data: StudentName, options?: CallOptions) => saveUserProfile(data, options)

/**
 * The row's `id` is what `saveNameInClass` needs, so this has to be read first.
 */
export const getNameInClass = (classes: string) =>
  $http.get<List<Pick<Membership, 'id' | 'name' | 'no'>>>(`${teachers}/student/`, { classes, user: userId() })
export const saveNameInClass = (id: number, { name, student_no }: StudentName) =>
  $http.put(`${teachers}/student/${id}/`, { name, no: student_no })

/**
 * Searches by the number of the class, not by its id; an unknown number can leave the list empty.
 */
export const findClass = (no: string) => $http.get<List<SchoolClass>>(`${teachers}/classes_readonly/`, { no })
/**
 * The request names the class by its number, but the check compares ids, so both must come from
 * the same class. A reply without classes counts as not joined.
 */
export const joinClass = ({ id, no }: SchoolClass) =>
  $once.post(
    `${teachers}/create_student/`,
    { data: { classes_no: no } },
    { isDone: async () => accepted(await getOwnClassIds()).data?.classes?.some(({ classes }) => classes === id) },
  )
/**
 * The inner `classes` is the id of a single class, despite its name.
 */
export const getOwnClassIds = () =>
  $http.post<{ data?: { classes?: { classes: number }[] } }>(`${teachers}/get_student_classes_subject/`, {})

export const getMemberships = (status: Membership['status'], wanted: Wanted) =>
  $http.get<List<Membership>>(`${teachers}/student_readonly/`, { ...paging(wanted), status, user: userId() })
/**
 * One page of up to 999, for callers that need the joined classes together.
 */
export const getJoinedClasses = () => getMemberships(MembershipStatus.joined, { page: 1, offset: 0, size: 999 })
/**
 * Filters by class and not by user, unlike `getMemberships`, so it returns the classmates too.
 */
export const getMembers = (classes: number, wanted: Wanted) =>
  $http.get<List<Membership>>(`${teachers}/student_readonly/`, {
    ...paging(wanted),
    classes,
    status: MembershipStatus.joined,
  })
export const getTeacherOf = (id: number, classes_id: number) =>
  $http.get<List<TeacherRecord>>(`${teachers}/teacher_readonly/`, { id, classes_id })

interface PaperFilter {
  classes_id: number | string | null
  /**
   * Left undefined for the tab of all states, as `stateAsked` returns it.
   */
  status?: number
}
/**
 * The list inside `data` is partial: whoever reads it must cope with missing rows or a missing
 * count.
 */
export const getStudentPapers = (filter: PaperFilter, wanted: Wanted) =>
  $http.post<{ data?: Partial<List<StudentPaper>> }>(`${teachers}/get_student_paper_list/`, {
    ...filter,
    is_contain_english: 0,
    ...paging(wanted),
  })
