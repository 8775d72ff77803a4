/** The records by which companies meet students and crews. */
import type { ServiceJob } from '@/components/record-rows/rows'

export interface Company {
  id: number
  name: string
  avator?: string
  /** Owner, manager or crewing agency */
  nature?: string
  ship_type?: string
  route?: string
  province?: string
  /** When captains have been there */
  captain_visits_time?: string | null
  /** It guarantees the agency fee */
  is_zeblun_bao?: number | boolean
  job_list?: (ServiceJob & { id: number; company: number })[]
}

/** An invitation to students to see a company from inside. */
export interface Invitation {
  id: number
  company: number
  company_get?: Company
  /** Places */
  total: number
  entry_count: number
  browse_count: number
}

/** A job fair for schools, or a post that a company has published by itself. */
export interface Recruit {
  id: number
  title: string
  /** Addresses of pictures, joined by commas */
  image: string
  creation: string
  company: number
  company_get?: Company
  user_name?: string
  user_tel?: string
  apply_count: number
}

export interface Condition {
  id: number
  /** Both HTML */
  apply_condition: string
  contact: string
}

/** Somebody who answers for a company. */
export interface Staff {
  id: number
  name: string
  position: string
  company_get?: Company
  user_get?: { tel?: string }
}

/** What the user's own company is called, and who speaks for it. */
export interface StaffInfo {
  company__avator?: string
  company__name: string
  name: string
  user__tel: string
}

export interface Evaluation {
  id: number
  score: number
  is_return: number
  tags?: string | null
  content?: string
}
