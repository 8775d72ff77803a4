/** What users tell of questions, and what others have found about them. */

import { ranks } from '../banks/catalogue.ts'
import { CASE } from '../banks/parseBank.ts'
import { sampleQuestions } from '../banks/questions.ts'
import { articles } from '../knowledge/outlines/articles.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { notes } from './notes.ts'
import { FIRST_SET, scheduleOfSet } from './questionSets.ts'

interface Correction {
  question: number
  correct_type: string
  desc: string
  pics: string
}
const corrections = stored('corrections', () => new Map<Account, Correction[]>())

/**
 * Question and article are joined into one text, so asking for the same link twice leaves one
 * entry.
 */
const requestedLinks = stored('requested links', () => new Set<string>())

/** The library's articles that a test holds for, by the numbers under which the library opens them */
const articlesWith = (holds: (article: (typeof articles)[number]) => boolean) => ({
  code: 200,
  data: articles.flatMap((article, place) => {
    const { title, label, keywords, text } = article
    if (!holds(article)) return []
    // The number is the place in the full list, not among the hits, so it stays the same whatever
    // the test; submitLinkKnowledge subtracts the 1 again. The third article has id 3, a
    // browseCount of 120 + 3 * 43 = 249 and a likeCount of 18 + 3 * 7 = 39.
    const id = place + 1
    const keyword = keywords.slice(0, 3).join()
    return [
      { id, title, label, keyword, subTitle: text.split('\n')[0], browseCount: 120 + id * 43, likeCount: 18 + id * 7 },
    ]
  }),
})
const speaksOf = (word: unknown) => {
  const wanted = String(word ?? '').trim()
  // Without the check for an empty word every article would match, since any text includes ''.
  // Upper and lower case are told apart.
  return articlesWith(({ title, keywords }) => Boolean(wanted) && `${title} ${keywords.join(' ')}`.includes(wanted))
}

const DAY = 24 * 60 * 60 * 1000

/** Monday to Sunday */
function thisWeek() {
  const day = (time: number) => new Date(time).toLocaleDateString('sv-SE')
  // getDay counts from Sunday as 0, so the shift makes Monday 0 and Sunday 6: on a Wednesday (3 +
  // 6) % 7 = 2 days are taken off, on a Sunday 6.
  const monday = Date.now() - ((new Date().getDay() + 6) % 7) * DAY
  return { startTime: day(monday), endTime: day(monday + 6 * DAY) }
}

export function review(env: Record<string, string>): Routes[] {
  const questions = sampleQuestions(env.VITE_TITLE_KEY ?? '')
  // A set's number is FIRST_SET plus the bank's id, and this takes it back apart. The set may
  // arrive as text from the address, hence Number.
  const casesOf = (set: unknown) => questions.ofBank(Number(set) - FIRST_SET).filter(({ type }) => type === CASE)

  /** One set for each subject that has cases, of the first rank that learns it */
  function sets() {
    // The order of the ranks decides: the first bank that has a case of a subject stands for it,
    // and later banks with that subject are passed over. A bank is judged by its first case alone,
    // and one without cases adds nothing.
    const subjects = new Map<string, number>()
    for (const { id } of ranks.flatMap(({ banks }) => banks)) {
      const subject = questions.ofBank(id).find(({ type }) => type === CASE)?.subject
      if (subject && !subjects.has(subject)) subjects.set(subject, FIRST_SET + id)
    }
    return [...subjects].map(([name, id]) => ({
      id,
      name: `${name}关联题`,
      qnum: casesOf(id).reduce((sum, { parts }) => sum + parts.length, 0),
    }))
  }

  const routes: Routes = {
    'POST /services/api/user_question_correction/': signedIn(({ account, body }) => {
      const { correct_type = '', desc = '', pics = '' } = body
      const question = Number(body.question)
      if (!question || !correct_type || desc.trim().length < 5 || desc.length > 200) return refused('请将信息补充完整')
      corrections.set(account, [...(corrections.get(account) ?? []), { question, correct_type, desc, pics }])
      return { code: 0, msg: '提交成功' }
    }),

    'GET /revarad-api/question/wrongTopicExcessive/:bank': () => ({ code: 200, data: thisWeek() }),
    'GET /revarad-api/question/updateTop200TestCount': () => ({ code: 200, msg: '操作成功' }),

    'GET /revarad-api/question/selectRecommendKnowledge/:question': ({ params }) => {
      // An unknown question has no keywords here, so the answer is an empty list and not a
      // refusal.
      const about = questions.find(params.question)?.keywords ?? []
      return articlesWith(({ keywords }) => keywords.some((word) => about.includes(word)))
    },
    'POST /revarad-api/question/selectInterestKnowledge': ({ body }) => speaksOf(body.content),
    'POST /revarad-api/question/selectLinkKnowledge': ({ body }) => speaksOf(body.content),
    'POST /revarad-api/question/submitLinkKnowledge': signedIn(({ body }) => {
      // Articles are numbered from 1. A 0 or something that is no number leads to an index that
      // holds nothing, and is refused.
      if (!questions.find(body.id) || !articles[Number(body.articleId) - 1]) return refused('内容不存在')
      requestedLinks.add(`${body.id} ${body.articleId}`)
      return { code: 200, msg: '申请成功' }
    }),

    'GET /revarad-api/question/selectLinkQuestionTypeList': ({ account }) => ({
      code: 200,
      data: sets().map((set) => {
        // answerData is JSON text with one key for each answer; where no schedule exists, '{}'
        // makes the count 0.
        const answers = JSON.parse(scheduleOfSet(account, set.id)?.answerData ?? '{}')
        return { ...set, answerNum: Object.keys(answers).length }
      }),
    }),
    'GET /revarad-api/question/selectLinkQuestionBeforeList/:set/0': ({ params, origin }) => ({
      code: 200,
      data: casesOf(params.set).map(({ id, title, record }) => {
        // An empty title_img makes picture an empty text, so only the title remains.
        const picture = record.title_img && `<img src="${origin}/image-host/static/test-image/${record.title_img}">`
        return { id, title: `<p>${title}</p>${picture}` }
      }),
    }),
    'POST /services/api/get_link_question_list/': ({ body }) => {
      // The parts get ids built from their question's: the second part of question 37 becomes 37 *
      // 100 + 2 = 3702, which stays unique up to 99 parts. Options are lettered by place, and
      // there are letters for four of them. An unknown question gives a count of 0.
      const results = (questions.find(body.content_id)?.parts ?? []).map((part, at) => ({
        id: Number(body.content_id) * 100 + at + 1,
        title: part.title,
        option: JSON.stringify(Object.fromEntries(part.options.map((text, place) => ['ABCD'.charAt(place), text]))),
        rightkey: part.right,
        analysis: part.explanation,
      }))
      return { code: 0, data: { count: results.length, results } }
    },
  }
  // The notes work on the same questions object as the routes above.
  return [routes, notes(questions)]
}
