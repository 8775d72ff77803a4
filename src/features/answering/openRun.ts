/** Puts together what a run begins with: its questions, the answers that come with them, the place to begin at. */
import { type ApiResponse, accepted } from '@/common/ajax'
import { parseJson } from '@/common/json'
import type { paperStorage } from '@/common/paperStorage'
import { readIds, readRecord } from '@/common/recordStorage'
import type { QuestionSlot } from '@/components/jump-grid/slots'
import type { Query } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import type { QuestionBankData, QuestionRecord } from '@/store'
import { getClassErrors, getClassPaper, getClassReview } from './api'
import { openBackEndList } from './backEndLists'
import { type ExamSheet, reviewExam } from './examReview'
import { buildList, joinHalves, type ListInput, listRules, shuffleOpen } from './lists'
import { getCurrentDate } from './marks'
import { idSet, RIGHT, statusOf } from './record'
import type { Run, Screen } from './runs'
import type { Answer, AnswerMap } from './types'

export interface OpenedRun {
  /** A place is empty while the back end still has its question */
  questions: (QuestionRecord | undefined)[]
  /** Shown on the cards */
  answers: AnswerMap
  /** The grid, which may know of more answers */
  slots: QuestionSlot[]
  /** The place to begin at; else the first */
  start?: number
  /** Fetches the question of a place that is still empty, with its neighbours, by their ids */
  load?: (place: number) => Promise<Map<string, QuestionRecord>>
  /** Takes a question off the back end's list */
  remove?: (question: number) => Promise<ApiResponse>
}

const slotsOf = (questions: QuestionRecord[], answers: AnswerMap, run: Run): QuestionSlot[] =>
  questions.map((question) => {
    const { id, sprint_count, q_type } = question
    const status = statusOf(question, answers[id], run.recites || run.solvesParts)
    return run.labels ? { id, status, sprint_count, q_type } : { id, status }
  })

/** The extra lists that the back end sends with a bank. */
const listedBy: Record<string, string> = { yicuo: 'wrong_topic_', highcollect: 'collection_200_' }
/** The user's own lists: one record keeps them for both halves of a bank */
const joinsHalves = ['myError', 'myCollect', 'myHide', 'yixing', 'erxing', 'sanxing', 'sixing', 'wuxing']

function bankQuestions(bank: QuestionBankData, pageType: string, id: string, otherId?: string): QuestionRecord[] {
  const own = bank.results[id] ?? []
  const other = (otherId && bank.results[otherId]) || undefined
  if (joinsHalves.includes(pageType)) return joinHalves(other ?? [], own)
  return [...(other ?? own)]
}

function fromBank(run: Run, bank: QuestionBankData, storage: paperStorage, query: Query): OpenedRun {
  const { pageType = '', id = '', otherId } = query
  const record = readRecord(storage)
  const input: ListInput = {
    questions: bankQuestions(bank, pageType, id, otherId),
    listed: idSet(bank.extra_data[`${listedBy[pageType] ?? ''}${id}`]),
    record,
    hidden: idSet(readIds(storage, 'hiddenQuestionIds')),
    collected: idSet(readIds(storage, 'collectedQuestionIds')),
    simulationErrors: idSet(readIds(storage, 'simulationErrorIds')),
    highId: Number(query.highId ?? getStorage('highId')) || 0,
    type: query.type ?? '',
    chapterId: query.zhangjieId,
    nodeId: query.nodeId,
    today: getCurrentDate(),
  }
  const list = run.rule ? buildList(listRules[run.rule], input) : []
  const questions = pageType === 'random' ? shuffleOpen(list, record.randomAnswer) : list
  const brought = (run.brings && record[run.brings]) || {}
  const answers: AnswerMap = {}
  for (const { id } of questions) if (brought[id]) answers[id] = brought[id]
  return { questions, answers: run.blankCards ? {} : answers, slots: slotsOf(questions, answers, run) }
}

async function fromClass(run: Run, { pageType, testId = '', paperId = '' }: Query): Promise<OpenedRun> {
  if (pageType === 'teacher') {
    const questions = accepted(await getClassPaper(paperId)).data?.results ?? []
    const slots = slotsOf(questions, {}, run).map((slot) => ({ ...slot, status: RIGHT }))
    return { questions, answers: {}, slots }
  }
  const questions = accepted(await (pageType === 'viewError' ? getClassErrors : getClassReview)(testId)).data ?? []
  const answers: AnswerMap = {}
  for (const { id, answer } of questions) {
    // a letter is no JSON text: it stands for itself
    if (answer) answers[id] = parseJson(answer, answer) as Answer
  }
  return { questions, answers, slots: slotsOf(questions, answers, run) }
}

function fromExam(run: Run, bank: QuestionBankData, storage: paperStorage, query: Query): OpenedRun {
  const { pageType = '', type, testId } = query
  const sheet =
    type === 'kshg'
      ? storage.getItem<(ExamSheet & { id: number })[]>('examHistory', []).find((exam) => String(exam.id) === testId)
      : storage.getItem<ExamSheet>('testOfflineExam')
  // a record doesn't tell for certain from which half its paper came
  const known = Object.values(bank.results).reduce(joinHalves, [])
  const { questions, answers } = reviewExam(pageType, sheet ?? {}, known)
  return { questions, answers, slots: slotsOf(questions, answers, run) }
}

export async function openRun(
  screen: Screen,
  run: Run,
  bank: QuestionBankData,
  storage: paperStorage,
  query: Query,
): Promise<OpenedRun> {
  if (screen === 'exercise-answer' && query.qtype === 'teacher') return fromClass(run, query)
  if (run.source === 'exam') return fromExam(run, bank, storage, query)
  if (run.source) return openBackEndList(run.source, query.id ?? '')
  return fromBank(run, bank, storage, query)
}
