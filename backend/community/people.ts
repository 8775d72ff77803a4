/** Users as the community sees them: profiles, follows, and the letters that tell of likes and comments. */
import { type Account, accountsInUse, accountWith } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { commentFor, isPlain, postFor } from './posts.ts'
import { attentionOf, follows, type Letter, likesOf, listOf, personOf, tables, timeText } from './tables.ts'

const found = '/revarad-api/found/dynamic'
const dynamic = `${found}/foundDynamic`
const noUser = refused('用户不存在')

/**
 * The viewer matters for attentionflag alone; the other numbers are the same for whoever looks.
 */
function profileFor(viewer: Account | undefined, { id }: Account) {
  const posts = tables.posts.rows.filter(({ userId }) => userId === id)
  const comments = tables.comments.rows.filter(({ userId }) => userId === id)
  // One list of likes for each post and each comment of the user; they are flattened below to be
  // counted together.
  const likes = [
    ...posts.map((post) => likesOf('post', post.id)),
    ...comments.map(({ id: own }) => likesOf('comment', own)),
  ]
  // A record that has been deleted belongs to nobody, so what was said to it is not counted.
  const isOwn = (record?: { userId: number }) => record?.userId === id
  // What answers a comment counts for that comment's author, and what stands directly under a post
  // counts for the post's author. Replies users write to themselves are included.
  const replies = tables.comments.rows.filter(({ postId, replyId }) =>
    isOwn(replyId ? tables.comments.find(replyId) : tables.posts.find(postId)),
  )
  return {
    id,
    ...personOf(id),
    attentionCount: tables.follows.rows.filter(({ userId }) => userId === id).length,
    fansCount: tables.follows.rows.filter(({ followed }) => followed === id).length,
    likeCount: likes.flat().length,
    replyCount: replies.length,
    attentionflag: attentionOf(viewer, id),
  }
}

/**
 * Switches between following and not following, so callers that want one certain outcome must look
 * at follows first, as closeFans does.
 */
function toggleFollow({ id: userId }: Account, followed: number): void {
  if (follows(userId, followed)) tables.follows.delete((row) => row.userId === userId && row.followed === followed)
  else tables.follows.add({ userId, followed })
}

/**
 * Takes the viewer first, so that the function it returns can be handed to listOf or map, which
 * pass it the ids.
 */
const userRow = (viewer: Account) => (id: number) => ({
  id,
  ...personOf(id),
  isAttention: follows(viewer.id, id) ? 1 : 0,
})
/**
 * A missing word leaves everyone in, because every name includes the empty text.
 */
const named = (word: unknown) => (id: number) => personOf(id).name.includes(String(word ?? '').trim())
const fansOf = ({ id }: Account) => tables.follows.newest(({ followed }) => followed === id).map(({ userId }) => userId)

const likeKinds: Letter['type'][] = ['timeline_like', 'reply_like']
/**
 * "like" picks both kinds of like letters; any other value picks the rest, that is the comment
 * letters.
 */
const isOfKind = (letter: Letter, kind: unknown) => likeKinds.includes(letter.type) === (kind === 'like')
const lettersTo = ({ id }: Account, kind: unknown) =>
  tables.letters.newest((letter) => letter.to === id && isOfKind(letter, kind))

/** The like or comment that it tells of, and what that is about, for as long as they exist. */
function subjectOf({ type, targetId }: Pick<Letter, 'type' | 'targetId'>) {
  // The targetId is the id of a comment for a comment letter and the id of a like for the two
  // others, so just one of said and like can be found.
  const said = type === 'comment' ? tables.comments.find(targetId) : undefined
  const like = type === 'comment' ? undefined : tables.likes.find(targetId)
  // The letter type must agree with what was liked, or a like on a post could be announced as one
  // on a comment.
  if (like && like.on !== (type === 'timeline_like' ? 'post' : 'comment')) return undefined
  // The comment that was liked or replied to. It stays undefined for a like on a post and for a
  // comment placed directly under a post; noticeOf and sendLetter tell the cases apart by this.
  const comment = tables.comments.find(like?.on === 'comment' ? like.target : said?.replyId)
  // Replies and comment likes reach the post through the comment, direct comments through their
  // own postId, and post likes through the target.
  const post = tables.posts.find(comment?.postId ?? said?.postId ?? like?.target)
  return post && { by: (said ?? like)?.userId, text: said?.content ?? '', comment, post }
}

/** Type 1 leads to a post, 2 to a bounty question, 3 to one of its answers. */
const noticeOf = (letter: Letter) => {
  // A letter outlives its subject: if that is gone, the notice still appears, as type 1 with empty
  // ids and the text saved in the letter.
  const { text = '', post, comment } = subjectOf(letter) ?? {}
  const type = post?.type !== 'xsl' ? 1 : comment ? 3 : 2
  return {
    id: letter.id,
    ...personOf(letter.userId),
    creation: timeText(letter.time),
    content: letter.content,
    content2: text,
    type,
    timelineId: post?.id ?? '',
    timelineUserId: post?.userId ?? '',
    timelineReplyId: comment ? (comment.replyId ?? comment.id) : '',
  }
}

/** Only whoever has liked or commented can tell of it, only to whom it concerns, and once. */
const sendLetter = signedIn(({ account, body }) => {
  const { type, userId, targetId } = body
  if (![...likeKinds, 'comment'].includes(type)) return refused('通知类型有误')
  // The content stays empty until the subject is known; the text is copied in when the letter is
  // added.
  const letter = { type, to: Number(userId), userId: account.id, targetId: Number(targetId), content: '', read: false }
  const subject = subjectOf(letter)
  // The comment comes first because the post is there in either case: a reply concerns the
  // comment's author, not the post's.
  const about = subject?.comment ?? subject?.post
  // The sender must have written the like or comment, and the recipient must own what it is about.
  // This keeps letters from being sent to others or about what someone else did.
  if (!about || subject?.by !== account.id || about.userId !== letter.to) return refused('通知对象有误')
  // A repeat is answered with success as well but adds no second letter.
  const isKnown = tables.letters.rows.some((row) => row.targetId === letter.targetId && row.type === type)
  if (!isKnown) tables.letters.add({ ...letter, content: about.content })
  return { code: 200 }
})

export const people = (): Routes => ({
  [`GET ${dynamic}/userInfo`]: ({ account, query }) => {
    // Profiles of others can be read without signing in; without a userId the caller's own is
    // meant, which needs an account.
    const user = query.userId ? accountWith(query.userId) : account
    if (!user) return query.userId ? noUser : refused('登录状态已过期，请重新登录', 401)
    return { code: 200, data: profileFor(account, user) }
  },
  [`GET ${dynamic}/mydynamic`]: ({ account, query }) => {
    // With neither a userId nor an account this is NaN, which equals no id, so the list is empty.
    const wanted = Number(query.userId || account?.id)
    return listOf(
      tables.posts.newest((post) => isPlain(post) && post.userId === wanted),
      query,
      postFor(account),
    )
  },
  [`GET ${dynamic}/mydynamicInteract`]: signedIn(({ account, query }) => {
    // Comments on bounty questions are left out, as are those whose post no longer exists.
    const own = tables.comments.newest(({ userId, postId }) => {
      const post = tables.posts.find(postId)
      return userId === account.id && post !== undefined && isPlain(post)
    })
    return listOf(own, query, (comment) => {
      const post = tables.posts.find(comment.postId)
      return { ...commentFor(account)(comment), titleContent: post?.content, timelineUserid: post?.userId }
    })
  }),

  [`POST ${found}/submitFans/:id`]: signedIn(({ account, params }) => {
    const user = accountWith(params.id)
    if (!user) return noUser
    if (user === account) return refused('不能关注自己')
    // The same address follows and unfollows: a second call undoes the first.
    toggleFollow(account, user.id)
    return { code: 200 }
  }),
  [`POST ${dynamic}/closeFans/:id`]: signedIn(({ account, params }) => {
    const followed = Number(params.id)
    // Without this check the toggle would start a follow where none exists. As it is, repeated
    // calls change nothing.
    if (follows(account.id, followed)) toggleFollow(account, followed)
    return { code: 200 }
  }),
  [`POST ${dynamic}/myToFans`]: signedIn(({ account, body, query }) => {
    const own = tables.follows.newest(({ userId }) => userId === account.id).map(({ followed }) => followed)
    return listOf(own.filter(named(body.name)), query, userRow(account))
  }),
  [`GET ${dynamic}/fanstome`]: signedIn(({ account, query }) => listOf(fansOf(account), query, userRow(account))),
  [`POST ${dynamic}/myfanssearch`]: signedIn(({ account, query }) => {
    // Unlike the lists made with listOf, this one sends all matches at once, with total as their
    // number.
    const rows = fansOf(account).filter(named(query.name)).map(userRow(account))
    return { code: 200, total: rows.length, rows }
  }),
  [`POST ${found}/maidanSearchUser`]: ({ account, body, query }) => {
    // Searches all accounts in use, the caller's own among them, and works without signing in.
    const ids = accountsInUse().map(({ id }) => id)
    return listOf(ids.filter(named(body.name)), query, (id) => ({
      id,
      userId: id,
      ...personOf(id),
      flag: follows(account?.id, id) ? 1 : 0,
    }))
  },

  [`POST ${found}/submitPrivateLetter`]: sendLetter,
  [`GET ${dynamic}/likelist`]: signedIn(({ account, query }) => listOf(lettersTo(account, 'like'), query, noticeOf)),
  [`GET ${dynamic}/commentList`]: signedIn(({ account, query }) =>
    listOf(lettersTo(account, 'comment'), query, noticeOf),
  ),
  [`GET ${dynamic}/noread/:kind`]: signedIn(({ account, params }) => ({
    code: 200,
    data: lettersTo(account, params.kind).some(({ read }) => !read) ? 1 : 0,
  })),
  [`GET ${dynamic}/clearNoread/:kind`]: signedIn(({ account, params }) => {
    // Sets the flag that noread looks at. Fetching likelist or commentList does not set it, so the
    // mark stays until this is called.
    for (const letter of lettersTo(account, params.kind)) letter.read = true
    return { code: 200 }
  }),
})
