/** Companies, and what a crew member has to do with them, as the service family writes it. */
import type { ServiceJob } from '@/components/record-rows/rows'

export interface Company {
  id: number
  name: string
  avator: string
  nature: string
  ship_type: string
  route: string
  captain_visits_time: string | null
  evaluation_count: number
  recruit_count: number
  reflux_index: number
  reflux_count: number
}

/** A company asks its former crew to come back. */
export interface Invitation {
  id: number
  title: string
  creation: string
  user_name: string
  user_tel: string
  company_get: Company
}

export interface Evaluation {
  id: number
  score: number
  is_return: number
  /** Joined by commas */
  tags: string | null
  content: string
  company_get: Company
}

export interface CollectedCompany {
  id: number
  company: number
  is_return: number
  company_get: Company
}

export interface CollectedJob {
  id: number
  job: number
  create_date: string
  job_get: ServiceJob & {
    company: number
    company_name: string
    company_type: number
    /** 0 once the company has closed it */
    status?: number
  }
}
