/** Papers that a class sits, and the attempts of its students. Whatever a phone says, the answers are judged here. */

import { CASE } from '../banks/parseBank.ts'
import type { KnownQuestion, SampleQuestions } from '../banks/questions.ts'
import { userExamRows } from '../exams/userExams.ts'
import type { Account } from '../shared/accounts.ts'
import { type Call, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { isIn, teacherOf } from './classRecords.ts'
import { shuffled } from './optionOrder.ts'
import { banksOfTeachers, type DrawRule } from './teacherBanks.ts'

export interface PaperQuestion {
  id: number
  points: number
}

export interface Paper {
  id: number
  name: string
  /** Whose questions it is made of */
  bank: number
  /** Minutes */
  duration: number
  /** In their order; none where each student gets a paper of their own */
  questions: PaperQuestion[]
  rule?: DrawRule[]
  /** Can be begun between these times alone; always where there are none */
  window?: { from: number; to: number }
  /** The teacher who set it; without one everybody may look at it and sit it */
  teacher?: number
  /** The classes whose students sit it */
  classes?: number[]
  isHidden?: boolean
  /** Each student sees the options in another order */
  is_option_random?: boolean
}

interface GivenAnswer {
  questionId: number
  /** A letter; of a case the letters of its parts, as JSON text */
  answer: string
  /** Seconds that were left */
  consumTime: number
}

export interface Attempt {
  id: number
  paper: Paper
  /** The paper's, or those drawn for this student; what becomes of the paper later changes nothing here */
  questions: PaperQuestion[]
  user: number
  start: number
  end?: number
  /** By question, the newest last */
  answers: Map<number, GivenAnswer>
  /** Once it is handed in */
  result?: { answer_num: number; consum_time: number; total_points: number; exam_err_num: number }
}

const PAGE = 10
const FIRST_ID = 500_001

export const papers = stored('class papers', () => new Map<number, Paper>())
export const attempts = stored('class attempts', () => new Map<number, Attempt>())

/** Taken off the list of past papers by their students */
const forgotten = stored('forgotten papers', () => new Set<number>())

export const nextAttempt = () => FIRST_ID + attempts.size
export const attemptsOf = (account: Account) => [...attempts.values()].filter(({ user }) => user === account.id)

const SAMPLE = 301
/** One that everybody may sit: questions from all over a bank, and a case at its end. */
function addSamplePaper(questions: SampleQuestions): void {
  const id = SAMPLE
  const bank = 21
  const all = questions.ofBank(bank)
  const singles = all.filter(({ type }) => type !== CASE).filter((_, place) => place % 12 === 0)
  const chosen = [...singles.slice(0, 19), ...all.filter(({ type }) => type === CASE).slice(0, 1)]
  const points = 100 / chosen.length
  papers.set(id, {
    id,
    name: '船舶操纵与避碰（第一至四章）',
    bank,
    duration: 30,
    questions: chosen.map((question) => ({ id: question.id, points })),
  })
}

const lettersOf = (answer: string): Record<string, string> | undefined => {
  try {
    const letters = JSON.parse(answer)
    return typeof letters === 'object' && letters ? letters : undefined
  } catch {
    return undefined
  }
}

/** Which share of a question's points an answer earns. */
function shareOf({ type, right, parts }: KnownQuestion, answer: string): number {
  if (type !== CASE) return answer === right ? 1 : 0
  const letters = lettersOf(answer) ?? {}
  return parts.filter((part, place) => letters[place + 1] === part.right).length / parts.length
}

const dateText = (time: number) => new Date(time).toLocaleString('sv')
const rounded = (points: number) => Math.round(points * 100) / 100

/** Why this user can't begin a paper now, if there is a reason. */
function whyNot(account: Account, { window, classes, isHidden }: Paper): string | undefined {
  const now = Date.now()
  if (classes && !isIn(account, classes)) return '您还没有加入该试卷的班级'
  if (isHidden) return '该试卷未开启'
  if (window && (now < window.from || now > window.to)) return '不在考试时间内'
  return undefined
}

const isSetBy = (account: Account, { teacher }: Paper) => teacher !== undefined && teacherOf(account)?.id === teacher

export function judging(questions: SampleQuestions) {
  const marksOf = ({ id: attempt, paper, questions: asked, answers }: Attempt) =>
    asked.flatMap(({ id, points }) => {
      const known = questions.find(id)
      const question = known && paper.is_option_random ? shuffled(known, attempt) : known
      const given = answers.get(id)
      return question ? [{ question, given, points, share: given ? shareOf(question, given.answer) : 0 }] : []
    })

  function handIn(attempt: Attempt, seconds: number) {
    const marks = marksOf(attempt)
    return {
      answer_num: attempt.answers.size,
      consum_time: Math.min(seconds, attempt.paper.duration * 60),
      total_points: rounded(marks.reduce((sum, { points, share }) => sum + points * share, 0)),
      exam_err_num: marks.filter(({ given, share }) => given && share < 1).length,
    }
  }
  return { marksOf, handIn }
}

const own = (account: Account, id: unknown) => {
  const attempt = attempts.get(Number(id))
  return attempt?.user === account.id ? attempt : undefined
}

/** What a student answers and hands in; nothing where the user sits no such paper. */
export function classAttempts(questions: SampleQuestions) {
  const { handIn } = judging(questions)
  return {
    saveAnswer(account: Account, body: Call['body']) {
      const attempt = own(account, body.userExamId)
      if (!attempt) return undefined
      if (attempt.result) return refused('考试已结束')
      const questionId = Number(body.questionId)
      const answer = String(body.answer)
      const question = attempt.questions.some(({ id }) => id === questionId) && questions.find(questionId)
      if (!question) return refused('试题不在本卷中')
      if (question.type === CASE ? !lettersOf(answer) : !/^[A-D]$/.test(answer)) return refused('答题数据有误')
      attempt.answers.delete(questionId)
      attempt.answers.set(questionId, { questionId, answer, consumTime: Number(body.consumTime) || 0 })
      return { code: 0, msg: '保存成功' }
    },
    // the phone may ask again where the reply was lost: the first hand-in counts
    submit(account: Account, body: Call['body']) {
      const attempt = own(account, body.user_exam_id)
      if (!attempt) return undefined
      attempt.end ??= Date.now()
      attempt.result ??= handIn(attempt, Number(body.consum_time) || 0)
      return { code: 0, data: attempt.result }
    },
  }
}

export function classTests(questions: SampleQuestions): Routes {
  if (!papers.has(SAMPLE)) addSamplePaper(questions)
  const { marksOf } = judging(questions)
  const { drawBy } = banksOfTeachers(questions)

  const review = (attempt: Attempt, wrongOnly: boolean) =>
    marksOf(attempt)
      .filter(({ given, share }) => !wrongOnly || (given && share < 1))
      .map(({ question, given }) => ({ ...question.record, answer: given?.answer ?? '' }))

  /** Class papers and English tests, the latest first */
  function pastPapers(account: Account) {
    const ofClass = attemptsOf(account).flatMap(({ id, paper, questions: asked, start, result }) =>
      result ? [{ id, ...result, qnum: asked.length, date: dateText(start), name: paper.name, urlFlag: '' }] : [],
    )
    const english = userExamRows
      .filter(({ user }) => user === account.id)
      .map((exam) => ({ ...exam, answer_num: exam.qnum, date: exam.end_date, name: '英语模拟考试', urlFlag: '1' }))
    return [...ofClass, ...english]
      .filter(({ id }) => !forgotten.has(id))
      .sort((a, b) => b.date.localeCompare(a.date))
      .map(({ id, name, urlFlag, date, total_points, answer_num, exam_err_num, qnum }) => ({
        id,
        name,
        urlFlag,
        subName: urlFlag ? '听力与会话' : '随堂测试',
        startDate: date,
        totalPoints: total_points.toFixed(2),
        wrongRate: `${exam_err_num}/${qnum}`,
        correct: (answer_num - exam_err_num) / qnum,
      }))
  }

  return {
    'POST /services/api/create_teacher_test/': signedIn(({ account, body }) => {
      const paper = papers.get(Number(body.paper_id))
      if (!paper) return refused('试卷不存在')
      let attempt = attemptsOf(account).find((one) => one.paper.id === paper.id)
      if (attempt?.result) return refused('您已完成该试卷')
      if (!attempt) {
        const reason = whyNot(account, paper)
        if (reason) return refused(reason)
        const id = nextAttempt()
        const asked = paper.rule ? drawBy(paper.rule) : paper.questions
        attempt = { id, paper, questions: asked, user: account.id, start: Date.now(), answers: new Map() }
        attempts.set(id, attempt)
      }
      return {
        code: 0,
        data: {
          id: attempt.id,
          contents: paper.bank,
          lastQuestion: [...attempt.answers.values()].reverse(),
          questionBankIds: JSON.stringify(attempt.questions.map(({ id }) => id)),
        },
      }
    }),

    'POST /services/api/get_userexam_banks/': signedIn(({ account, body }) => {
      const attempt = own(account, body.exam_id)
      return (
        attempt && {
          code: 0,
          data: marksOf(attempt).map(({ question: { id, record }, given }) => ({
            id,
            answer: given?.answer ?? '',
            q_type: record.q_type,
            sprint_count: record.sprint_count,
          })),
        }
      )
    }),

    'GET /services/api/select_extracting_question/:content/:part/1/:attempt/:offset': signedIn(
      ({ account, params }) => {
        const attempt = own(account, params.attempt)
        const from = Number(params.offset) || 0
        return (
          attempt && {
            code: 0,
            total: attempt.questions.length,
            data: marksOf(attempt)
              .slice(from, from + PAGE)
              .map(({ question: { record }, points }) => {
                const { title_img, ai_analysis: _afterwards, ...question } = record
                return { ...question, titleImg: title_img, singleScore: points }
              }),
          }
        )
      },
    ),

    'POST /services/admin/teachers/get_test_teacher_paper_question/': signedIn(({ account, body }) => {
      const paper = papers.get(Number(body.paper_id))
      if (!paper || (paper.teacher && !isSetBy(account, paper))) return refused('试卷不存在')
      const results = paper.questions.flatMap(({ id }) => questions.find(id)?.record ?? [])
      return { code: 0, data: { count: results.length, results } }
    }),
    'POST /services/api/get_review_question_list/': signedIn(({ account, body }) => {
      const attempt = own(account, body.id)
      // a test that still runs doesn't show its answers
      return attempt?.result && { code: 0, data: review(attempt, false) }
    }),
    'POST /services/api/get_user_err_question_list/': signedIn(({ account, body }) => {
      const attempt = attempts.get(Number(body.id))
      const mayRead = attempt?.result && (attempt.user === account.id || isSetBy(account, attempt.paper))
      return mayRead ? { code: 0, data: review(attempt, true) } : undefined
    }),

    'GET /revarad-api/question/selectPreviousTestList': signedIn(({ account }) => {
      const rows = pastPapers(account)
      return { code: 200, total: rows.length, rows }
    }),
    'GET /revarad-api/question/delPastDue/:paper': signedIn(({ account, params }) => {
      const id = Number(params.paper)
      if (!pastPapers(account).some((paper) => paper.id === id)) return undefined
      forgotten.add(id)
      return { code: 200, msg: '删除成功' }
    }),
  }
}
