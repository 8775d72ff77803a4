/** What the answering screens ask for besides the questions: explanations, translations, lists to practise. */

import { listed, unlist } from '../banks/practiceRecords.ts'
import { type KnownQuestion, sampleQuestions } from '../banks/questions.ts'
import { wordOf } from '../banks/wordPack.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { comments } from './comments.ts'
import { explanations } from './explanations.ts'
import { singleQuestion } from './singleQuestion.ts'
import { sprintSet } from './sprint.ts'

/** Until then an explanation that nobody had asked for is "being written" */
const WRITING_TIME = 15_000
/**
 * How many questions one call to page gives back at most.
 */
const PAGE = 30

/**
 * src and src_tts come after the spread, so they hold whatever the word's entry brings. The text
 * is encoded because it becomes part of a path and may contain spaces or slashes.
 */
function translate(text: string) {
  // as real services do, it gives back what it doesn't know
  return { ...(wordOf(text) ?? { dst: text }), src: text, src_tts: `/file-host/speech/${encodeURIComponent(text)}.wav` }
}

/**
 * Builds the question banks and the comment threads once and shares them among the three route
 * tables. askedFirst belongs to this call alone and isn't kept through stored.
 */
export function answering(env: Record<string, string>): Routes[] {
  const questions = sampleQuestions(env.VITE_TITLE_KEY ?? '')
  const said = comments(questions)
  const askedFirst = new Map<string, number>()

  // Goes through the bank and picks what is listed, so the result has the bank's order and leaves
  // out ids that the bank doesn't have. The ids are compared as text, hence String(id).
  const listOf = (account: Account, bank: string | undefined, list: 'wrong' | 'collected') => {
    const ids = listed(account, bank, list)
    return questions.ofBank(bank).filter(({ id }) => ids.has(String(id)))
  }
  // The offset counts questions, not pages: 30 gives places 30 to 59. It comes from the path as
  // text, and without Number the plus would join “30” and 30 to “3030”.
  const page = (list: KnownQuestion[], offset: unknown) =>
    list.slice(Number(offset), Number(offset) + PAGE).map(({ record }) => record)

  const routes: Routes = {
    'POST /services/ai/base/get_ai_question/': ({ body }) => {
      const question = questions.find(body.question_id)
      // The type in the request is the key in explanations, and it is also the name under which
      // the text goes back.
      const write = explanations[body.type]
      if (!question || !write) return refused('试题不存在')
      // Each kind of explanation of a question has its own waiting time.
      const key = `${question.id} ${body.type}`
      // most explanations have been written long ago
      const since = askedFirst.get(key) ?? (question.id % 4 ? 0 : Date.now())
      // Keeps the first time, so asking again doesn't start the wait anew. Question 8 begins to
      // wait when first asked for, since 8 % 4 is 0; question 7 gets 0 and is ready at once.
      askedFirst.set(key, since)
      // Until 15 seconds have passed the reply still has code 0, but with “-” in place of the
      // text. The explanation is put together only once it is ready.
      const ready = Date.now() - since >= WRITING_TIME
      return {
        code: 0,
        data: { [body.type]: ready ? write(question, questions.ofBank(question.record.contentsId)) : '-' },
      }
    },

    'POST /services/api/baidu_trans_api/': ({ body }) => {
      // Trimmed first, so that a query of blanks is refused like a missing one.
      const text = String(body.query ?? '').trim()
      return text ? { code: 0, data: { trans_result: [translate(text)] } } : refused('缺少要翻译的内容')
    },

    'POST /services/api/function/reset_user_all_answer/': signedIn(({ body }) =>
      /^\w+_\d+$/.test(body.type) ? { code: 0, msg: '重置成功' } : refused('重置类型有误'),
    ),
    // the answers themselves are kept with the practice records that the phone uploads
    'POST /services/api/clear_answer_content_record/': signedIn(({ body }) =>
      questions.ofBank(body.content_id).length ? { code: 0, msg: '重置成功' } : refused('题库不存在'),
    ),

    'GET /revarad-api/question/selectOrderTest/:bank/:offset': ({ params }) => ({
      code: 200,
      data: page(sprintSet(questions, params.bank), params.offset),
    }),
    'GET /services/api/my_error_questions/': signedIn(({ account, query }) => ({
      code: 0,
      data: listOf(account, query.content_id, 'wrong').map(({ id }) => id),
    })),
    'GET /revarad-api/question/getMyWrongTopic/:bank/:offset': signedIn(({ account, params }) => ({
      code: 200,
      data: page(listOf(account, params.bank, 'wrong'), params.offset),
    })),
    'DELETE /revarad-api/question/clearMyWrongQuestionAndCorrectAnswer/:question': signedIn(({ account, params }) => {
      // Needs only the question's id from the path, not its bank.
      unlist(account, params.question, 'wrong')
      return { code: 200, msg: '操作成功' }
    }),
    'GET /revarad-api/question/myCollectQuestionId/:bank': signedIn(({ account, params }) => ({
      code: 200,
      data: listOf(account, params.bank, 'collected').map(({ id }) => id),
    })),
    'GET /revarad-api/question/selectCollectQuestionTest/:bank/:offset': signedIn(({ account, params }) => ({
      code: 200,
      data: page(listOf(account, params.bank, 'collected'), params.offset),
    })),
    'POST /revarad-api/question/closeQuestionCollect/:question': signedIn(({ account, params }) => {
      unlist(account, params.question, 'collected')
      return { code: 200, msg: '操作成功' }
    }),
  }
  // singleQuestion gets the counting function of these same threads, so the number it shows
  // includes comments posted a moment ago.
  return [routes, said.routes, singleQuestion(questions, said.countOf)]
}
