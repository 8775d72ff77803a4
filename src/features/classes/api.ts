/** What teachers ask of the back end. */
import { $http, accepted } from '@/common/ajax'
import { $once, isGone, sameIn, savedIn } from '@/common/once'
import { userId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import { shownPoints } from '@/features/exams'
import { getStorage } from '@/platform/storage'
import type {
  ChapterRecord,
  DrawRule,
  ExamResult,
  List,
  Membership,
  PaperAnalysis,
  PaperDetail,
  PaperQuestion,
  Place,
  SchoolClass,
  TeacherBank,
  TeacherPaper,
  TeacherRecord,
} from './types'

const teachers = '/services/api/teachers'
const admin = '/services/admin/teachers'

/**
 * Read from storage on each call, so a request built after `loadTeacher` has stored the id already
 * carries it. `asTeacher` takes '' to mean that no teacher is known yet.
 */
export const teacherId = (): number | '' => getStorage('teacher_id')

/** More than a class has, where a look at all of them tells what is so. */
const whole: Wanted = { page: 1, offset: 0, size: 999 }
/**
 * Enough to find something just created, as the lists read with it are ordered newest first.
 */
const latest: Wanted = { page: 1, offset: 0, size: 5 }
/**
 * The back end gets `size` under the name `limit`: { page: 1, offset: 0, size: 5 } becomes page 1,
 * offset 0, limit 5.
 */
export const paging = ({ page, offset, size }: Wanted) => ({ page, offset, limit: size })

/** The signed-in user's own record; none while the user is no certified teacher. */
export const getTeacher = () =>
  $http.get<List<TeacherRecord>>(`${teachers}/teacher_readonly/`, { user: userId(), status: 1 })

/**
 * Besides giving the names, this is the list in which `deleteClass` looks for the deleted id, so
 * it asks for all classes at once instead of a page.
 */
export const getClassNames = () =>
  $http.get<List<{ id: number; name: string }>>(`${teachers}/classes/`, { limit: 999, teacher: teacherId() })

export const getSchools = () =>
  $http.get<List<{ id: number; name: string }>>('/services/admin/school_readonly/', { limit: 999 })

/**
 * These fields are both sent and compared with the teacher record that comes back, so a renamed
 * one affects the check as well as the request.
 */
interface Certification {
  name: string
  phone: string
  school: string
  subject: string
  subject_leader_card: string
}
/**
 * The check reads the teacher record again and looks for one that matches the data sent; no match
 * leaves the first element undefined.
 */
export const certify = (data: Certification) =>
  $once.post(`${teachers}/create_teacher/`, { data }, { isDone: async () => (await sameIn(getTeacher(), data))[0] })

interface ClassFields {
  id?: number
  teacher_id?: number | ''
  name: string
  is_verify: boolean
  school: string
  major?: string
  subject: string
}
/** With an `id` it is changed. */
export function saveClass(data: ClassFields) {
  // A missing `id` means a new class, which has to be looked for in the list; a given one can be
  // read directly.
  const { id } = data
  // `Promise.all` around a single call turns the one class into an array, so both branches yield a
  // list for `savedIn`.
  const list = () => (id ? Promise.all([getClass(id)]) : getClasses(latest))
  return $once.post(`${admin}/create_classes/`, { data }, savedIn<object>(list, data))
}

/**
 * Highest id first: `saveClass` relies on it when it looks for a new class among the first five.
 */
export const getClasses = (wanted: Wanted) =>
  $http.get<List<SchoolClass>>(`${teachers}/classes_readonly/`, {
    ordering: '-id',
    teacher: teacherId(),
    ...paging(wanted),
  })
export const getClass = (id: number) => $http.get<SchoolClass>(`${teachers}/classes_readonly/${id}/`)
/**
 * Goes by the class names rather than `getClasses`, whose pages could leave the class out without
 * its being deleted.
 */
export const deleteClass = (id: number) =>
  $once.delete(`${teachers}/classes/${id}/`, {}, { isDone: () => isGone(getClassNames(), id) })

/**
 * Status 1 keeps out those who still wait, whom `getApplications` asks for with 0. Newest first,
 * because `addStudent` looks for the new member among the first five.
 */
export const getStudents = (classes: number, wanted: Wanted) =>
  $http.get<List<Membership>>(`${teachers}/student_readonly/`, {
    ordering: '-creation',
    status: 1,
    classes,
    ...paging(wanted),
  })
/** Those who wait for this teacher, in one class or in all. */
export const getApplications = (classes: number | undefined, limit = 999) =>
  $http.get<List<Membership>>(`${teachers}/student_readonly/`, {
    page: 1,
    ordering: '-id',
    limit,
    offset: 0,
    status: 0,
    classes,
    teacher: teacherId(),
  })
/**
 * The new row's id isn't known beforehand, so the student is looked for by phone in the class.
 */
export const addStudent = (phone: string, classes_id: number) =>
  $once.post(
    `${admin}/create_student/`,
    { data: { status: 1, phone, classes_id } },
    { find: () => sameIn(getStudents(classes_id, latest), { phone }) },
  )
/**
 * `id` is that of the membership, not of the user. `inClass` isn't sent; it only tells the check
 * whose members to read.
 */
export const removeStudent = (id: number, inClass: number) =>
  $once.delete(`${admin}/student/${id}/`, {}, { isDone: () => isGone(getStudents(inClass, whole), id) })
/**
 * Accepted or refused, an application leaves the list of status 0, so one check serves both. It
 * reads the applications of all classes, since the ids needn't belong to one.
 */
export const decideApplications = (ids: number[], status: 1 | 2) =>
  $once.post(
    `${admin}/batch_verify_student/`,
    { ids, status, teacher_id: teacherId() },
    { isDone: () => isGone(getApplications(undefined), ...ids) },
  )

export interface PaperFilters {
  paper_type?: number
  status?: number
}
/**
 * Empty filters give papers of every type and state, which `savePaper` uses to find a new one.
 * Paging is spread last, so no filter can override it.
 */
export const getPapers = (filters: PaperFilters, wanted: Wanted) =>
  $http.get<List<TeacherPaper>>(`${admin}/teacher_paper_readonly/`, {
    ordering: '-id',
    need_err_count: 1,
    teacher: teacherId(),
    ...filters,
    ...paging(wanted),
  })
export const getPaper = (id: number) =>
  $http.get<PaperDetail>(`${admin}/teacher_paper_readonly/${id}/`, { need_questions: 1 })
export const setPaperStatus = (id: number, status: 0 | 1) => $http.patch(`${admin}/teacher_paper/${id}/`, { status })

/** A new paper, or with an `id` the changes of one. */
export interface PaperFields extends Place {
  id?: number
  title: string
  scope: string
  sub_title: string
  start_time: string
  end_time: string
  customs_score: string
  duration: string
  is_option_random?: boolean
  is_question_random?: boolean
  paper_type?: number
  qnum?: number
  content_name?: string
  total_score?: number
  /**
   * `paperOf` fills either this or `questions`: rules when each student gets a draw of their own,
   * fixed questions otherwise, and the other one is sent empty.
   */
  rule?: DrawRule[]
  questions: PaperQuestion[]
}
export function savePaper(data: PaperFields) {
  const { id, title, sub_title, scope, start_time, end_time, duration, customs_score } = data
  // Only these fields are compared afterwards. Questions, rules and totals are sent too, but a
  // match doesn't depend on them.
  const told = { id, title, sub_title, scope, start_time, end_time, duration, customs_score }
  // As in `saveClass`: the one paper as an array, or the five newest of any kind.
  const list = () => (id ? Promise.all([getPaper(id)]) : getPapers({}, latest))
  return $once.post(`${admin}/create_test_teacher_paper_question/`, { data }, savedIn<object>(list, told))
}

export const getFolders = () =>
  $http.get<List<{ id: number; name: string }>>(`${admin}/teacher_folder/`, { user: userId(), limit: 999 })
export const getBanks = (folder: number, wanted: Wanted) =>
  $http.get<List<TeacherBank>>(`${admin}/teacher_subject/`, {
    need_paper: 1,
    need_do_count: 1,
    folder,
    ...paging(wanted),
  })
export const getOwnChapters = (bank: number) =>
  $http.get<List<ChapterRecord>>(`${admin}/teacher_chapter_readonly/`, { subject: bank })
/**
 * The chapters don't come as rows of their own but inside a row, under `contents_parent1`, which
 * may be missing.
 */
export const getThemeChapters = (content: number) =>
  $http.get<List<{ contents_parent1?: ChapterRecord[] }>>('/services/api/contentsmodel/', { id: content })
const inOrder = { ordering: 'id', limit: 999 }
/**
 * The chapter's id goes out under two names here, while `getThemeSections` sends it as `content`
 * alone.
 */
export const getOwnSections = (chapter: number) =>
  $http.get<List<ChapterRecord>>(`${admin}/teacher_section/`, { content: chapter, chapter, ...inOrder })
export const getThemeSections = (chapter: number) =>
  $http.get<List<ChapterRecord>>('/services/admin/content_node/', { content: chapter, ...inOrder })

/**
 * `typeRows` looks up keys such as `1_count` or else `single_count`; a type whose count is missing
 * or 0 gets no row.
 */
export type Summary = Record<string, number | undefined>
export const getSummary = (bank: Place) => $http.post<{ data?: Summary }>(`${admin}/get_question_summary/`, bank)
/**
 * Takes what `drawOf` builds, with the count still as typed text. The reply holds just ids, which
 * is all that a row keeps in `drawn`.
 */
export const drawQuestions = (wanted: Place & { count: string; type: string | number }) =>
  $http.post<{ data?: { id: number }[] }>(`${admin}/get_question_random/`, wanted)

/** Its figures as they are shown: means and rates come with any number of places. */
export async function getAnalysis(paper_id: number) {
  const reply = await $http.post<{ data?: object }>(`${admin}/test_paper_analysis/`, { paper_id }, { reads: true })
  // A reply without data gives an empty object, so the caller gets no figures instead of an error.
  const figures = Object.entries(accepted(reply).data ?? {})
  // Names stay and each value passes through `shownPoints`; since figures may be missing, the
  // result is only partial.
  return Object.fromEntries(figures.map(([name, figure]) => [name, shownPoints(figure)])) as Partial<PaperAnalysis>
}
/**
 * `ordering` takes the values listed in `orderings`, where a leading minus puts the highest or
 * latest first.
 */
export const getResults = (teacher_paper_id: number, ordering: string, wanted: Wanted) =>
  $http.get<List<ExamResult>>('/services/admin/user_exam/', { ordering, teacher_paper_id, ...paging(wanted) })
