type Id = number

/** One exam outline: what a rank must know of a subject. */
export interface Book {
  id: Id
  rank: string
  subject?: string
  /** What the outline covers, in a line */
  scope?: string
  extra?: { exam_point_count?: number; user_collect_count?: number }
}

export interface Part {
  id: Id
  part: string
  point_count: number
}
export interface Chapter {
  id: Id
  chapter: string
  chapter_parts?: Part[]
}

/** What is asked in the examination; the knowledge points filed under it are the texts to read. */
export interface ExaminationPoint {
  id: Id
  title: string
  article_count: number
  question_count: number
}

/** Where an examination point stands. */
export interface Outline {
  book_subject?: string
  chapter_name?: string
  part_name?: string
}

export interface KnowledgePoint {
  id: Id
  /** Most lists send it enciphered */
  title?: string | null
  /** HTML */
  content?: string | null
  book_subject?: string
  /** Its examination point */
  point?: Id
}

export interface LinkedQuestion {
  question: Id
  question_get: { title?: string }
}
