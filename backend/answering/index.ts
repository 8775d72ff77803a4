/** What the answering screens ask for besides the questions: explanations, translations, class papers, sprint practice. */

import { exchanges } from '../assistant/exchanges.ts'
import { listed, unlist } from '../banks/practice.ts'
import { type KnownQuestion, sampleQuestions } from '../banks/questions.ts'
import { isInSprintSet } from '../banks/records.ts'
import { wordPack } from '../banks/words.ts'
import { classTests } from '../classes/attempts.ts'
import { readAloud } from '../english/speech.ts'
import { notes } from '../review/notes.ts'
import type { Account } from '../shared/accounts.ts'
import { Content, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { comments } from './comments.ts'
import { explanations } from './explanations.ts'
import { singleQuestion } from './singleQuestion.ts'

/** Until then an explanation that nobody had asked for is "being written" */
const WRITING_TIME = 15_000
const PAGE = 30

/** How far a user is in a list, as the app sent it */
interface Schedule {
  answerData: string
  errAnswer: string
  currIndex: number
}

const find = (text: string) => wordPack().get(text) ?? wordPack().get(text.toLowerCase())

function translate(text: string) {
  // as real services do, it gives back what it doesn't know
  return { ...(find(text) ?? { dst: text }), src: text, src_tts: `/file-host/speech/${encodeURIComponent(text)}.wav` }
}

export function answering(env: Record<string, string>): Routes {
  const questions = sampleQuestions(env.VITE_TITLE_KEY ?? '')
  const said = comments(questions)
  const askedFirst = new Map<string, number>()
  const schedules = stored('schedules', () => new Map<string, Schedule>())

  const sprintOf = (bank: unknown) => questions.ofBank(bank).filter(({ record }) => isInSprintSet(record))

  const listOf = (account: Account, bank: string | undefined, list: 'wrong' | 'collected') => {
    const ids = listed(account, bank, list)
    return questions.ofBank(bank).filter(({ id }) => ids.has(String(id)))
  }
  const page = (list: KnownQuestion[], offset: unknown) =>
    list.slice(Number(offset), Number(offset) + PAGE).map(({ record }) => record)

  return {
    ...said.routes,
    ...singleQuestion(questions, said.countOf),
    ...classTests(questions),
    ...notes(questions),
    ...exchanges(questions),

    'POST /services/ai/base/get_ai_question/': ({ body }) => {
      const question = questions.find(body.question_id)
      const write = explanations[body.type]
      if (!question || !write) return refused('试题不存在')
      const key = `${question.id} ${body.type}`
      // most explanations have been written long ago
      const since = askedFirst.get(key) ?? (question.id % 4 ? 0 : Date.now())
      askedFirst.set(key, since)
      const ready = Date.now() - since >= WRITING_TIME
      return {
        code: 0,
        data: { [body.type]: ready ? write(question, questions.ofBank(question.record.contentsId)) : '-' },
      }
    },

    'POST /services/api/baidu_trans_api/': ({ body }) => {
      const text = String(body.query ?? '').trim()
      return text ? { code: 0, data: { trans_result: [translate(text)] } } : refused('缺少要翻译的内容')
    },

    'GET /file-host/speech/:name': ({ params: { name = '' } }) => {
      const words = name.replace(/\.wav$/, '').match(/[\w-]+/g) ?? []
      const phonetics = words.map((word) => find(word)?.dict?.word_result.simple_means.symbols[0]?.ph_am)
      return new Content('audio/wav', readAloud(phonetics.join(' ')))
    },

    'POST /services/api/function/reset_user_all_answer/': signedIn(({ body }) =>
      /^\w+_\d+$/.test(body.type) ? { code: 0, msg: '重置成功' } : refused('重置类型有误'),
    ),
    // the answers themselves are kept with the practice records that the phone uploads
    'POST /services/api/clear_answer_content_record/': signedIn(({ body }) =>
      questions.ofBank(body.content_id).length ? { code: 0, msg: '重置成功' } : refused('题库不存在'),
    ),

    'GET /revarad-api/school/english/selectQuestionIdList/:bank': ({ params }) => ({
      code: 200,
      data: sprintOf(params.bank).map(({ id }) => id),
    }),
    'GET /revarad-api/question/selectOrderTest/:bank/:offset': ({ params }) => ({
      code: 200,
      data: page(sprintOf(params.bank), params.offset),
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
    'POST /revarad-api/school/english/saveAnswer': signedIn(({ account, body }) => {
      const { answerData, errAnswer, currIndex } = body
      schedules.set(`${account.id} ${body.contentsId}`, { answerData, errAnswer, currIndex })
      return { code: 200, msg: '操作成功' }
    }),
    'GET /revarad-api/school/english/selectHearingSchedule/:bank': signedIn(({ account, params }) => ({
      code: 200,
      data: schedules.get(`${account.id} ${params.bank}`),
    })),
  }
}
