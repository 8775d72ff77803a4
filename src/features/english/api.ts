/** Every call of the English pages to the back end. */
import { $http, type CallOptions } from '@/common/ajax'
import { withNumbers } from '@/common/numbers'
import { answerQueues, getRuleSections, submitAttempt } from '@/features/exams'
import type { EnglishAnswerRecord, EnglishQuestion } from './types'

type Id = number | string

/** A chapter, or a section of it, as the chapter choice lists it. */
export interface Section {
  id: number
  name: string
  qnum: number
  answerNum: number
  /** 1 is listened to, 2 is spoken */
  type: number
}

export interface MockBrief {
  totalScore: string
  customsScore: string
  /** Minutes */
  duration: string | number
  typeId: Id
}

export const getSections = (contentId: Id) => getRuleSections<Section>(contentId, '-id')

/** Without data the rank has no mock test. */
export const getMockBrief = (typeId: Id) =>
  $http.get<{ data?: MockBrief }>('/school/english/practiceTestBrief', { typeId })

export const getChapterPage = (chapter: Id, offset: number) =>
  $http.post<{ data?: EnglishQuestion[]; total?: number }>('/services/api/school_english_topic/', {
    typeId: chapter,
    offset,
  })

/** `action` names the collection; without an offset the reply is wanted for its ids. */
export const getCollectionPage = (wanted: { content_id?: Id; action?: string; offset?: number }) =>
  $http.post<{ data?: { results?: EnglishQuestion[]; count?: number; questions?: number[] } }>(
    '/services/api/get_english_collection_list/',
    wanted,
  )

export const getQuestionIds = (chapter: Id) =>
  $http.get<{ data?: number[] }>(`/school/english/selectQuestionIdList/${chapter}`)

export interface Schedule {
  answerData?: string
  errAnswer?: string
  /** Of the last answer, counted from 1 */
  currIndex?: number
}

export const getSchedule = (chapter: Id) =>
  $http.get<{ data?: Schedule }>(`/school/english/selectHearingSchedule/${chapter}`)

/** They are sent until they arrive, without a word while there is no network. */
const inBackground = { quiet: true }

export const getAnchor = (chapter: Id) =>
  $http.get<{ data?: Id }>(`/school/english/selectContentsAnchor/${chapter}`, {}, inBackground)

export const createAnchor = (chapter: Id) =>
  $http.post<{ data?: { id: Id } }>('/school/english/saveTest', { contentsId: chapter }, inBackground)

export const createRun = (anchor: Id) =>
  $http.post<{ data?: { id: Id } }>('/school/english/saveTestLog', { contentsId: anchor }, inBackground)

/** Two addresses, one store behind them. */
export const answerPaths = {
  scored: '/services/api/function/english_save_answer/',
  heard: '/school/english/saveAnswer',
}
export const saveAnswer = (record: EnglishAnswerRecord, path: keyof typeof answerPaths, options: CallOptions) =>
  $http.post(answerPaths[path], record, options)

export const saveWrongAnswer = (questionId: Id, answer: string, options: CallOptions) =>
  $http.post('/school/english/saveErrorAnswer', { questionId, answer }, options)

export const resetChapter = (chapter: Id) =>
  $http.post('/services/api/function/reset_hearing_test/', { contentsId: chapter }, { patience: 15_000 })

/** An interview is kept in a second place, too. */
export const resetInterview = (content: Id) => $http.post('/school/english/resetHearingTest', { contentsId: content })

/** 1: collected from now on */
export const toggleCollected = (question: Id) =>
  withNumbers(
    $http.post<{ data?: 0 | 1 }>(
      '/services/api/save_question_collect/',
      { question_id: question },
      { patience: 15_000 },
    ),
    'data',
  )

export const getTestReview = (testId: Id) =>
  $http.post<{ data?: { results?: EnglishQuestion[] } }>('/services/api/test_question_look_back/', {
    paperId: testId,
    limit: 999,
  })

export const getTestErrors = (testId: Id, offset: number) =>
  $http.get<{ data?: EnglishQuestion[] }>('/school/english/viewErrorTestQuestion', {
    examinationPaperId: testId,
    offset,
  })

/** A question of a timed test that was answered before. */
export interface GivenAnswer {
  questionId: number
  answer: string
  /** Seconds that were left */
  consumTime: number
  /** How often its first sound may still be heard */
  voice_count: number
}

/** Without data there is no test to go on with. The newest answer comes first. */
export const getOpenTest = (content: Id) =>
  $http.post<{ data?: { lastQuestion?: GivenAnswer[]; questionBankIds?: string } }>(
    '/services/api/select_continue_test/',
    {
      contentsId: content,
    },
  )

/** The whole paper: that of the open test, or a new one. */
export const getTestPaper = (content: Id) =>
  $http.get<{ data?: EnglishQuestion[]; total?: number; testId?: Id }>(
    `/services/api/select_english_extracting_question/${content}/0`,
  )

interface TestAnswer {
  questionId: number
  userExamId: Id
  answer: string
  score: number
  /** Seconds left */
  consumTime: number
  voiceCount: number
}
export const testAnswerQueue = answerQueues<TestAnswer>('englishTest')

export interface TestPoints {
  total_points: number
  objective_point: number
  subjective_point: number
  must_be_right_point: number
}
export const submitTest = (test: Id, secondsUsed: number) => submitAttempt<TestPoints>(test, secondsUsed)
