/** What users and teachers say about the questions, and who may say no more. */

import { SINGLE } from '../banks/parseBank.ts'
import type { KnownQuestion, SampleQuestions } from '../banks/questions.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/**
 * Shared by the thread lists and byId, so a like or report found through the id shows in the
 * thread too. shownTo takes off earlierLikes, likedBy and reportedBy and sends the rest under
 * these names, so a new field reaches the app unless it is taken off there as well.
 */
interface Comment {
  id: number
  content: string
  /** Above 0: by a teacher */
  weight: number
  tel: string
  isAuth: boolean
  school: string
  name: string
  creation_time: string
  /** Likes from before the sample back end was started */
  earlierLikes: number
  /**
   * Holds the account objects themselves, so an account counts once here however often it is
   * added.
   */
  likedBy: Set<Account>
  reportedBy: Set<Account>
}

const SCHOOL = '远航航海培训中心'
const HOUR = 3_600_000
/**
 * Has no g flag, so test() keeps no position between calls and the same text gets the same result
 * each time.
 */
const ABUSE = /傻瓜|蠢货|滚开|加微信/

/**
 * The first option that is right, or with wanted false the first that is wrong. With B as the only
 * right letter of four, true gives the option at place 1 and false the one at place 0.
 */
const chosen = ({ options, right }: KnownQuestion, wanted: boolean) =>
  options.find((_, place) => right.includes('ABCD'.charAt(place)) === wanted)

type Remark = (question: KnownQuestion) => string

/**
 * These name one right or one wrong option, so earlierThread mixes them in for single-choice
 * questions only.
 */
const aboutOptions: Remark[] = [
  (question) => `第一次选了“${chosen(question, false)}”，看完解析才明白差在哪里。`,
  (question) => `记内容，不要记选项：${chosen(question, true)}。`,
  () => '上个月考试遇到了，选项顺序变了，只记字母会吃亏。',
]
const remarks: Remark[] = [
  ({ keywords, chapterName }) => `${keywords[0] ?? chapterName}每年都考，建议和同类的题放在一起练。`,
  () => '三刷了，终于不再犹豫。',
  () => '解析写得清楚，比死记硬背管用。',
  () => '值完夜班来打卡，今天第 60 题。',
  ({ subject }) => `有没有一起备考${subject}的？互相监督，争取一次过。`,
  () => '船上信号不好，先收藏，靠港后再细看。',
  () => '我们船上也是这么讲的，实际工作中用得到。',
  () => '错误率这么高，原来不止我一个人选错。',
  () => '把这题和前后几道的区别写进笔记里了，回头再看很快。',
  () => '已经通过考试，回来给大家加油！',
]

/**
 * The Swedish locale writes year-month-day and then the time, such as 2024-05-01 08:30:00, in the
 * server's own time zone.
 */
const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')
const hidden = (phone: string) => `${phone.slice(0, 3)}****${phone.slice(-4)}`

/**
 * One map for the comments of all threads, so a like or a report needs no question id. New ids are
 * its size plus one, which stays unique only as long as nothing is deleted from it.
 */
const byId = stored('comments by id', () => new Map<number, Comment>())

/**
 * The map's keys are numbers, so an id sent as text finds nothing. The set of reporters is what
 * lets the second report by the same account be told from the first.
 */
export const reportQuestionComment = signedIn(({ account, body }) => {
  const comment = byId.get(body.comment)
  if (!comment || !body.report_type) return refused('举报内容有误', 99999)
  if (comment.reportedBy.has(account)) return refused('您已举报过该评论', 99999)
  comment.reportedBy.add(account)
  return { code: 0, msg: '举报成功' }
})

export function comments(questions: SampleQuestions): { countOf: (question: number) => number; routes: Routes } {
  const threads = stored('comments', () => new Map<number, Comment[]>())

  // What is said overrides the defaults, because it is spread last. The id is taken from the map's
  // size before the comment goes in.
  function add(thread: Comment[], said: Partial<Comment>): void {
    const comment: Comment = {
      id: byId.size + 1,
      content: '',
      weight: 0,
      tel: '',
      isAuth: false,
      school: '',
      name: '',
      creation_time: timeText(Date.now()),
      earlierLikes: 0,
      likedBy: new Set(),
      reportedBy: new Set(),
      ...said,
    }
    byId.set(comment.id, comment)
    // teachers first, then the newest
    const place = thread.findIndex(({ weight }) => weight <= comment.weight)
    // With weights 1, 0, 0 in the thread, a new 0 goes in at place 1 and a new 1 at place 0. No
    // place is found when the thread is empty, or holds only teachers and the new comment is a
    // user's; then it goes to the end.
    thread.splice(place < 0 ? thread.length : place, 0, comment)
  }

  /** What was said before the sample back end was started: the same whenever it is. */
  function earlierThread(question: KnownQuestion): Comment[] {
    const thread: Comment[] = []
    const { id, explanation } = question
    // The last digit of the id picks the count: question 16 gets eight comments, question 10 none.
    const count = [0, 3, 1, 5, 0, 2, 8, 1, 0, 4][id % 10] ?? 0
    const fitting = question.type === SINGLE ? [...aboutOptions, ...remarks] : remarks
    // Runs from the oldest to the newest, because add puts each one before its equals. The age
    // grows with the square of index, at least 93 hours a step, so the up to 28 hours added from
    // the seed can't upset the order.
    for (let index = count; index > 0; index -= 1) {
      // Text, number and likes all follow from this. Question 3 at index 5 gives 46: 46 % 4 is 2,
      // so not isAuth, and 46 % 3 is 1, so it has 46 % 17 = 12 likes.
      const seed = id * 7 + index * 5
      add(thread, {
        content: fitting[seed % fitting.length]?.(question),
        tel: hidden(`13${(seed * 982_451_653) % 1_000_000_000}`),
        isAuth: seed % 4 === 0,
        earlierLikes: seed % 3 ? seed % 17 : 0,
        creation_time: timeText(Date.now() - (index * index * 31 + (seed % 29)) * HOUR),
      })
    }
    const [reason] = explanation.split('。')
    // Only ids ending in 1, 3, 6 or 9 have a count above 2. The teacher's remark comes on top of
    // that count, so question 1 starts with four comments, this one first.
    if (count > 2 && reason) {
      add(thread, {
        content: `抓住关键：${reason}。`,
        weight: 1,
        school: SCHOOL,
        name: '周明',
        earlierLikes: 9 + (id % 40),
      })
    }
    return thread
  }

  // Builds a thread on first use and keeps it. Building it anew would register its comments in
  // byId a second time and lose what users had added.
  function threadOf(id: unknown): Comment[] | undefined {
    const question = questions.find(id)
    if (!question) return undefined
    const thread = threads.get(question.id) ?? earlierThread(question)
    threads.set(question.id, thread)
    return thread
  }

  // Takes the reader first, so that the result can be handed to map. Without an account nothing
  // counts as liked or reported.
  const shownTo = (account: Account | undefined) => (comment: Comment) => {
    const { earlierLikes, likedBy, reportedBy, ...shown } = comment
    return {
      ...shown,
      like_status: Boolean(account && likedBy.has(account)),
      like_count: earlierLikes + likedBy.size,
      is_report: account && reportedBy.has(account) ? 1 : 0,
    }
  }

  const routes: Routes = {
    'POST /services/api/get_question_comment/': ({ body, account }) => {
      // An unknown question gets an empty list here, while posting to one is refused.
      const thread = threadOf(body.question_id) ?? []
      const { pageNum = 1, pageSize = 10 } = body
      // Pages count from 1: page 2 of size 10 is slice(10, 20), and a page past the end is empty.
      const page = thread.slice((pageNum - 1) * pageSize, pageNum * pageSize)
      return { code: 0, data: { count: thread.length, results: page.map(shownTo(account)) } }
    },

    'POST /services/api/function/submit_question_comment_like/': signedIn(({ account, body }) => {
      const comment = byId.get(body.comment_id)
      if (!comment) return refused('评论不存在')
      if (comment.likedBy.has(account)) return refused('您已点过赞')
      comment.likedBy.add(account)
      return { code: 0, msg: '点赞成功' }
    }),

    'POST /revarad-api/question/submitQuestionComment': signedIn(({ account, body }) => {
      const content = String(body.content ?? '').trim()
      const thread = threadOf(body.questionId)
      if (!thread) return refused('试题不存在')
      if (!content) return refused('请输入评论内容')
      if (account.muted) return refused('您已被禁言')
      if (ABUSE.test(content)) {
        // The mute stays on the account, so later comments stop at the check above, whatever they
        // say. The abusive one is never added to the thread.
        account.muted = true
        return refused('评论含有违规内容，您已被禁言')
      }
      const { teacher, name, phone } = account
      // A teacher appears by name and school and ranks above users; anyone else shows only the
      // masked phone number.
      add(thread, teacher ? { content, weight: 1, school: SCHOOL, name } : { content, tel: hidden(phone) })
      return { code: 200, msg: '评论成功' }
    }),
  }
  // Counting goes through threadOf as well, so asking for a count may build the thread.
  return { countOf: (question) => threadOf(question)?.length ?? 0, routes }
}
