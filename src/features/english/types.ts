import type { SpeechScoreResult } from '@/common/speechScoring'

type Id = number | string

/** A question as the back end sends it. Its lists spell some fields in two ways, and any field may be missing. */
export interface EnglishQuestion {
  id: number
  type: Id
  title?: string
  note?: string
  title_img?: string
  titleImg?: string
  audio_url?: string
  audioUrl?: string
  audio_url2?: string
  audioUrl2?: string
  answer_audio?: string
  tips?: string
  expand_title?: string
  expand_content?: string
  option?: unknown
  rightkey?: unknown
  analysis?: string
  ai_analysis?: string
  keywords?: unknown
  reftext?: unknown
  must_be_right?: number
  children?: unknown
  status?: number | boolean
  answer?: unknown
  singleScore?: Id
}

export interface EnglishOption {
  option: string
  /** HTML */
  value: string
  /** A file name, where the option is heard instead of read */
  sound?: string
}

export interface EnglishPart {
  id: Id
  title: string
  /** Shown on demand */
  hidden: string
  sound: string
  options: EnglishOption[]
  rightkey: string
}

/** The letter of a choice, the letters of a passage by its parts, or the score of what was said. */
export interface StoredAnswer {
  letter?: string
  parts?: Record<string, string>
  score?: SpeechScoreResult
}

/** A question as the cards show it: readable, parsed, under one name for each thing. Texts are HTML. */
export interface EnglishCard {
  id: number
  type: number
  title: string
  note: string
  picture: string
  /** File names: the question itself, and what goes with it */
  sounds: [first: string, second: string]
  tips: string
  tipsSound: string
  /** Unfolds below the second sound */
  expandTitle: string
  expandContent: string
  options: EnglishOption[]
  rightkey: string
  analysis: string
  /** Markdown */
  aiAnalysis: string
  keywords: unknown
  reftext: unknown
  mustBeRight: boolean
  parts: EnglishPart[]
  collected: boolean
  /** From an earlier visit */
  stored: StoredAnswer
  /** In an exam */
  points: number
}

/** Letters by question; a passage has one for each part. "A" stands for whatever was said aloud. */
export type Answers = Record<string, string | Record<string, string>>

/** One answer of a chapter, as the back end keeps it. */
export interface EnglishAnswerRecord {
  questionId: number
  userExerciseId: Id | null
  answer: string
  score: Id
  chapterExerciseId: Id | null
  contentsId: Id
  /** Counted from 1 */
  currIndex: number
  errNum: 0 | 1
  errAnswer: string
  answerData: string
}
