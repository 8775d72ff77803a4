/** Tests that the back end counted: what each user's list of past tests shows. */
import { type Routes, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

interface UserExam {
  id: number
  user: number
  /** Every id under which the test is looked for */
  contents: number[]
  test_type: number
  end_date: string
  total_points: number
  exam_err_num: number
  /** Seconds */
  consum_time: number
  qnum: number
}

/** Newest last */
export const userExamRows = stored('user exams', (): UserExam[] => [])

export const userExams = (): Routes => ({
  'GET /services/api/user_exam/': signedIn(({ account, query }) => {
    const kinds = query.test_type__in?.split(',').map(Number)
    const rows = userExamRows
      .filter(({ user }) => user === account.id)
      .filter(({ contents }) => !query.contents || contents.includes(Number(query.contents)))
      .filter(({ test_type }) => !kinds || kinds.includes(test_type))
      .filter(({ total_points }) => total_points >= (Number(query.total_points__gte) || 0))
      .reverse()
    return { count: rows.length, results: rows.slice(0, Number(query.limit) || 10) }
  }),
})
