/** Where the pages of recruitment lead to each other. */
import { sentFrom } from '@/common/submitOnce'
import { goBack, openPage, pageBelow, returnTo } from '@/platform/pageStack'

export const routes = {
  hub: '/pages/jobs/release/release',
  newPost: '/pages/jobs/job-apply/job-apply',
  newPostForShip: '/pages/jobs/job-apply/job-applys',
  changePost: '/pages/jobs/job-apply/job-apply-edit',
  shipPicker: '/pages/jobs/job-apply/select-fleet-dialog/select-fleet-dialog',
  hubShip: '/pages/jobs/job-apply/add-fleet/add-fleet',
  pickerShip: '/pages/jobs/job-apply/add-fleet/add-fleets',
  ownPost: '/pages/jobs/jobs-manage/publish-job-dialog/publish-job-dialog',
  company: '/pages/jobs/job-detail-dialog/company-detail-dialog/company-detail-dialog',
  companySearch: '/pages/jobs/company-search/company-search',
  post: '/pages/jobs/job-detail-dialog/job-detail-dialog',
  resume: '/pages/jobs/resume-detail-dialog/resume-detail-dialog',
  contact: '/pages/chat/person-chat',
  reportPost: '/pages/jobs/job-detail-dialog/job-report-dialog/job-report-dialog',
  reportCrew: '/pages/jobs/job-detail-dialog/job-detail-simple-dialog/job-report-dialog/job-report-dialog',
} as const

/** Two forms send a whole ship, and a post gets a copy of it: what was just sent from either comes before it is read. */
export const shipSent = () => sentFrom(routes.hubShip, routes.pickerShip)

/** A crew member's resume, as companies read it. */
export const openResume = (userId: number) => openPage(routes.resume, { id: userId })
export const openCompany = (companyId: number | string) => openPage(routes.company, { companyId })
export const openPost = ({ id, companyId }: { id: number; companyId: number }) =>
  openPage(routes.post, { id, companyId })

/** Back to the hub, past a form for the same post that still lies below. */
export function returnToHub(): void {
  if (pageBelow()?.route === routes.newPostForShip) goBack()
  returnTo(routes.hub)
}
