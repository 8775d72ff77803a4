/** The answers of a timed English test: on the phone until the back end has them, marked as they are given. */
import { reactive } from 'vue'
import { accepted, done } from '@/common/ajax'
import { parseList } from '@/common/json'
import { userId } from '@/common/session'
import type { Answer, AnswerMap } from '@/features/answering'
import type { AnswerStore, OpenedExam } from '@/features/exams'
import type { QueryValues } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import type { QuestionRecord } from '@/store'
import { type GivenAnswer, getOpenTest, getTestPaper, submitTest, testAnswerQueue } from './api'
import { ANSWERED, isRight, OPEN } from './marks'
import { readAnswer, readQuestion } from './questions'
import { speakingPoints } from './scores'
import type { EnglishCard } from './types'

/** How often each sound of a question may be heard */
const PLAYS = 2

interface TestRequest {
  contentId: number
  /** Seconds */
  duration: number
  /** Of the rank */
  name: string
}

/** Points of an answer. A passage is worth the share of the part that was answered last. */
export function pointsOf(card: EnglishCard, answer: Answer, before: Answer | undefined, content: number): number {
  if (typeof answer === 'object') {
    const earlier = typeof before === 'object' ? before : {}
    const part = card.parts.find(({ id }) => answer[id] !== earlier[id])
    return part && isRight(String(answer[part.id]), part) ? card.points / card.parts.length : 0
  }
  const { score } = readAnswer(answer)
  if (score) return speakingPoints(score.overall, card, content)
  return isRight(answer, card) ? card.points : 0
}

/** Spoken answers stay texts: only their being there counts. */
const givenAnswer = ({ questionId, answer }: Pick<GivenAnswer, 'questionId' | 'answer'>): [number, Answer] => [
  questionId,
  readAnswer(answer).parts ?? answer,
]

export function testAnswers({ contentId, duration, name }: TestRequest) {
  const cards = new Map<number, EnglishCard>()
  const given: AnswerMap = {}
  /** Plays that are left, by question: of its first and its second sound */
  const plays = reactive<Record<number, [number, number]>>({})
  const queue = testAnswerQueue(contentId)
  let testId: number | string = ''
  /** A recording that is being scored is part of the paper */
  let scoring: Promise<unknown> = Promise.resolve()

  async function open(): Promise<OpenedExam | undefined> {
    if (!contentId) return undefined
    // what an earlier visit could not send belongs to the answers to go on from
    if (!(await queue.flush())) throw new Error('answers still wait for the network')
    const earlier = accepted(await getOpenTest(contentId))
    const paper = accepted(await getTestPaper(contentId))
    if (!paper.data?.length || paper.testId === undefined) return undefined

    testId = paper.testId
    const answers = earlier.data?.lastQuestion ?? []
    const unsaved = queue.waiting.filter(({ userExamId }) => String(userExamId) === String(testId))
    Object.assign(given, Object.fromEntries([...answers, ...unsaved].map(givenAnswer)))
    for (const { questionId, voice_count } of answers) plays[questionId] = [voice_count ?? PLAYS, PLAYS]
    for (const record of paper.data) cards.set(record.id, readQuestion(record))

    const [newest] = answers
    const order = parseList<number>(earlier.data?.questionBankIds)
    return {
      questions: paper.data as QuestionRecord[],
      slots: paper.data.map(({ id }) => ({ id, status: id in given ? ANSWERED : OPEN })),
      answers: { ...given },
      duration,
      left: newest ? Math.max(0, newest.consumTime) : duration,
      place: newest ? Math.max(0, order.indexOf(newest.questionId)) : 0,
      resumed: Boolean(newest),
    }
  }

  function keep(id: number, answer: Answer, left: number) {
    const card = cards.get(id)
    if (!card) return
    queue.add({
      questionId: id,
      userExamId: testId,
      answer: typeof answer === 'string' ? answer : JSON.stringify(answer),
      score: pointsOf(card, answer, given[id], contentId),
      consumTime: left,
      voiceCount: plays[id]?.[0] ?? PLAYS,
    })
    given[id] = answer
  }

  async function handIn(left: number): Promise<QueryValues | undefined> {
    await scoring
    if (!(await queue.flush())) {
      toast('还有答案未保存，请检查网络后重新交卷')
      return undefined
    }
    const { length: unsaved } = queue.waiting
    if (unsaved) toast(`${unsaved}道题的答案没能保存`)
    const reply = await submitTest(userId(), testId, duration - left)
    if (!done(reply) || !reply.data) return undefined
    queue.clear()
    const { total_points, objective_point, subjective_point, must_be_right_point } = reply.data
    return {
      id: testId,
      num: cards.size,
      content: contentId,
      duration,
      type: 'English',
      totalpoints: total_points,
      objectivepoint: objective_point,
      subjectivepoint: subjective_point,
      mustberightpoint: must_be_right_point,
      names: name,
    }
  }

  const store: AnswerStore = { open, save: ({ id }, answer, left) => keep(id, answer, left), handIn }
  return {
    store,
    keep,
    cardOf: (id?: number) => (id === undefined ? undefined : cards.get(id)),
    /** The hand-in waits for it, whatever comes of it */
    waitFor(work: Promise<unknown>) {
      scoring = work.catch(() => {})
    },
    playsOf: (id: number) => ({
      left: (place: number) => plays[id]?.[place] ?? PLAYS,
      use(place: number) {
        const [first, second] = plays[id] ?? [PLAYS, PLAYS]
        plays[id] = place ? [first, second - 1] : [first - 1, second]
      },
    }),
  }
}
