/** A letter, or for a composite question the letters of its sub-questions by their ids. */
export type Answer = string | Record<string, string>
export type AnswerMap = Record<string, Answer>

/** Question ids by local day, "YYYY-MM-DD". */
type DailyIds = Record<string, (number | string)[]>

/** The lists that remember the answers given in them. */
export type OwnAnswers =
  'randomAnswer' | 'newqueAnswers' | 'highqueAnswers' | 'tupianAnswers' | 'collectAnswers' | 'myErrorAnswers'

/** The practice record of one bank, as the phone stores it. Any field may be missing. */
export interface OfflineExamData extends Partial<Record<OwnAnswers, AnswerMap>> {
  answers?: AnswerMap
  errorAnswers?: AnswerMap
  /** Wrong answers of the ordered practice alone */
  errorAnswer?: AnswerMap
  /** Of the lists filtered on the phone */
  simplifyanswers?: AnswerMap
  simplifyerrorAnswers?: AnswerMap
  /** How often a question was answered wrong, at most 5 */
  errorCounts?: Record<string, number>
  /** Today's wrong answers; earlier days go with the next answer */
  dailyErrors?: Record<string, AnswerMap>
  dailyCollectQuestions?: DailyIds
  dailyHiddenQuestions?: DailyIds
  /** The user's own difficulty marks, 1 to 5 */
  questionStarMark?: Record<string, number>
  correctQuestionIds?: string[]
  correctCount?: number
  progress?: { currIndex?: number; simplifycurrIndex?: number; totalNum?: number }
}

export interface SubQuestion {
  id: number | string
  title: string
  title_img?: string
  option: { option: string; value: string }[]
  rightkey: string
  analysis?: string
}

/** A question as the card shows it. */
export interface PreparedQuestion {
  id: number
  type: number
  title: string
  title_img: string
  options: { option: string; value: string }[]
  rightkey: string
  analysis: string
  star: number
  errorRate: string
  children: SubQuestion[]
}
