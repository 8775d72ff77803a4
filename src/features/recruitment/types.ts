/** The records of the job market, as the back end's main family writes them. */
/** Typed or picked */
type Value = string | number

/** What a post copies of its ship. */
interface ShipParticulars {
  shipType: string
  shipRoute: string
  /** Tons */
  tonnage: Value
  /** Kilowatts */
  mali: Value
  /** A year */
  buildDate: Value
}

/** A company's ship. */
export interface FleetRecord extends ShipParticulars {
  id: number
  name: string
  /** On board now, in the lists and in the single record */
  currentCount?: number
  count?: number
  /** Whose contract ends soon */
  expireCount?: number
}

/** 0 negotiable, 1 dollars, 2 yuan */
export interface Salary {
  salaryType: number
  salaryStart: Value
  salaryEnd: Value
}

export interface JobRecord extends ShipParticulars, Partial<Salary> {
  id: number
  fleetId: number
  fleetName?: string
  job: string
  /** Grade of the certificate that it asks for */
  shipLevel: string
  salaryUnit?: string
  aboardAddress?: string
  other?: string
  /** 1 while the company is looking for somebody */
  status: number
  welfare?: string
  /** Yuan above the fee of like posts */
  managementFee?: Value
  createDate?: string
  /** "1": the company guarantees the agency fee */
  company_is_zeblun_bao?: string
}

/** A row of the lists that crew members read. */
export interface ListedJob extends JobRecord {
  /** The name by which some lists have the grade */
  ship_level?: string
  companyId: number
  companyName?: string
  createdDate?: string
}

/** One post with its salary as a finished text, and what the user has to do with it. */
export interface JobDetail extends ListedJob {
  money?: string
  /** 1 once the user has applied */
  isApply?: number
  /** The id under which the user has saved it */
  collectId?: number
}

export interface CompanyRecord {
  id: number
  name: string
  avator?: string
  type?: string
  qualification?: string
  scale?: string
  introduce?: string
  address?: string
  licenseLegal?: string
  licenseCapital?: string
  legalCardNo?: string
  licenseDate?: string
  linkman?: string
  callNo?: string
  /** 1 while the user follows it */
  isCollect?: number
  jobCount?: number
}

/** A crew member who has applied for a post. */
export interface Applicant {
  userId: number
  userName: string
  job?: string
  level?: string
  haveCard?: string
  age?: number
  ancestral?: string
  aboardInfo?: string
  headUrl?: string
}
