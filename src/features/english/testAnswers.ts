/** The answers of a timed English test: on the phone until the back end has them, marked as they are given. */
import { reactive } from 'vue'
import { accepted } from '@/common/ajax'
import { SOON } from '@/common/sendQueue'
import { userId } from '@/common/session'
import type { Answer } from '@/features/answering'
import { type AnswerStore, attemptNote, latestAnswer, unsavedAnswers } from '@/features/exams'
import type { QueryValues } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import { type GivenAnswer, getOpenTest, getTestPaper, submitTest, type TestPoints, testAnswerQueue } from './api'
import { isRight } from './marks'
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

/** Points of the whole answer: it takes the place of the one before, with its points. */
export function pointsOf(card: EnglishCard, answer: Answer, content: number): number {
  if (typeof answer === 'object') {
    const right = card.parts.filter((part) => isRight(String(answer[part.id]), part))
    return (card.points * right.length) / card.parts.length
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
  /** Plays that are left, by question: of its first and its second sound */
  const plays = reactive<Record<number, [number, number]>>({})
  const queue = testAnswerQueue(contentId)
  const note = attemptNote(`englishTest_${userId()}_${contentId}_end`)
  let testId: number | string = ''
  /** A recording that is being scored is part of the paper */
  let scoring: Promise<unknown> | undefined

  /** What the next page is opened with once the test is over. */
  function finish(points: TestPoints): QueryValues {
    note.remove()
    queue.clear()
    return {
      id: testId,
      num: cards.size,
      content: contentId,
      duration,
      type: 'English',
      totalpoints: points.total_points,
      objectivepoint: points.objective_point,
      subjectivepoint: points.subjective_point,
      mustberightpoint: points.must_be_right_point,
      names: name,
    }
  }

  async function submit(test: number | string, left: number) {
    // those that couldn't be saved before may get through by now
    await queue.flush(SOON)
    testId = test
    return submitTest(test, duration - left)
  }

  const open: AnswerStore['open'] = async () => {
    if (!contentId) return undefined
    const waiting = queue.waiting
    const earlier = accepted(await getOpenTest(contentId))
    const result = earlier.data ? undefined : await note.lostResult(queue, submit)
    if (result) return { result: finish(result) }
    const paper = accepted(await getTestPaper(contentId))
    if (!paper.data?.length || paper.testId === undefined) return undefined

    testId = paper.testId
    // what an earlier visit could not send belongs to the answers to go on from
    const unsaved = waiting
      .filter(({ userExamId }) => String(userExamId) === String(testId))
      .map(({ voiceCount, ...answer }) => ({ ...answer, voice_count: voiceCount }))
    void queue.flush()
    const answers = [...(earlier.data?.lastQuestion ?? []), ...unsaved]
    for (const { questionId, voice_count } of answers) plays[questionId] = [voice_count ?? PLAYS, PLAYS]
    for (const record of paper.data) cards.set(record.id, readQuestion(record))

    const newest = latestAnswer(answers)
    const { test, left: noted = duration } = note.read()
    const left = Math.min(newest?.consumTime ?? duration, test === testId ? noted : duration)
    return {
      questions: paper.data as QuestionRecord[],
      slots: paper.data.map(({ id }) => ({ id })),
      answers: Object.fromEntries(answers.map(givenAnswer)),
      duration,
      left: Math.max(0, left),
      place: Math.max(
        0,
        paper.data.findIndex(({ id }) => String(id) === String(newest?.questionId)),
      ),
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
      score: pointsOf(card, answer, contentId),
      consumTime: left,
      voiceCount: plays[id]?.[0] ?? PLAYS,
    })
  }

  async function handIn(left: number) {
    note.write({ test: testId, left, handedIn: true })
    const { data } = accepted(await submit(testId, left))
    return data && finish(data)
  }

  const store: AnswerStore = {
    open,
    save: ({ id }, answer, left) => keep(id, answer, left),
    // otherwise the time is that of the last answer
    keepTime: (left) => left || note.write({ test: testId, left }),
    unsaved: () => unsavedAnswers(queue, scoring),
    handIn,
  }
  return {
    store,
    keep,
    cardOf: (id?: number) => (id === undefined ? undefined : cards.get(id)),
    /** The hand-in waits for it, whatever comes of it */
    waitFor(work: Promise<unknown>) {
      const ended = () => {
        if (scoring === running) scoring = undefined
      }
      const running = work.then(ended, ended)
      scoring = running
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
