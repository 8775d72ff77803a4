export type { Answer, AnswerMap, OfflineExamData, OwnAnswers } from '@/common/practiceRecord'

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
