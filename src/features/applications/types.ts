/** Who has to do with whom in the job market, as the back end's lists tell it. */
import type { ListedJob } from '@/features/recruitment'

/** A post that the crew member has applied for: its `id` also names the application. */
export type JobApplication = ListedJob

export interface CollectedJob extends ListedJob {
  /** The id of the post, and that under which it was saved */
  jobId: number
  collectId: number
}

export interface FollowedCompany {
  id: number
  companyId: number
  name: string
  avator?: string
  /** Its open posts */
  staffCount?: number
}

interface CrewMember {
  userId: number
  age?: number
  ancestral?: string
  job?: string
  haveCard?: string
  aboardInfo?: string
}

/** An application as the company sees it. */
export interface ReceivedApplication extends CrewMember {
  id: number
  userName: string
  tel: string
  shipLevel?: string
  createDate?: string
}

/** A resume that the company has saved. */
export interface TalentPoolEntry extends CrewMember {
  /** Of the resume */
  id: number
  jobWantedId?: number
  collectId: number
  name: string
  headUrl?: string
  level?: string
  /** 1 once there is an evaluation of the crew member */
  isEvaluation?: number
  dateInfo?: string
}

/** A company that has looked at the crew member. */
export interface CompanyInteraction {
  companyId: number
  name: string
  avator?: string
  jobCount?: number
  type?: string
}

/** A crew member who has looked at the company's posts, or whom the company has looked at. */
export interface CrewInteraction extends CrewMember {
  name: string
  headUrl?: string
  level?: string
  /** Where `job` is the company's post: what the crew member does */
  userJob?: string
  browseJob?: string
  createDate?: string
}

export interface Notice {
  id?: number
  title: string
  /** HTML */
  content: string
  creation_time: string
}
