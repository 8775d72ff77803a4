/** Likes, follows and the letters that tell of them. A like shows at once, and goes again if the back end refuses it. */
import { reactive } from 'vue'
import { type ApiResponse, attempt } from '@/common/ajax'
import { requireSignIn, userId } from '@/common/session'
import { refreshElsewhere } from '@/common/submitOnce'
import { openPage, topPage } from '@/platform/pageStack'
import { setStorage } from '@/platform/storage'
import * as api from './api'
import { openOwnTimeline } from './routes'
import type { Comment, Post } from './types'

/** Tells the user whom it concerns. Nobody waits for it. */
export function tell(letter: api.Letter): void {
  api.submitPrivateLetter(letter).catch((error) => console.error('letter', error))
}

const underWay = reactive(new Set<string>())
/** A list asked for before that would come without the latest like. */
export const isSettled = () => !underWay.size

type Reply = ApiResponse<{ data?: number }>

async function change(key: string, send: () => Promise<Reply>): Promise<Reply | undefined> {
  const page = topPage()
  underWay.add(key)
  const reply = await attempt(send())
  underWay.delete(key)
  refreshElsewhere(page)
  return reply
}

/** One tap at a time for each record. False where the tap came to nothing. */
async function toggle(
  key: string,
  was: { flag: 0 | 1; count: number },
  show: (flag: 0 | 1, count: number) => void,
  send: () => ReturnType<typeof api.submitLike>,
  letter: Omit<api.Letter, 'targetId'>,
): Promise<boolean> {
  if (underWay.has(key) || !requireSignIn('oneClick')) return false
  if (was.flag) show(0, was.count - 1)
  else show(1, was.count + 1)
  const reply = await change(key, send)
  if (!reply) show(was.flag, was.count)
  else if (!was.flag && reply.data) tell({ ...letter, targetId: reply.data })
  return Boolean(reply)
}

export function likePost(post: Post, patch: (changes: Partial<Post>) => void): Promise<boolean> {
  const { id, userId: author, content, likeFlag, likeCount } = post
  return toggle(
    `post ${id}`,
    { flag: likeFlag, count: likeCount },
    (flag, count) => patch({ likeFlag: flag, likeCount: count }),
    () => api.submitLike(post),
    { type: 'timeline_like', content, userId: author },
  )
}

type Liked = Pick<Comment, 'id' | 'userId' | 'content' | 'likeFlag' | 'replyLikeCount'>

/** For comments, answers and replies. */
export function likeComment(
  { id, userId: author, content, likeFlag, replyLikeCount }: Liked,
  patch: (changes: Pick<Liked, 'likeFlag' | 'replyLikeCount'>) => void,
  siblings: api.Siblings,
): Promise<boolean> {
  return toggle(
    `comment ${id}`,
    { flag: likeFlag, count: replyLikeCount },
    (flag, count) => patch({ likeFlag: flag, replyLikeCount: count }),
    () => api.submitxslAnwser(id, !likeFlag, siblings),
    { type: 'reply_like', content, userId: author },
  )
}

/** Follows the user, or ends it. False once the user has been told why it didn't work. */
export async function setFollow(
  user: number | string,
  follow: boolean,
  send: () => Promise<Reply> = () => api.submitFans(user, follow),
): Promise<boolean> {
  if (isFollowing(user) || !requireSignIn('oneClick')) return false
  return Boolean(await change(`user ${user}`, send))
}
/** That has yet to be answered: its button shows it. */
export const isFollowing = (user: number | string) => underWay.has(`user ${user}`)

const dialogs = '/pages/discover/dialogs'

export function openPost(post: Pick<Post, 'id' | 'userId'>): void {
  setStorage('timeline-detail', post)
  openPage(`${dialogs}/timeline-detail/timeline-detail`, { id: post.id, timelineid: post.userId })
}

export const openBounty = ({ id, userId: asker }: Pick<Post, 'id' | 'userId'>) =>
  openPage(`${dialogs}/reward-detail/reward-detail`, { id, timelineid: asker })

export const isSelf = (user: number | string | undefined) => userId() !== '' && Number(user) === Number(userId())

/** The user's own centre, or the page of another user. */
export function openUser(user: number): void {
  if (isSelf(user)) openOwnTimeline()
  else openPage(`${dialogs}/time-community-dialog/time-community-dialog`, { id: user })
}
