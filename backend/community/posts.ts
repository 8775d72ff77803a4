/** Posts and what is said to them: lists, comments, likes, search. */
import { reportQuestionComment } from '../answering/comments.ts'
import type { Account } from '../shared/accounts.ts'
import { type Call, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import {
  attentionOf,
  type Comment,
  likesOf,
  listOf,
  type Post,
  type PostKind,
  personOf,
  tables,
  timeText,
  toggleLike,
} from './tables.ts'

/**
 * The Record type demands a label for each PostKind, so a new kind does not compile until it has
 * one here.
 */
const tags: Record<PostKind, string> = {
  scj: '晒成绩',
  bkbd: '航运圈',
  cyq: '航运见闻',
  xsl: '悬赏令',
  flyz: '法律援助',
}
/** What users publish by themselves. */
const published = ['scj', 'bkbd', 'cyq']
/**
 * Besides filtering lists, this decides what its author may delete: remove refuses posts of the
 * other types.
 */
export const isPlain = ({ type }: Post) => published.includes(type)
const isBounty = ({ type }: Post) => type === 'xsl'

const gone = refused('该内容已被删除')
const repliesTo = (id: number) => tables.comments.rows.filter(({ replyId }) => replyId === id)
/**
 * Comments directly under the post. Replies to them are left out, and the replyCount and the
 * number of participants in postFor leave them out too.
 */
const commentsOn = (post: Post) => tables.comments.newest(({ postId, replyId }) => postId === post.id && !replyId)
/** The best one first. */
const answersOf = (post: Post) =>
  commentsOn(post).sort((a, b) => Number(b.id === post.best) - Number(a.id === post.best))

/**
 * For a visitor who is not signed in the compared id is undefined, which matches no like, so the
 * flag is 0.
 */
const isLikedBy = (account: Account | undefined, on: 'post' | 'comment', id: number) =>
  likesOf(on, id).some(({ userId }) => userId === account?.id) ? 1 : 0

/**
 * Takes the account first, so that the result can serve listOf as the function for one row. The
 * fields best and time are sent only as status and creation, and sub is not sent at all.
 */
export const postFor = (account: Account | undefined) => (post: Post) => {
  const { best, time, sub, ...record } = post
  // Participants are counted by distinct author: three comments by two users give a replyCount of
  // 3 but two participants.
  const comments = commentsOn(post)
  return {
    ...record,
    ...personOf(post.userId),
    creation: timeText(time),
    tag: tags[post.type],
    participation: `${new Set(comments.map(({ userId }) => userId)).size}人参与`,
    status: best ? '已完成' : '进行中',
    replyCount: comments.length,
    likeCount: likesOf('post', post.id).length,
    likeFlag: isLikedBy(account, 'post', post.id),
    attentionflag: attentionOf(account, post.userId),
  }
}

/**
 * The post is looked up for isBest and rewardFee; if it is gone, isBest is 0 and there is no
 * reward.
 */
export const commentFor = (account: Account | undefined) => (comment: Comment) => {
  const post = tables.posts.find(comment.postId)
  return {
    id: comment.id,
    userId: comment.userId,
    timelineId: comment.postId,
    ...personOf(comment.userId),
    content: comment.content,
    creation: timeText(comment.time),
    replyCount: repliesTo(comment.id).length,
    likeFlag: isLikedBy(account, 'comment', comment.id),
    replyLikeCount: likesOf('comment', comment.id).length,
    isBest: post?.best === comment.id ? 1 : 0,
    rewardFee: post?.rewardFee,
  }
}

/**
 * The same row as commentFor with two fields renamed: the answer's time becomes replyCreation, to
 * stand apart from the time of its question in timelineCreation.
 */
const answerFor = (account: Account | undefined) => (answer: Comment) => {
  const post = tables.posts.find(answer.postId)
  const { isBest, creation, ...shown } = commentFor(account)(answer)
  return {
    ...shown,
    is_best: isBest,
    replyCreation: creation,
    title: post?.title,
    timelineContent: post?.content,
    timelineCreation: post && timeText(post.time),
  }
}

/** The picture addresses of a form; undefined where something else has been sent. */
export function readPictures(imgs: unknown, most: number): string | undefined {
  // The form sends the list as JSON text. A missing value counts as an empty list, while broken
  // JSON throws and ends in the catch. Callers must compare with undefined, since an empty list is
  // a valid result.
  try {
    const list = JSON.parse(String(imgs || '[]'))
    const fits = Array.isArray(list) && list.length <= most && list.every((address) => /^https?:\/\//.test(address))
    // Written out again as JSON, so the stored text begins with "[", by which picturesOf in the
    // older list recognises it.
    return fits ? JSON.stringify(list) : undefined
  } catch {
    return undefined
  }
}

const publish = signedIn(({ account, body }) => {
  const content = String(body.content ?? '')
  const imgs = readPictures(body.imgs, 2)
  const type = body.type ?? 'bkbd'
  if (!content.trim()) return refused('请填写内容再发布')
  if (content.length > 500) return refused('内容不能超过500字')
  // The type xsl is refused here, so a bounty question can come about only through the paid order.
  if (imgs === undefined || !published.includes(type)) return refused('发布内容有误')
  if (account.muted) return refused('您已被禁言')
  tables.posts.add({ userId: account.id, type, title: '', sub: '', content, imgs })
  return { code: 200, msg: '发布成功' }
})

const say = signedIn(({ account, body }) => {
  const post = tables.posts.find(body.timelineId)
  const answer = body.replyId ? tables.comments.find(body.replyId) : undefined
  const content = String(body.content ?? '')
  // The comment replied to must stand under the same post; one that was not found fails this
  // comparison too. Otherwise a reply could be attached to one post and point into another.
  if (!post || (body.replyId && answer?.postId !== post.id)) return gone
  if (!content.trim()) return refused('请输入评论内容')
  if (content.length > 200) return refused('评论不能超过200字')
  if (account.muted) return refused('您已被禁言')
  // Returns the new comment's id, the kind of id by which subjectOf looks up a comment letter's
  // target. Directly under a post, replyId stays undefined, which is how commentsOn recognises it.
  return {
    code: 200,
    data: tables.comments.add({ userId: account.id, postId: post.id, replyId: answer?.id, content }).id,
  }
})

function forget(comments: Comment[]): void {
  // The ids are collected before anything is deleted, because repliesTo reads the same table. The
  // set also takes care of replies that are already in the given list.
  const ids = new Set(comments.flatMap(({ id }) => [id, ...repliesTo(id).map((reply) => reply.id)]))
  tables.comments.delete(({ id }) => ids.has(id))
  // Likes on posts have ids of another table, so "on" must be compared along with the target.
  tables.likes.delete(({ on, target }) => on === 'comment' && ids.has(target))
}

const remove = signedIn(({ account, body }) => {
  // The action "interact" means a comment; anything else is taken as a post.
  const record = body.action === 'interact' ? tables.comments.find(body.id) : tables.posts.find(body.id)
  // A record that does not exist has no userId and is refused in the same way as one that belongs
  // to somebody else.
  if (record?.userId !== account.id) return refused('只能删除自己发布的内容', 99999)
  // Only comments have a postId, which tells the two kinds of record apart, for the compiler as
  // well.
  if ('postId' in record) {
    // the reward has been paid for it
    if (tables.posts.rows.some(({ best }) => best === record.id)) return refused('最佳答案不能删除', 99999)
    forget([record])
    return { code: 0, msg: '删除成功' }
  }
  if (!isPlain(record)) return refused('悬赏令不能删除', 99999)
  // Comments and their likes go first, then the likes of the post and last the post itself, so
  // nothing is left that points to it.
  forget(tables.comments.rows.filter(({ postId }) => postId === record.id))
  tables.likes.delete(({ on, target }) => on === 'post' && target === record.id)
  tables.posts.delete((post) => post === record)
  return { code: 0, msg: '删除成功' }
})

/**
 * One entry for each pair of account and comment, such as "7 31", which lets a user report a
 * comment once.
 */
const reports = stored('community reports', () => new Set<string>())
/** Comments on questions are reported at the same address, in another field. */
const report = (call: Call) => {
  const { account, body } = call
  // Without a reply field the report is about a comment on a question and goes to the other
  // handler with the whole call.
  if (!body.reply) return reportQuestionComment(call)
  const key = `${account?.id} ${body.reply}`
  if (!account) return refused('登录状态已过期，请重新登录', 401)
  if (!tables.comments.find(body.reply)) return refused('评论不存在', 99999)
  if (reports.has(key)) return refused('您已举报过该评论', 99999)
  reports.add(key)
  return { code: 0, msg: '举报成功' }
}

/**
 * A single post in the shape of a list; one that is missing gives total 0 and no rows instead of a
 * refusal.
 */
const one = (post: Post | undefined, account: Account | undefined) => ({
  code: 200,
  total: post ? 1 : 0,
  rows: post ? [postFor(account)(post)] : [],
})
const found = '/revarad-api/found/dynamic'
const dynamic = `${found}/foundDynamic`

export const posts = (): Routes => ({
  [`GET ${found}/foundList`]: ({ account, query }) => {
    // The type narrows the choice only among plain posts, so asking for xsl here finds nothing.
    const wanted = (post: Post) => isPlain(post) && (!query.type || post.type === query.type)
    return listOf(tables.posts.newest(wanted), query, postFor(account))
  },
  [`GET ${found}/foundXSLList`]: ({ account, query }) => listOf(tables.posts.newest(isBounty), query, postFor(account)),
  // Finds a post of any kind by its id; the author in the address is not used.
  [`GET ${dynamic}/dynamicup/:id/:author`]: ({ account, params }) => one(tables.posts.find(params.id), account),
  [`GET ${dynamic}/xsqzup/:id`]: ({ account, params }) => {
    const post = tables.posts.find(params.id)
    // A post of another kind is treated as if it did not exist.
    return one(post && isBounty(post) ? post : undefined, account)
  },
  [`GET ${dynamic}/dynamicdown/:id`]: ({ account, params, query }) => {
    const post = tables.posts.find(params.id)
    return listOf(post ? commentsOn(post) : [], query, commentFor(account))
  },
  [`GET ${dynamic}/xsqzdown/:id`]: ({ account, params, query }) => {
    const post = tables.posts.find(params.id)
    return listOf(post ? answersOf(post) : [], query, commentFor(account))
  },
  [`GET ${dynamic}/xsqzdownIds/:id`]: ({ params }) => {
    const post = tables.posts.find(params.id)
    // Uses the same order as xsqzdown, with the best answer first, so positions in both lists
    // agree.
    return { code: 200, data: post ? answersOf(post).map(({ id }) => id) : [] }
  },
  [`GET ${dynamic}/answerup/:id`]: ({ account, params }) => {
    const answer = tables.comments.find(params.id)
    return { code: 200, rows: answer ? [answerFor(account)(answer)] : [] }
  },
  // The filter in repliesTo gives a new array, so reversing it does not disturb the table.
  [`GET ${dynamic}/answerdown/:id`]: ({ account, params, query }) =>
    listOf(repliesTo(Number(params.id)).reverse(), query, commentFor(account)),

  [`POST ${found}/submitFoundDynamic`]: publish,
  [`POST ${found}/submitComments`]: say,
  // the flag is what the user saw before the tap: a request that comes twice changes nothing more
  [`GET ${found}/submitLike/:id/:flag`]: signedIn(({ account, params }) => {
    const post = tables.posts.find(params.id)
    if (!post) return gone
    const given = likesOf('post', post.id).find(({ userId }) => userId === account.id)
    // With flag 0 and no like yet, the like is given. If the same request comes again, a like
    // exists while the flag still says 0, so nothing is toggled and the existing like's id is
    // returned. A repeated flag 1 finds no like and returns 0.
    const isAsSeen = Boolean(given) === (params.flag === '1')
    return { code: 200, data: isAsSeen ? toggleLike(account, 'post', post.id) : (given?.id ?? 0) }
  }),
  [`POST ${found}/submitxslAnwser/:id`]: signedIn(({ account, params }) => {
    const comment = tables.comments.find(params.id)
    // No flag comes with likes on comments, so each call switches the like, and a repeated request
    // takes it back.
    return comment ? { code: 200, data: toggleLike(account, 'comment', comment.id) } : gone
  }),
  'POST /services/api/delete_my_timeline/': remove,
  'POST /services/api/report_record/': report,

  [`POST ${found}/maidanSearchAll`]: ({ account, body, query }) => {
    const word = String(body.content ?? '').trim()
    // Looks in the content alone, not in titles, and leaves out bounties. This local name hides
    // the address prefix of the same name, inside this handler only.
    const found = tables.posts.newest((post) => isPlain(post) && post.content.includes(word))
    return listOf(found, query, postFor(account))
  },
})
