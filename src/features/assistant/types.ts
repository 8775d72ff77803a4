/** 知识问答: the chat. 提问题: a question about a practice question. 试题攻破: a worked explanation of one */
type AskType = '知识问答' | '提问题' | '试题攻破'

/** One question to the AI with its answer, as the back end keeps it. */
export interface Exchange {
  id: number
  ask_type: AskType
  ask: string
  /** null while it waits */
  answer: string | null
  /** 0 waits for its answer, 1 answered and not yet opened, 2 opened */
  status: 0 | 1 | 2
  creation: string
  answer_time: string | null
  /** 1 liked, 2 disliked */
  is_like?: number | null
  question?: number | null
  /** The practice question that it is about; lists in it come as JSON text */
  question_get?: {
    title: string
    title_img: string
    type: number | string
    option: string
    rightkey: unknown
    children: string
  } | null
  subject?: string
  imgs?: string | null
}

/** How many the user has asked; of the worked explanations: under way, done, and done but not yet read */
export interface AskSummary {
  today_count: number
  total_count: number
  undone_count: number
  done_count: number
  view_count: number
}
