/** Papers of a class: the back end has the questions, keeps every answer, and counts the points. */
import { attempt, done, reasonOf } from '@/common/ajax'
import { parseJson, parseList } from '@/common/json'
import { userId } from '@/common/session'
import type { Answer, AnswerMap } from '@/features/answering'
import type { Query } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import type { QuestionRecord } from '@/store'
import {
  type AttemptQuestion,
  beginAttempt,
  classAnswers,
  getAttemptQuestions,
  getAttemptSlots,
  type SavedAnswer,
  submitAttempt,
} from './api'
import { durationOf, isQuick } from './examQuery'
import { earned } from './sheet'
import type { AnswerStore } from './types'

const PAGE = 10

/** A letter stands for itself; the letters of a composite question come as JSON text. */
const answerOf = (text: string) => parseJson<Answer>(text, text)

const recordOf = ({ titleImg, ...question }: AttemptQuestion): QuestionRecord => ({ ...question, title_img: titleImg })

/** The least time is the latest: in whichever order the answers come. */
export function latestAnswer(answers: readonly SavedAnswer[]): SavedAnswer | undefined {
  return answers.reduce<SavedAnswer | undefined>(
    (latest, answer) => (latest && latest.consumTime <= answer.consumTime ? latest : answer),
    undefined,
  )
}

export function attemptAnswers(query: Query): AnswerStore {
  const duration = durationOf(query)
  const full = Number(query.total_score) || 100
  const worth = new Map<number, number>()
  const key = `classTest_${userId()}_${query.real_id}`
  const queue = classAnswers(query.real_id)
  /** The back end learns the time with the answers alone */
  const timeKey = `${key}_left`
  let testId = 0
  let refusal = ''
  let content: number | string | undefined = query.content
  let total = Number(query.num) || 0

  async function load(place: number) {
    const from = place - (place % PAGE)
    const { data = [] } = await getAttemptQuestions(content, testId, from)
    for (const { id, singleScore } of data) worth.set(id, Number(singleScore))
    return new Map(data.map((question, at) => [from + at, recordOf(question)]))
  }

  return {
    get refusal() {
      return refusal
    },
    async open() {
      // what an earlier visit could not send belongs to the answers to go on from
      if (!(await queue.flush())) throw new Error('answers still wait for the network')
      const begun = await beginAttempt(query.real_id)
      if (!done(begun)) refusal = reasonOf(begun)
      if (!done(begun) || !begun.data) return undefined
      const { id, contents, lastQuestion = [], questionBankIds, question_bank_ids } = begun.data
      testId = id
      content = contents
      const latest = latestAnswer(lastQuestion)
      const left = Math.min(duration, latest?.consumTime ?? duration, Number(getStorage(timeKey) || duration))

      const { data: places = [] } = await getAttemptSlots(testId)
      if (!places.length) return undefined
      total = places.length
      const answers: AnswerMap = {}
      for (const { questionId, answer } of lastQuestion) answers[questionId] = answerOf(answer)
      for (const { id, answer } of places) if (answer) answers[id] = answerOf(answer)
      for (const { userExamId, questionId, answer } of queue.waiting)
        if (userExamId === testId) answers[questionId] = answerOf(answer)

      const ids = parseList<number>(questionBankIds ?? question_bank_ids)
      const place = Math.max(0, latest ? ids.indexOf(Number(latest.questionId)) : 0)
      const first = await load(place)
      return {
        questions: places.map((_, at) => first.get(at)),
        slots: places.map(({ id, q_type, sprint_count }) => ({
          id,
          q_type,
          sprint_count,
          status: id in answers ? 1 : 3,
        })),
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
    // as text: a 0 would read like no entry
    keepTime: (left) => setStorage(timeKey, String(left)),

    async handIn(left) {
      if (!(await queue.flush())) {
        toast('还有答案未保存，请检查网络后重新交卷')
        return undefined
      }
      const { length: unsaved } = queue.waiting
      if (unsaved) toast(`${unsaved}道题的答案没能保存`)
      const reply = await attempt(submitAttempt(testId, duration - left, isQuick(query)))
      if (!reply?.data) return undefined
      removeStorage(timeKey)
      queue.clear()
      const { answer_num, consum_time, total_points, exam_err_num } = reply.data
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
    },
  }
}
