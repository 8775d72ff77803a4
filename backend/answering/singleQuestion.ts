/** A question by itself, with what its user has made of it. */

import { ranks } from '../banks/catalogue.ts'
import { collect, isCollected, unlist } from '../banks/practiceRecords.ts'
import type { SampleQuestions } from '../banks/questions.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/** What a user finds this hard joins the collection */
const COLLECTED_FROM = 4

/** A bank may consist of two parts; the user's records are kept under the bank's own id. */
const bankOf = (part: number): string => {
  // Finds the bank that has this part among its parts. Part and whole then share one list of
  // records, whichever contentsId a question carries.
  const bank = ranks.flatMap(({ banks }) => banks).find(({ parts }) => parts[part])
  // A part that no bank lists stands for itself.
  return String(bank?.id ?? part)
}

export function singleQuestion(questions: SampleQuestions, commentsOn: (question: number) => number): Routes {
  // Account, then question id, then stars. The inner keys are numbers, so ids that arrive as text
  // have to be converted before a lookup.
  const marks = stored('difficulty marks', () => new Map<Account, Map<number, number>>())
  // Undefined for someone signed out as well as for a question without a mark, so callers need a
  // single fallback.
  const markOf = (account: Account | undefined, question: number) => account && marks.get(account)?.get(question)

  return {
    'POST /services/api/get_ai_question_analysis_list/': ({ account, body }) => {
      const question = questions.find(body.id)
      if (!question) return refused('试题不存在')
      const { id, record } = question
      // These replace the record's fields of the same names in the reply, so they must be spread
      // after it. The user's own mark goes before the bank's star, and an error_rate of 37 becomes
      // 0.37.
      const own = {
        star: markOf(account, id) ?? record.star,
        // a percentage in the banks, a share here
        error_rate: record.error_rate / 100,
        status: account && isCollected(account, String(id)) ? 1 : 0,
        comment_count: commentsOn(id),
      }
      return { code: 0, data: [{ ...record, ...own }] }
    },

    'POST /revarad-api/question/saveQuestionCollect/:question': signedIn(({ account, params }) => {
      // The question is looked up before anything is collected: an unknown id is refused, and the
      // record tells which bank to file it under.
      const question = questions.find(params.question)
      if (!question) return refused('试题不存在')
      collect(account, bankOf(question.record.contentsId), String(question.id))
      return { code: 200, msg: '收藏成功' }
    }),
    'POST /services/api/close_question_collect/': signedIn(({ account, body }) => {
      unlist(account, String(body.question_id), 'collected')
      return { code: 0, msg: '取消收藏成功' }
    }),

    'GET /services/api/user_question_mark/': signedIn(({ account, query }) => {
      const mark = markOf(account, Number(query.question))
      // The reply is a list with one entry or none, and count agrees with it.
      return { count: mark ? 1 : 0, results: mark ? [{ question: Number(query.question), mark }] : [] }
    }),
    'POST /services/api/save_user_question_mark/': signedIn(({ account, body }) => {
      const question = questions.find(body.questionId)
      if (!question) return refused('试题不存在')
      // includes compares strictly, so a mark sent as the text “4” is refused, as are 0 and 4.5.
      if (![1, 2, 3, 4, 5].includes(body.mark)) return refused('请选择1至5星')
      // Map.set returns the map, so this makes the user's map if there is none, puts the mark in
      // and stores it in one go. A second mark replaces the first.
      marks.set(account, (marks.get(account) ?? new Map<number, number>()).set(question.id, body.mark))
      // Marks of 4 and 5 collect the question. A lower mark given later leaves it in the
      // collection.
      if (body.mark >= COLLECTED_FROM) collect(account, bankOf(question.record.contentsId), String(question.id))
      return { code: 0, msg: '标记成功' }
    }),
  }
}
