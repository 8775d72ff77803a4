/** The ways into the classes. */
import { openPage } from '@/platform/pageStack'
import type { PaperListPlace } from './paperLists'

/**
 * Other code opens these pages through the functions below, so an address changes in one place.
 */
export const routes = {
  student: '/pages/home/classroom/classroom',
  join: '/pages/home/classroom/comeGrades/comeGrades',
  own: '/pages/home/classroom/grade/grade',
  papers: '/pages/home/classroom/classroomInfo/classroomInfo',
  certification: '/pages/classes/renzheng-page',
} as const

/** Where a user becomes a registered student. */
export const openStudentForm = () => openPage(routes.student)
export const openJoinClass = () => openPage(routes.join)
export const openOwnClasses = () => openPage(routes.own)
/**
 * The place travels as the query of the address, and `placeOf` reads such a query back, so their
 * fields must stay in step.
 */
export const openPapers = (place: PaperListPlace) => openPage(routes.papers, { ...place })
