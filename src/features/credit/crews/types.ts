/** Crew members as the service family shows them to others. */

export interface CrewHeader {
  id: number
  job_wanted: string
  name: string
  age: number
  ancestral: string
  head_url: string
  credit_tags?: string | null
  /** 2 on board, 3 ashore */
  is_on_boat: number
  phone: string
}

export interface CrewSummary {
  user: number
  credit_evaluation: string
  sign_date: string | null
}

export interface CrewWish {
  id: number
  user: number
  job: string
  aboard_info: string
  ship_type: string
  route_area: string
  tonnage: string
  modification: string
  user_resume_get?: {
    name: string
    age: number
    ancestral: string
    level: string
    head_url: string
    credit_tags: string
    credit_status: number | null
    is_evaluation: number
  } | null
}
