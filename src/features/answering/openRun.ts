/** Puts together what a run begins with: its questions, the answers that come with them, the place to begin at. */
import type { paperStorage } from '@/common/paperStorage'
import type { Query } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import type { QuestionBankData, QuestionRecord } from '@/store'
import { type AnsweredQuestion, getClassErrors, getClassPaper, getClassReview } from './api'
import { type ExamSheet, reviewExam } from './examReview'
import { buildList, joinHalves, type ListInput, listRules, shuffleOpen } from './lists'
import { getCurrentDate, idSet, readIds, readRecord } from './marks'
import { OPEN, RIGHT, statusOf } from './record'
import type { Run, Screen } from './runs'
import { openSprint } from './sprint'
import type { Answer, AnswerMap } from './types'

export interface OpenedRun {
  /** A place is empty while the back end still has its question */
  questions: (QuestionRecord | undefined)[]
  /** Shown on the cards */
  answers: AnswerMap
  /** The marks of the grid at the start, where they tell more than `answers` */
  statuses?: number[]
  start: number
  /** Fetches the question of a place that is still empty, with its neighbours */
  load?: (place: number) => Promise<void>
}

/** The extra lists that the back end sends with a bank. */
const listedBy: Record<string, string> = { yicuo: 'wrong_topic_', highcollect: 'collection_200_' }
const joinsHalves = ['myError', 'myCollect', 'myHide']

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
  return {
    questions,
    answers: run.blankCards ? {} : answers,
    statuses: questions.map((question) => statusOf(question, answers[question.id])),
    start: 0,
  }
}

function givenAnswer({ answer }: AnsweredQuestion): Answer | undefined {
  if (typeof answer !== 'string') return (answer ?? undefined) as Answer | undefined
  return answer.startsWith('{') ? JSON.parse(answer) : answer
}

async function fromClass(pageType: string, { testId = '', paperId = '' }: Query): Promise<OpenedRun> {
  if (pageType === 'teacher') {
    const questions = (await getClassPaper(paperId)).data?.results ?? []
    return { questions, answers: {}, statuses: questions.map(() => RIGHT), start: 0 }
  }
  const questions = (await (pageType === 'viewError' ? getClassErrors : getClassReview)(testId)).data ?? []
  const answers: AnswerMap = {}
  for (const question of questions) {
    const answer = givenAnswer(question)
    if (answer) answers[question.id] = answer
  }
  return { questions, answers, start: 0 }
}

function fromExam(bank: QuestionBankData, storage: paperStorage, query: Query): OpenedRun {
  const { pageType = '', id = '', otherId, type, testId } = query
  const sheet =
    type === 'kshg'
      ? storage.getItem<(ExamSheet & { id: number })[]>('examHistory', []).find((exam) => String(exam.id) === testId)
      : storage.getItem<ExamSheet>('testOfflineExam')
  return { ...reviewExam(pageType, sheet ?? {}, bankQuestions(bank, pageType, id, otherId)), start: 0 }
}

export async function openRun(
  screen: Screen,
  run: Run,
  bank: QuestionBankData,
  storage: paperStorage,
  query: Query,
): Promise<OpenedRun> {
  if (screen === 'exercise-answer' && query.qtype === 'teacher') return fromClass(query.pageType ?? '', query)
  if (run.source === 'exam') return fromExam(bank, storage, query)
  if (run.source === 'sprint') return openSprint(query.id ?? '')
  return fromBank(run, bank, storage, query)
}

export const slotsOf = ({ questions, answers, statuses }: OpenedRun, { labels }: Run) =>
  questions.map((question, place) => ({
    id: question?.id ?? place,
    status: statuses?.[place] ?? (question ? statusOf(question, answers[question.id]) : OPEN),
    ...(labels && { sprint_count: question?.sprint_count, q_type: question?.q_type }),
  }))
