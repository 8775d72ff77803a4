/** Papers of a class: the back end has the questions, keeps every answer, and counts the points. */
import { accepted, done } from '@/common/ajax'
import { parseJson } from '@/common/json'
import { readList } from '@/common/listReply'
import { SOON } from '@/common/sendQueue'
import { userId } from '@/common/session'
import type { Answer, AnswerMap } from '@/features/answering'
import type { Query, QueryValues } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import {
  type AttemptQuestion,
  type AttemptResult,
  beginAttempt,
  classAnswers,
  getAttemptQuestions,
  getAttemptSlots,
  submitAttempt,
} from './api'
import { attemptNote, unsavedAnswers } from './attempts'
import { durationOf, isQuick } from './examQuery'
import { earned } from './sheet'
import type { AnswerStore } from './types'

const PAGE = 10

/** A letter stands for itself; the letters of a composite question come as JSON text. */
const answerOf = (text: string) => parseJson<Answer>(text, text)

const recordOf = ({ titleImg, ...question }: AttemptQuestion): QuestionRecord => ({ ...question, title_img: titleImg })

/** The least time is the latest, in whichever order the answers come; of two in one second the one given later. */
export function latestAnswer<Saved extends { consumTime: number | string }>(answers: readonly Saved[]) {
  return answers.reduce<Saved | undefined>(
    (latest, answer) => (latest && Number(latest.consumTime) < Number(answer.consumTime) ? latest : answer),
    undefined,
  )
}

export function attemptAnswers(query: Query): AnswerStore {
  const duration = durationOf(query)
  const full = Number(query.total_score) || 100
  const worth = new Map<number, number>()
  const queue = classAnswers(query.real_id)
  const note = attemptNote(`classTest_${userId()}_${query.real_id}_left`)
  let testId = 0
  let content: number | string = query.content || 0
  let total = Number(query.num) || 0

  async function load(place: number) {
    const from = place - (place % PAGE)
    const { rows } = readList(await getAttemptQuestions(content, testId, from))
    for (const { id, singleScore } of rows) worth.set(id, Number(singleScore))
    return new Map(rows.map((question, at) => [from + at, recordOf(question)]))
  }

  /** What the next page is opened with once the paper is over. */
  function finish({ answer_num, consum_time, total_points, exam_err_num }: AttemptResult): QueryValues {
    note.remove()
    queue.clear()
    const { total_score, customs_score, pageType, tiaoType, questionType, real_id, simplifyid, name } = query
    return {
      id: testId,
      num: total,
      content,
      answer_num,
      consum_time,
      duration,
      score: total_points,
      total_score,
      customs_score,
      errorNum: exam_err_num,
      pageType,
      tiaoType,
      questionType,
      paperId: real_id,
      real_id,
      simplifyid,
      name,
      qtype: 'teacher',
    }
  }

  async function submit(test: number | string, left: number) {
    // those that couldn't be saved before may get through by now
    await queue.flush(SOON)
    testId = Number(test)
    return submitAttempt(testId, duration - left, isQuick(query) ? 1 : 0)
  }

  return {
    async open() {
      const waiting = queue.waiting
      const begun = await beginAttempt(query.real_id)
      if (!done(begun)) {
        const result = await note.lostResult(queue, submit)
        if (result) return { result: finish(result) }
      }
      const { data } = accepted(begun)
      if (!data) return undefined
      const { id, contents } = data
      const saved = data.lastQuestion ?? []
      testId = id
      content = contents ?? 0
      // what an earlier visit could not send belongs to the answers to go on from
      const unsaved = waiting.filter(({ userExamId }) => userExamId === id)
      const latest = latestAnswer([...saved, ...unsaved])
      // the time of an attempt that is over says nothing of the next one
      const { test = id, left: noted = duration } = note.read()
      const left = Math.min(duration, latest?.consumTime ?? duration, test === id ? noted : duration)
      void queue.flush()

      const { rows: places } = readList(await getAttemptSlots(testId))
      if (!places.length) return undefined
      total = places.length
      const answers: AnswerMap = {}
      for (const { questionId, answer } of saved) answers[questionId] = answerOf(answer)
      for (const { id, answer } of places) if (answer) answers[id] = answerOf(answer)
      for (const { questionId, answer } of unsaved) answers[questionId] = answerOf(answer)

      const place = Math.max(
        0,
        places.findIndex(({ id }) => String(id) === String(latest?.questionId)),
      )
      const first = await load(place)
      return {
        questions: places.map((_, at) => first.get(at)),
        slots: places,
        answers,
        duration,
        left,
        place,
        resumed: Boolean(latest) || left < duration,
        load,
      }
    },

    save(question, answer, left) {
      const own = question.type === 7 ? worth.get(question.id) : undefined
      queue.add({
        questionId: question.id,
        userExamId: testId,
        answer: typeof answer === 'string' ? answer : JSON.stringify(answer),
        score: earned(question, answer, own || full / total),
        consumTime: left,
      })
    },
    keepTime: (left) => note.write({ test: testId, left }),
    unsaved: () => unsavedAnswers(queue),

    async handIn(left) {
      note.write({ test: testId, left, handedIn: true })
      const { data } = accepted(await submit(testId, left))
      return data && finish(data)
    },
  }
}
