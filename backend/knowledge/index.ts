/** The knowledge library: exam outlines with their points, what users collect of them, and the articles. */

import { encipher } from '../banks/questionRecords.ts'
import { type KnownQuestion, sampleQuestions } from '../banks/questions.ts'
import type { Account } from '../shared/accounts.ts'
import { page } from '../shared/legal.ts'
import { list, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { articles } from './outlines/articles.ts'
import { type Book, type BookPoint, type BookTopic, sampleBooks } from './outlines/books.ts'
import { outlinePoints, toHtml } from './outlines/read.ts'
import { addPassages } from './passages.ts'

// Runs when the module is imported, so a bare import is enough to make the outlines searchable for
// the assistant; the tests rely on that. The function itself is handed over, not its result.
addPassages(outlinePoints)

/** The banks to which the questions about the articles belong */
const ARTICLE_BANKS = [31, 32, 33]

export function knowledge(env: Record<string, string>): Routes {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  const questions = sampleQuestions(titleKey)
  // Shared by all routes below. Books are built when first asked for and then kept, so the points
  // and topics found here are the same objects from request to request.
  const books = sampleBooks(questions)
  /** The ids of the points that each user has collected, the newest first */
  const collected = stored('collected points', () => new Map<Account, number[]>())
  // Counted by point id over all users together; a point that is missing here has not been read
  // yet.
  const readings = stored('readings of points', () => new Map<number, number>())
  // One set per article, at the article's id minus 1. The order of articles thus ties likes and
  // collections to their article, and a set holds a user at most once however often the button is
  // tapped.
  const likes = stored('liked articles', () => articles.map(() => new Set<Account>()))
  const keeps = stored('collected articles', () => articles.map(() => new Set<Account>()))

  // Gives an empty list to a visitor who is not signed in or has collected nothing. Otherwise it
  // is the stored array itself, so callers must build a new one instead of changing it.
  const ofUser = (account: Account | undefined) => (account && collected.get(account)) ?? []
  const collectorsOf = ({ id }: BookPoint) => [...collected.values()].filter((ids) => ids.includes(id)).length

  // The account is optional: without it the user's own count is 0 and the rest of the head is the
  // same.
  const headOf = ({ id, rank, category, subject, scope, points }: Book, account?: Account) => {
    const own = points.filter((point) => ofUser(account).includes(point.id)).length
    return { id, rank, category, subject, scope, extra: { exam_point_count: points.length, user_collect_count: own } }
  }
  const topicOf = ({ id, title, points, questions: about }: BookTopic) => ({
    id,
    title,
    article_count: points.length,
    question_count: about.length,
  })
  // A topic does not refer to its book, so the book is found through the topic's id, whose leading
  // digits are the book's.
  const placeOf = ({ id, chapterName, partName }: BookTopic) => {
    const { rank, subject } = books.bookOf(id) ?? {}
    return { rank, book_subject: subject, chapter_name: chapterName, part_name: partName }
  }
  // Picks plain fields because a point and its topic refer to each other, and JSON cannot hold
  // such a circle. The title is enciphered with the title key, while the content goes out as HTML.
  const pointOf = ({ id, title, html, topic }: BookPoint) => ({
    id,
    title: encipher(title, titleKey),
    content: html,
    point: topic.id,
    ...placeOf(topic),
  })
  const linkOf = (point: BookPoint, { id, record }: KnownQuestion) => ({
    question: id,
    question_get: { title: record.title },
    point_get: pointOf(point),
  })
  /** The earlier in its key words, the more a question is about them. */
  function pointAbout(id: unknown): BookPoint | undefined {
    const question = questions.find(id)
    if (!question) return undefined
    const book = books.ofBank(question.record.contentsId)
    // filter returns a new array, so the sort below does not disturb the reading order of the
    // book.
    const about = book?.points.filter((point) => point.questions.some((other) => other.id === question.id)) ?? []
    // The place of the question's first key word that the point shares. With key words A, B, a
    // point about B ranks 1 and a point about A ranks 0, so the latter is chosen. It is not -1
    // here, because a point holds only questions that share a key word with it. Equal ranks keep
    // their reading order.
    const rankOf = ({ keywords }: BookPoint) => question.keywords.findIndex((word) => keywords.includes(word))
    return about.sort((a, b) => rankOf(a) - rankOf(b))[0]
  }

  const articleAt = (id: unknown) => {
    // Ids are places counted from 1: "3" reads articles[2]. Zero, a number past the end or text
    // that is no number finds nothing.
    const article = articles[Number(id) - 1]
    if (!article) return undefined
    // One shared key word is enough for a question to count as being about the article. This is
    // worked out anew on each call.
    const about = ARTICLE_BANKS.flatMap((bank) => questions.ofBank(bank)).filter(({ keywords }) =>
      keywords.some((word) => article.keywords.includes(word)),
    )
    return { ...article, id: Number(id), about }
  }
  // Makes the handler for one kind of mark, so likes and collections share the same code. The
  // wanted state comes in status instead of being flipped, so sending the same request twice
  // changes nothing more.
  const toggle = (sets: Set<Account>[]) =>
    signedIn(({ account, body }) => {
      const set = sets[Number(body.articleId) - 1]
      if (!set) return refused('文章不存在')
      if (body.status) set.add(account)
      else set.delete(account)
      return { code: 200, msg: '操作成功' }
    })

  return {
    'GET /services/api/get_knowledge_book_list/': ({ query }) => ({
      code: 0,
      data: list(books.ofGroup(query.rank ?? ''), { limit: query.limit ?? '' }),
    }),
    'GET /services/api/knowledge_book/': ({ account, query }) => {
      // A missing rank or subject becomes empty text, which every name contains, so it does not
      // narrow the result.
      const { id, category__icontains: rank = '', subject__icontains: subject = '' } = query
      const book = books.find(id)
      // Only a missing id leads to the search by name. An id that is given but unknown yields an
      // empty list, not all books.
      const found = id === undefined ? books.matching(rank, subject) : book ? [book] : []
      return list(found.map((each) => headOf(each, account)))
    },
    'GET /services/api/knowledge_chapter/': ({ query }) => {
      const { book__category__icontains: rank = '', book__subject__icontains: subject = '' } = query
      return list(books.matching(rank, subject).flatMap(({ chapters }) => chapters))
    },
    'GET /services/api/examination_points/': ({ query }) => list(books.topicsOf(query.part).map(topicOf)),
    'GET /services/api/examination_points/:id/': ({ params }) => {
      const topic = books.topic(params.id)
      return topic && { ...topicOf(topic), ...placeOf(topic) }
    },

    'GET /services/api/knowledge_points/': ({ query }) => {
      // A topic takes precedence over a book when both are given. Where neither is found the list
      // is empty.
      const points = query.point ? books.topic(query.point)?.points : books.find(query.point__book)?.points
      return list((points ?? []).map(pointOf), query)
    },
    'GET /services/api/knowledge_points/:id/': ({ params }) => {
      const point = books.point(params.id)
      return point && pointOf(point)
    },
    'POST /services/api/get_knowledge_points_id_list/': ({ body }) => {
      // All ids go out at once, without paging, in reading order.
      const points = body.point_id ? books.topic(body.point_id)?.points : books.find(body.book_id)?.points
      return { code: 0, data: { ids: (points ?? []).map(({ id }) => ({ id })) } }
    },
    'POST /services/api/get_knowledge_point_info/': ({ account, body }) => {
      const point = books.point(body.point_id)
      if (!point) return refused('知识点不存在')
      // Counted only after the point is known to exist, and also for visitors who are not signed
      // in. The list by rank adds this number to its browse_count.
      readings.set(point.id, (readings.get(point.id) ?? 0) + 1)
      const is_collection = ofUser(account).includes(point.id)
      return { code: 0, data: { point_id: point.id, is_collection, relation_question_count: point.questions.length } }
    },
    'GET /services/api/point_relation_question/': ({ query }) => {
      // Asked by question, the answer is at most one link, to the point that fits best; asked by
      // point, it is a page of all its questions.
      if (query.question) {
        const question = questions.find(query.question)
        const point = pointAbout(query.question)
        return list(question && point ? [linkOf(point, question)] : [])
      }
      const point = books.point(query.point)
      return list(point ? point.questions.map((question) => linkOf(point, question)) : [], query)
    },

    'POST /services/api/user_collection_knowledge/': signedIn(({ account, body }) => {
      const point = books.point(body.point_id)
      if (!point) return refused('知识点不存在')
      const own = ofUser(account)
      const isNew = !own.includes(point.id)
      // Builds a new array, which keeps the newest first and each id at most once. Collecting 5
      // turns [7, 3] into [5, 7, 3]; the same request again takes it out.
      collected.set(account, isNew ? [point.id, ...own] : own.filter((id) => id !== point.id))
      return { code: 0, data: isNew ? 'add' : 'cancel' }
    }),
    'GET /services/api/user_collect_points/': signedIn(({ account }) =>
      list(
        ofUser(account)
          .flatMap((id) => books.point(id) ?? [])
          .map((point) => ({ point_get: pointOf(point), relation_question_count: point.questions.length })),
      ),
    ),
    'GET /services/api/get_knowledge_points_list/': ({ query }) => {
      const word = (query.search ?? '').trim().toLowerCase()
      // The counts start from a base worked out from the id, so that they stay the same between
      // requests, and real use is added. Point 31002 starts at 40 + 474 = 514 readings and 6
      // collections. An empty search word matches every point of the rank.
      const found = books
        .ofRank(query.rank ?? '')
        .flatMap(({ points }) => points)
        .filter(({ title, text }) => `${title} ${text}`.toLowerCase().includes(word))
        .map((point) => ({
          ...pointOf(point),
          browse_count: 40 + ((point.id * 37) % 900) + (readings.get(point.id) ?? 0),
          collection_count: ((point.id * 13) % 60) + collectorsOf(point),
        }))
      return { code: 0, data: list(found, query) }
    },

    'GET /services/api/knowledge_points_search/': ({ query }) => {
      const found = books.search(query.search ?? '')
      return list(
        found.map((point) => ({ ...pointOf(point), relation_question_count: point.questions.length })),
        query,
      )
    },

    'GET /revarad-api/article/getArticleInfo/:id': ({ account, params }) => {
      const article = articleAt(params.id)
      if (!article) return refused('文章不存在')
      const { id, title, label, keywords, text, about } = article
      // Set places start at 0 and article ids at 1. The like count has a fixed base too: article 2
      // starts at 18 + 14 = 32, and each user who likes it adds one.
      const liked = likes[id - 1]
      const data = {
        id,
        title,
        label,
        keyword: keywords.slice(0, 3).join(','),
        content: toHtml(text),
        pic: '',
        questionCount: about.length,
        likeCount: 18 + id * 7 + (liked?.size ?? 0),
        likeStatus: account && liked?.has(account) ? 1 : 0,
        collectStatus: account && keeps[id - 1]?.has(account) ? 1 : 0,
      }
      return { code: 200, data }
    },
    'GET /revarad-api/article/getArticleQuestionList/:id': ({ params }) => ({
      code: 200,
      data: articleAt(params.id)?.about.map(({ id, record }) => ({ id, title: record.title })) ?? [],
    }),
    'POST /revarad-api/article/addBrowseCount/:id': () => ({ code: 200, msg: '操作成功' }),
    'POST /revarad-api/article/setGiveThumb': toggle(likes),
    'POST /revarad-api/article/setUserArticle': toggle(keeps),
    // what a shared article opens outside the app
    'GET /image-host/static/download/article.html': ({ query }) => {
      const article = articleAt(query.id)
      return article && page(article.title, [toHtml(article.text)])
    },
  }
}
