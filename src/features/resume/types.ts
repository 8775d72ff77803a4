/** The records of a crew member's resume, as the back end's main family writes them. */
/** Typed or picked */
type Value = string | number

/** What a user fills in. Numbers come back as numbers or as the texts that were typed. */
export interface ResumeFields {
  headUrl: string
  name: string
  /** "1" male, "0" female */
  sex: Value
  /** 0 single, 1 married */
  marriage: number | ''
  nation: string
  education: string
  /** Province, city and area joined */
  ancestral: string
  phone: string
  weixinNo: string
  cardNo: string
  school: string
  major: string
  /** Grade of the certificate */
  level: string
  haveCard: string
  /** Rank on the certificate */
  level_rank: string
  /** Years at sea */
  experience: Value
  height: Value
  weight: Value
  shoeSize: Value
}

export interface Resume extends Partial<ResumeFields> {
  id: number
  /** 1 while companies can find it */
  open: number
  birthday?: string
  age?: number
}

export interface JobWanted {
  id?: number
  userResumeId?: Value
  job: string
  salaryType: number
  salaryStart: Value
  salaryEnd: Value
  shipType: string
  routeArea: string
  tonnage: string
  aboardInfo: string
  special?: string
}

/** The ship and the time of one period of sea service. */
export interface ServiceFields {
  shipName: string
  shipowner: string
  shipType: string
  routeArea: string
  /** Tons */
  tonngue: Value
  /** Kilowatts */
  mali: Value
  /** A year */
  buildDate: Value
  job: string
  aboardDate: string
  disembarkDate: string
}

export interface Qualification extends Partial<ServiceFields> {
  id: number
  userResumeId?: Value
  /** JSON text of picture addresses; nothing in a record that was typed */
  seamanBook?: string | null
  /** Days on board */
  timeLength?: number | null
}

export interface Certremind {
  name: string
  certNo: string
  issueTime: string
  expireTime: string
}
