import { openPage } from '@/platform/pageStack'
import { setStorage } from '@/platform/storage'
import type { Qualification } from './types'

export const overviewRoute = '/pages/mine/resume/improveResume'
export const newQualificationRoute = '/pages/mine/resume/add-qualification-list'
export const qualificationRoute = '/pages/mine/resume/add-qualification-lists'

export const openNewQualification = (resumeId: number | string) => openPage(newQualificationRoute, { resumeId })
/** Its form reads the record from storage. */
export function openQualification(record: Qualification, resumeId?: number | string): void {
  setStorage('addFleets', record)
  openPage(qualificationRoute, { id: record.id, resumeId })
}
