/** Chapters, how far each user is in them, and what they have collected. */
import { saveSprint, sprintSchedule, sprintSet } from '../answering/sprint.ts'
import { sampleQuestions } from '../banks/questions.ts'
import { forgetSet, isSet, practiceOfSet, practiseSet, runSet, saveSet, scheduleOfSet } from '../review/questionSets.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { allQuestions, collectionOf, questionsOf, sectionsOf } from './chapters.ts'
import { type SpokenQuestion, withCipher } from './questions.ts'

const PAGE = 10

/** Of one user */
interface Progress {
  /**
   * By content id as text, the id that saveTest gave out last.
   */
  anchors: Map<string, number>
  /** By run, the anchor under which it began */
  runs: Map<number, number>
  /** By chapter, as it was sent last */
  schedules: Map<string, { answerData: string; errAnswer: string; currIndex: number }>
  /** The last answer to each question */
  answers: Map<number, string>
  wrong: { questionId: number; answer: string }[]
  /**
   * Ids of questions from any chapter. The improvement routes count and clear this same set.
   */
  collected: Set<number>
}

const progress = stored('spoken English', () => new Map<number, Progress>())
/**
 * Anchors and runs draw on one counter, so no number stands for both. The first one given out is
 * 91.
 */
const counter = stored('spoken English ids', () => ({ last: 90 }))

export function progressOf({ id }: Account): Progress {
  const own = progress.get(id) ?? {
    anchors: new Map(),
    runs: new Map(),
    schedules: new Map(),
    answers: new Map(),
    wrong: [],
    collected: new Set(),
  }
  // Stored even when it has just been made, because callers change the returned object in place
  // and their changes must be found at the next call.
  progress.set(id, own)
  return own
}

/** An object as JSON text: anything else would be lost when it is read again. */
export function isMap(text: unknown): text is string {
  // Missing or broken text makes the parser throw and ends in false. Text such as null, 5 or [1]
  // parses but is refused by the checks.
  try {
    const value = JSON.parse(String(text))
    return typeof value === 'object' && value !== null && !Array.isArray(value)
  } catch {
    return false
  }
}

export function answeredIn(account: Account, chapter: number): number {
  // A chapter without a schedule counts as an empty object, hence 0. Stored text can be parsed
  // because saveAnswer checks it with isMap: {"5":"A","9":"C"} gives 2.
  const { answerData = '{}' } = progressOf(account).schedules.get(String(chapter)) ?? {}
  return Object.keys(JSON.parse(answerData)).length
}

/** How many users have answered in one of these chapters */
export const learnersOf = (chapters: number[]): number =>
  [...progress.values()].filter(({ schedules }) => chapters.some((id) => schedules.has(String(id)))).length

/** The sections of a rank's examination, with how much of each the user has practised. */
export const englishSections = (content: unknown, account?: Account) =>
  sectionsOf(content)?.map(({ questions, ...section }) => ({
    ...section,
    qnum: questions.length,
    answerNum: account ? answeredIn(account, section.id) : 0,
  }))

export function spokenPractice(titleKey: string): Routes {
  /** What the user sees of a question besides its text */
  const forUser = (account: Account | undefined) => (question: SpokenQuestion) => {
    // Without an account the question is sent as neither collected nor answered.
    const own = account && progressOf(account)
    const status = own?.collected.has(question.id) ? 1 : 0
    return { ...withCipher(question, titleKey), status, answer: own?.answers.get(question.id) ?? '' }
  }
  // An offset that is missing or no number starts at the first question; 20 gives places 20 to 29.
  const page = (questions: SpokenQuestion[], offset: unknown, account?: Account) =>
    questions.slice(Number(offset) || 0, (Number(offset) || 0) + PAGE).map(forUser(account))

  const saveAnswer = signedIn(({ account, body }) => {
    const { questionId, answer, contentsId, answerData, errAnswer, currIndex } = body
    const known = allQuestions().some(({ id }) => id === Number(questionId))
    // Undefined means that the question belongs elsewhere, and saveAnswer's route then tries
    // saveSprint. This has to come before the refusals, which are replies and would end the
    // search.
    if (!known && !questionsOf(contentsId)) return undefined
    if (!isMap(answerData) || !(Number(currIndex) > 0)) return refused('答题数据有误')
    const own = progressOf(account)
    // what is practised from a collection belongs to no run, and changes none
    if (questionsOf(contentsId) && body.userExerciseId !== null) {
      // The run must come from saveTestLog. If saveTest gave 91 and saveTestLog, sent 91, gave 92,
      // then 92 is what is accepted here.
      if (!own.runs.has(Number(body.userExerciseId))) return refused('练习记录不存在')
      own.schedules.set(String(contentsId), { answerData, errAnswer: errAnswer || '{}', currIndex: Number(currIndex) })
    }
    // An empty answer leaves the earlier one in place, though the schedule above may have been
    // replaced.
    if (answer) own.answers.set(Number(questionId), String(answer))
    return { code: 0, msg: '操作成功' }
  })

  const reset = signedIn(({ account, body }) => {
    const questions = questionsOf(body.contentsId)
    if (!questions) return undefined
    const own = progressOf(account)
    own.schedules.delete(String(body.contentsId))
    // Answers are kept by question, not by chapter, so each has to be removed by its id. Anchors,
    // runs and collected questions survive a reset.
    for (const { id } of questions) own.answers.delete(id)
    return { code: 0, msg: '操作成功' }
  })

  return {
    'POST /services/api/school_english_topic/': ({ account, body }) => {
      const questions = questionsOf(body.typeId)
      if (!questions) return undefined
      const ids = questions.map(({ id }) => ({ id }))
      return { code: 0, data: page(questions, body.offset, account), total: questions.length, questions: ids }
    },

    // sets of related questions and sprint sets are practised at the same addresses
    'GET /revarad-api/school/english/selectQuestionIdList/:id': ({ params: { id } }) => {
      // The order decides whose id it is: a set of related questions first, then a chapter, and a
      // sprint set when neither knows it. A set of related questions gets an empty list here.
      const questions = isSet(id) ? [] : (questionsOf(id) ?? sprintSet(sampleQuestions(titleKey), id))
      return { code: 200, data: questions.map((question) => question.id) }
    },
    'GET /revarad-api/school/english/selectHearingSchedule/:id': signedIn(({ account, params: { id = '' } }) => {
      const ofChapter = () => progressOf(account).schedules.get(id)
      const data = isSet(id) ? scheduleOfSet(account, id) : questionsOf(id) ? ofChapter() : sprintSchedule(account, id)
      return { code: 200, data }
    }),
    'GET /revarad-api/school/english/selectContentsAnchor/:id': signedIn(({ account, params: { id = '' } }) => ({
      code: 200,
      data: isSet(id) ? practiceOfSet(account, id) : progressOf(account).anchors.get(id),
    })),
    'POST /revarad-api/school/english/saveTest': signedIn(({ account, body }) => {
      if (isSet(body.contentsId)) return { code: 200, data: { id: practiseSet(account, body.contentsId) } }
      if (!questionsOf(body.contentsId)) return refused('章节不存在')
      const id = ++counter.last
      // A new anchor replaces the chapter's earlier one, which can then begin no more runs. Runs
      // already begun stay valid, as they are kept apart.
      progressOf(account).anchors.set(String(body.contentsId), id)
      return { code: 200, data: { id } }
    }),
    'POST /revarad-api/school/english/saveTestLog': signedIn(({ account, body }) => {
      const run = runSet(body.contentsId)
      if (run) return { code: 200, data: { id: run } }
      const { anchors, runs } = progressOf(account)
      // Despite its name, contentsId holds the anchor from saveTest here, not a chapter.
      const anchor = Number(body.contentsId)
      if (![...anchors.values()].includes(anchor)) return refused('练习记录不存在')
      const id = ++counter.last
      runs.set(id, anchor)
      return { code: 200, data: { id } }
    }),

    'POST /services/api/function/english_save_answer/': saveAnswer,
    'POST /revarad-api/school/english/saveAnswer': signedIn((call) => {
      const { account, body } = call
      // Only undefined passes the answer on to saveSprint; a refusal from saveAnswer is returned
      // as it is.
      return isSet(body.contentsId) ? saveSet(account, body) : (saveAnswer(call) ?? saveSprint(account, body))
    }),
    'POST /revarad-api/school/english/saveErrorAnswer': signedIn(({ account, body }) => {
      progressOf(account).wrong.push({ questionId: Number(body.questionId), answer: String(body.answer) })
      return { code: 200, msg: '操作成功' }
    }),
    'POST /services/api/function/reset_hearing_test/': reset,
    'POST /revarad-api/school/english/resetHearingTest': signedIn((call) => {
      const { account, body } = call
      if (!isSet(body.contentsId)) return reset(call)
      forgetSet(account, body.contentsId)
      return { code: 200, msg: '重置成功' }
    }),

    'POST /services/api/save_question_collect/': signedIn(({ account, body }) => {
      const id = Number(body.question_id)
      if (!allQuestions().some((question) => question.id === id)) return undefined
      const { collected } = progressOf(account)
      // Each call switches the state: delete is true if the question was collected, and then it
      // stays removed and the reply is 0. Otherwise it is added and the reply is 1.
      const adds = !collected.delete(id)
      if (adds) collected.add(id)
      return { code: 0, data: adds ? 1 : 0 }
    }),
    'POST /services/api/get_english_collection_list/': signedIn(({ account, body }) => {
      const { collected } = progressOf(account)
      const questions = collectionOf(body.action, body.content_id)?.filter(({ id }) => collected.has(id))
      if (!questions) return undefined
      // Only the results are paged. The count and the ids cover all that is collected in this
      // list.
      const results = page(questions, body.offset, account)
      return { code: 0, data: { count: questions.length, results, questions: questions.map(({ id }) => id) } }
    }),
  }
}
