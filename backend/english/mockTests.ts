/** The timed English tests: one paper an attempt, every answer kept at once, marked when it is handed in. */

import { userExamRows } from '../exams/userExams.ts'
import type { Account } from '../shared/accounts.ts'
import { type Call, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { examRank } from './chapters.ts'
import type { EnglishRank } from './englishRanks.ts'
import { isMap, progressOf } from './practice.ts'
import { questionLists, type SpokenQuestion, withCipher } from './questions.ts'

const MINUTES = 30
/**
 * The points in pointsOf and the counts in compose add up to this, so they must change together.
 * On deck: 15 heard questions at 3, 2 passages at 10, 5 readings at 1, 4 talks at 5 and an open
 * one at 10 make 45 + 20 + 5 + 20 + 10 = 100. Elsewhere one passage less is made up for by an open
 * question at 20.
 */
const FULL_MARKS = 100
const READING = 6
const OPEN = 10
const PASSAGE = 7
/** The list of past tests has them among the mock exams */
const TEST_TYPE = 2
/**
 * Compared with the rank's name, so it must stay the same as in the table of ranks. Other ranks
 * get these questions too, but their must_be_right_point is 0.
 */
const MUST_BE_RIGHT = '值班水手'

interface Answer {
  questionId: number
  answer: string
  score: number
  consumTime: number
  voice_count: number
}

interface Attempt {
  id: number
  user: number
  content: number
  rank: EnglishRank
  /**
   * Fixed when the attempt begins, so that answers are marked against the questions that were
   * sent.
   */
  paper: TestQuestion[]
  /** By question, the newest last */
  answers: Map<number, Answer>
  /** The points, once it is handed in */
  over?: Points
}

interface Points {
  total_points: number
  objective_point: number
  subjective_point: number
  must_be_right_point: number
}

const attempts = stored('English tests', () => new Map<number, Attempt>())

/**
 * Expects the numeric type of a question record. On a paper the type is text, which is why the
 * functions further down convert it with Number.
 */
const pointsOf = ({ type }: SpokenQuestion, { department }: EnglishRank): number => {
  if (type === READING) return 1
  // the ranks on deck have two passages in place of a long talk
  if (type === OPEN) return department === 'deck' ? 10 : 20
  if (type === PASSAGE) return 10
  return type === 1 ? 3 : 5
}

/** Another paper for each attempt of a user, in the order of the kinds. */
function compose(rank: EnglishRank, attempt: number) {
  const { heard, passages, talks } = questionLists()
  // Takes the next count questions for each attempt and starts again at the end of the list: with
  // 9 questions and a count of 2, attempt 3 gets places 6 and 7, attempt 4 gets 8 and 0. A list
  // shorter than count repeats questions. For an empty one the remainder is NaN, and the filter
  // drops the undefined entries.
  const some = (questions: SpokenQuestion[], count: number) =>
    Array.from({ length: count }, (_, place) => questions[(attempt * count + place) % questions.length]).filter(
      (question) => question !== undefined,
    )
  const ofType = (...types: number[]) => talks.filter(({ type }) => types.includes(type))
  const heardBy = (must: 0 | 1) => heard.filter(({ must_be_right }) => must_be_right === must)
  const questions = [
    ...some(heardBy(1), 2),
    ...some(heardBy(0), 13),
    ...some(passages, rank.department === 'deck' ? 2 : 1),
    ...some(ofType(READING), 5),
    ...some(ofType(5), 2),
    ...some(ofType(8, 9), 2),
    ...some(ofType(OPEN), 1),
  ]
  // The sound fields are taken out so that the paper has them under its own names only. They are
  // put back for pointsOf, which expects a whole record.
  return questions.map(({ audio_url, audio_url2, ...question }) => ({
    ...question,
    type: String(question.type),
    audioUrl: audio_url,
    audioUrl2: audio_url2,
    // it holds what is to be understood by hearing
    analysis: '',
    singleScore: pointsOf({ ...question, audio_url, audio_url2 }, rank),
  }))
}
type TestQuestion = ReturnType<typeof compose>[number]

/**
 * Attempts are told apart by the content id they were begun with, so the same rank under another
 * id has an open attempt of its own.
 */
const open = (account: Account, content: unknown) =>
  [...attempts.values()].find(
    (attempt) => attempt.user === account.id && attempt.content === Number(content) && !attempt.over,
  )

function begin(account: Account, content: number, rank: EnglishRank): Attempt {
  // The size of the map gives the next id, the first being 7001, so entries must never be deleted:
  // an id would be given out twice and overwrite an attempt.
  const id = 7000 + attempts.size + 1
  const earlier = [...attempts.values()].filter(({ user }) => user === account.id).length
  // Starting from the account's id gives users different papers, and each earlier attempt,
  // whatever its rank, moves this one on by one.
  const paper = compose(rank, account.id + earlier)
  const attempt = { id, user: account.id, content, rank, paper, answers: new Map() }
  attempts.set(id, attempt)
  return attempt
}

/** Letters are held against the paper; what was said has the score with which it came. */
function pointsFor({ type, rightkey, singleScore, children }: TestQuestion, given?: Answer): number {
  if (!given) return 0
  if (Number(type) === PASSAGE) {
    const parts: { id: number; rightkey: string }[] = JSON.parse(String(children))
    // Parsing relies on saveEnglishAnswer, which lets only a JSON object through for a passage.
    // Its keys are the ids of the parts, so {"1":"A","2":"C"} with one of two right earns 10 * 1 /
    // 2 = 5.
    const letters = JSON.parse(given.answer)
    return (singleScore * parts.filter(({ id, rightkey }) => letters[id] === rightkey).length) / parts.length
  }
  if (Number(type) <= 4) return given.answer === rightkey ? singleScore : 0
  // Kept between 0 and the question's own points: a score of 7 for a question worth 5 counts as 5.
  return Math.max(0, Math.min(given.score, singleScore))
}

/**
 * Parts of a passage give fractions: two of three right are 6.67 points, shown as 6.7. Sums are
 * rounded once, at their end.
 */
const rounded = (points: number) => Math.round(points * 10) / 10

/**
 * Besides marking, this adds a row to the list of past tests, so it must run once for each
 * attempt. handInEnglishTest sees to that by keeping the result in over.
 */
function finish(attempt: Attempt, seconds: number): Points {
  const marked = attempt.paper.map((question) => ({
    question,
    points: pointsFor(question, attempt.answers.get(question.id)),
  }))
  const sum = (wanted: (question: TestQuestion) => boolean) =>
    rounded(marked.reduce((points, one) => points + (wanted(one.question) ? one.points : 0), 0))
  // Types 1 to 4 and passages are marked by their letters and make up the objective points. The
  // rest is speech and makes up the subjective ones.
  const isHeard = ({ type }: TestQuestion) => Number(type) <= 4 || Number(type) === PASSAGE
  const total = sum(() => true)
  userExamRows.push({
    id: attempt.id,
    user: attempt.user,
    // a rank asks for its tests under its own id or under that of its examination
    contents: [attempt.rank.id, ...attempt.rank.contents.map(({ id }) => id)],
    test_type: TEST_TYPE,
    end_date: new Date().toLocaleString('sv'),
    total_points: total,
    exam_err_num: marked.filter(({ question, points }) => isHeard(question) && points < question.singleScore).length,
    consum_time: seconds,
    qnum: attempt.paper.length,
  })
  return {
    total_points: total,
    objective_point: sum(isHeard),
    subjective_point: sum((question) => !isHeard(question)),
    must_be_right_point: attempt.rank.name === MUST_BE_RIGHT ? sum(({ must_be_right }) => must_be_right === 1) : 0,
  }
}

const own = (account: Account, id: unknown) => {
  // Another user's attempt is treated like an unknown id, so every caller that goes through here
  // answers only for the account's own.
  const attempt = attempts.get(Number(id))
  return attempt?.user === account.id ? attempt : undefined
}

/** Nothing where the user sits no such English test. */
export function saveEnglishAnswer(account: Account, body: Call['body']) {
  const attempt = own(account, body.userExamId)
  if (!attempt) return undefined
  // The points are fixed at hand-in, so a later answer would no longer agree with them.
  if (attempt.over) return refused('考试已结束', 99999)
  const questionId = Number(body.questionId)
  const question = attempt.paper.find(({ id }) => id === questionId)
  if (!question) return refused('试题不在本卷中', 99999)
  if (Number(question.type) === PASSAGE && !isMap(body.answer)) return refused('答题数据有误', 99999)
  // A Map keeps the place of a key that is set again. Deleting it first moves the question to the
  // end: after answers to 1, 2 and 1 the order is 2, 1.
  attempt.answers.delete(questionId)
  attempt.answers.set(questionId, {
    questionId,
    answer: String(body.answer),
    score: Number(body.score) || 0,
    consumTime: Number(body.consumTime),
    voice_count: Number(body.voiceCount),
  })
  return { code: 0, msg: '保存成功' }
}

export function handInEnglishTest(account: Account, body: Call['body']) {
  const attempt = own(account, body.user_exam_id)
  if (!attempt) return undefined
  // the reply to the first hand-in may have been lost on its way
  attempt.over ??= finish(attempt, Number(body.consum_time) || 0)
  return { code: 0, data: attempt.over }
}

export function spokenTests(titleKey: string): Routes {
  return {
    'GET /revarad-api/school/english/practiceTestBrief': ({ query }) => ({
      code: 200,
      data: examRank(query.typeId) && {
        totalScore: String(FULL_MARKS),
        customsScore: '60',
        duration: String(MINUTES),
        typeId: query.typeId,
      },
    }),
    'GET /services/api/select_english_extracting_question/:content/:offset': signedIn(({ account, params }) => {
      const rank = examRank(params.content)
      if (!rank) return refused('暂无模拟考试', 99999)
      // Offset -1 asks only for the number of questions and must not begin an attempt. Any attempt
      // number will do for compose here, as the length of a paper does not depend on it.
      if (params.offset === '-1')
        return { code: 0, total: (open(account, params.content)?.paper ?? compose(rank, 0)).length }
      // Asking again before the hand-in returns the same paper and testId, so a reload loses no
      // answers.
      const { id, paper } = open(account, params.content) ?? begin(account, Number(params.content), rank)
      return { code: 0, data: paper.map((question) => withCipher(question, titleKey)), total: paper.length, testId: id }
    }),
    'POST /services/api/select_continue_test/': signedIn(({ account, body }) => {
      if (!examRank(body.contentsId)) return undefined
      const attempt = open(account, body.contentsId)
      if (!attempt?.answers.size) return { code: 0 }
      // Newest first. The spread makes a copy, so reversing it leaves the order of the answers
      // alone.
      const lastQuestion = [...attempt.answers.values()].reverse()
      return { code: 0, data: { lastQuestion, questionBankIds: JSON.stringify(attempt.paper.map(({ id }) => id)) } }
    }),
    'POST /services/api/test_question_look_back/': signedIn(({ account, body }) => {
      const attempt = own(account, body.paperId)
      if (!attempt) return undefined
      const results = attempt.paper.map(({ audioUrl, audioUrl2, ...question }) => ({
        ...question,
        audio_url: audioUrl,
        audio_url2: audioUrl2,
        status: progressOf(account).collected.has(question.id) ? 1 : 0,
        answer: attempt.answers.get(question.id)?.answer ?? '',
      }))
      // The count is that of the whole paper, while results stop at the limit, or at 10 without
      // one.
      return { code: 0, data: { count: results.length, results: results.slice(0, Number(body.limit) || 10) } }
    }),
    // the wrong ones of a test, a page at a time
    'GET /revarad-api/school/english/viewErrorTestQuestion': signedIn(({ account, query }) => {
      const attempt = own(account, query.examinationPaperId)
      if (!attempt) return undefined
      const wrong = attempt.paper.filter((question) => {
        const given = attempt.answers.get(question.id)
        // An unanswered question earns 0 points and so is listed too. Kinds above 7 are left out.
        return Number(question.type) <= PASSAGE && pointsFor(question, given) < question.singleScore
      })
      const from = Number(query.offset) || 0
      const page = wrong.slice(from, from + 10)
      const answered = page.map((question) => ({ ...question, answer: attempt.answers.get(question.id)?.answer ?? '' }))
      return { code: 200, data: answered.map((question) => withCipher(question, titleKey)) }
    }),
  }
}
