/** The crews' psychological assessment: questions out, answers in, a report of five fields. */
import { type Account, accountsInUse } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { fields, questions } from './assessmentQuestions.ts'
import { type Assessment, crewRecordOf, nextId, pickFields } from './crewRecords.ts'

/**
 * All six must be given before an assessment starts; an empty text, null or 0 counts as not given.
 */
const basics = ['sexStr', 'ageStr', 'xueliStr', 'workHoursStr', 'nianxinStr', 'haiyuanYearStr'] as const

const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')

/** The finished ones, the newest first. */
const finished = (account: Account) =>
  crewRecordOf(account)
    .assessments.filter(({ scores }) => scores)
    .sort((one, other) => other.time - one.time)

/** Nothing where an answer is missing or is none of its question's. */
function score(list: unknown): Map<string, number> | undefined {
  if (!Array.isArray(list)) return undefined
  // Keyed by question, so of two answers to the same question the later one counts. Ids are looked
  // up without conversion: a text "3" would not be found for a number 3.
  const answers = new Map(list.map((answer) => [answer?.problemId, answer?.option]))
  // Options count from 1, and the first rates highest: with five options, option 1 gives 1, option
  // 2 gives (5 - 2) / 4 = 0.75 and option 5 gives 0. A question needs at least two options, since
  // a single one would divide 0 by 0. NaN marks a missing or impossible answer.
  const rated = questions.map(({ id, field }) => {
    const option = answers.get(id)
    const isAnswer = Number.isInteger(option) && option >= 1 && option <= field.options.length
    return {
      name: field.name,
      rate: isAnswer ? (field.options.length - option) / (field.options.length - 1) : Number.NaN,
    }
  })
  // A single unusable answer voids the whole list, so no average is ever taken over part of the
  // questions.
  if (rated.some(({ rate }) => Number.isNaN(rate))) return undefined
  return new Map(
    fields.map(({ name }) => {
      // The mean of the field's rates in percent: 1, 0.75 and 0.5 give 225 / 3 = 75. Every field
      // needs at least one question, or the division yields NaN.
      const rates = rated.filter((one) => one.name === name).map(({ rate }) => rate)
      return [name, Math.round((100 * rates.reduce((sum, rate) => sum + rate, 0)) / rates.length)]
    }),
  )
}

/** A handler for the owner of the report that the address names. */
const report = (read: (one: Assessment, scores: Map<string, number>, account: Account) => unknown) =>
  signedIn(({ account, params }) => {
    // Searching only the account's own finished assessments makes a foreign id and an unfinished
    // one end in the same refusal.
    const one = finished(account).find(({ id }) => id === Number(params.id))
    return one?.scores ? { code: 200, data: read(one, one.scores, account) } : refused('测评报告不存在')
  })

/**
 * An assessment takes two calls in order: updEvaluationRecord stores the basics and returns an id,
 * and addUserProblemOption sends the answers with that id as recordId. Until the second succeeds
 * the record has no scores and stays out of the lists, the count and the reports.
 */
export const assessment = (): Routes => ({
  'GET /revarad-api/personal/getEvaluationCount': () => ({
    code: 200,
    data: accountsInUse().reduce((count, account) => count + finished(account).length, 2345),
  }),
  'GET /revarad-api/personal/getEvaluationProblemCount': () => ({ code: 200, data: questions.length }),
  'GET /revarad-api/personal/getEvaluationRecordInfo': signedIn(({ account }) => ({
    code: 200,
    data: crewRecordOf(account).assessments.at(-1)?.basics,
  })),
  'POST /revarad-api/personal/updEvaluationRecord': signedIn(({ account, body }) => {
    const given = pickFields(basics, body)
    if (basics.some((name) => !given[name])) return refused('请将信息填写完整')
    const id = nextId()
    // Stored without scores, which is what marks it as unfinished. Being the last in the list, its
    // basics are the ones getEvaluationRecordInfo returns from now on.
    crewRecordOf(account).assessments.push({ id, basics: given, time: Date.now() })
    return { code: 200, data: { id } }
  }),
  'GET /revarad-api/personal/getEvaluationProblemList': signedIn(() => ({
    code: 200,
    data: questions.map(({ id, title, field }) => ({
      id,
      title,
      ...Object.fromEntries([0, 1, 2, 3, 4].map((at) => [`option${at + 1}`, field.options[at] ?? ''])),
    })),
  })),
  'POST /revarad-api/personal/addUserProblemOption': signedIn(({ account, body }) => {
    // Compared without conversion, so recordId has to come back as the number that was handed out.
    const one = crewRecordOf(account).assessments.find(({ id }) => id === body.recordId)
    if (!one) return refused('测评记录不存在，请重新开始')
    const scores = score(body.list)
    if (!scores) return refused('还有题目未作答')
    // The time moves from the start to the submission, and the list of reports is sorted by it.
    // Sending answers again for the same record replaces its scores.
    Object.assign(one, { scores, time: Date.now() })
    return { code: 200, msg: '提交成功' }
  }),

  'GET /revarad-api/personal/getEvaluationList': signedIn(({ account }) => ({
    code: 200,
    data: finished(account).map(({ id, time }) => ({ id, creationTime: timeText(time) })),
  })),
  'DELETE /revarad-api/personal/delEvaluationRecord/:id': signedIn(({ account, params }) => {
    const { assessments } = crewRecordOf(account)
    const at = assessments.findIndex(({ id }) => id === Number(params.id))
    // This check has to come before the splice, because splice(-1, 1) would remove the last
    // assessment instead of none.
    if (at < 0) return refused('测评报告不存在')
    assessments.splice(at, 1)
    return { code: 200, msg: '删除成功' }
  }),
  'GET /revarad-api/personal/getUserEvaluation/:id': report(({ time }, _, { crew, name }) => ({
    userName: crew?.resume?.name ?? name,
    creationTime: timeText(time),
  })),
  'GET /revarad-api/personal/getUserEvaluationScore/:id': report((_, scores) =>
    [...scores].map(([problemType, points]) => ({ problemType, score: points })),
  ),
  'GET /revarad-api/personal/getUserEvaluationScoreList/:id': report((_, scores) =>
    fields.map(({ name, results }) => {
      // Bounds belong to the better band: 75 picks the first result, 74 and 50 the second, 49 the
      // third.
      const points = scores.get(name) ?? 0
      return { problemType: name, result: results[points >= 75 ? 0 : points >= 50 ? 1 : 2] }
    }),
  ),
})
