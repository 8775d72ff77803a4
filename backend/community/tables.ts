/** The community's tables. Every count and every flag is worked out from them for whoever asks; none is stored. */
import { type Account, accountWith, addAccount, crewMember, whenDeleted } from '../shared/accounts.ts'
import { pageOf } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { sailors, posts as samplePosts, videos as sampleVideos } from './samples.ts'

/** Results, life at sea, bounty questions, cases of legal aid */
export type PostKind = 'scj' | 'bkbd' | 'cyq' | 'xsl' | 'flyz'

interface Record {
  id: number
  userId: number
  time: number
}
export interface Post extends Record {
  type: PostKind
  title: string
  /** The summary of a case */
  sub: string
  content: string
  /** JSON text of addresses, or paths behind the image host with commas between them */
  imgs: string
  /** Yuan, paid by whoever asks */
  rewardFee?: number
  /** The answer that has got the reward */
  best?: number
}
export interface Comment extends Record {
  postId: number
  /** The answer that it replies to */
  replyId?: number
  content: string
}
interface Like extends Record {
  on: 'post' | 'comment' | 'video'
  target: number
}
interface Follow extends Record {
  followed: number
}
/** Tells a user of a like or a comment: `targetId` is that like or comment, `userId` who has made it. */
export interface Letter extends Record {
  type: 'timeline_like' | 'reply_like' | 'comment'
  to: number
  targetId: number
  /** What was liked or commented on */
  content: string
  read: boolean
}
export interface Video extends Record {
  kind: 1 | 2
  introduction: string
  /** Of the film and of its first picture */
  file: string
  plays: number
}

/** Rows in the order in which they came, each with an id of its own. */
class Table<Row extends Record> {
  rows: Row[] = []
  private last = 0

  add(row: Omit<Row, 'id' | 'time'> & { time?: number }): Row {
    this.last += 1
    const added = { time: Date.now(), ...row, id: this.last } as Row
    this.rows.push(added)
    return added
  }
  find = (id: unknown): Row | undefined => this.rows.find((row) => row.id === Number(id))
  delete(goes: (row: Row) => boolean): void {
    this.rows = this.rows.filter((row) => !goes(row))
  }
  newest = (wanted: (row: Row) => boolean): Row[] => this.rows.filter(wanted).sort((a, b) => b.time - a.time)
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const COMPANY = 8

/** The same past at every start. */
function makeTables() {
  const tables = {
    posts: new Table<Post>(),
    comments: new Table<Comment>(),
    likes: new Table<Like>(),
    follows: new Table<Follow>(),
    letters: new Table<Letter>(),
    videos: new Table<Video>(),
  }
  const users = sailors.map(([name, brief], at) =>
    addAccount(`136000001${String(at).padStart(2, '0')}`, { name, brief, headUrl: `media/sailors/${at}.svg` }),
  )
  const idOf = (at: number) => (users[at] ?? crewMember).id
  const tell = (type: Letter['type'], of: Post | Comment, { id: targetId, userId, time }: Record) =>
    tables.letters.add({ type, to: of.userId, userId, targetId, content: of.content, time, read: false })
  const like = (on: 'post' | 'comment', liked: Post | Comment, seed: number) => {
    for (const [at, { id }] of users.entries()) {
      if ((id * 7 + seed * 11) % 13 >= seed % 8) continue
      const given = tables.likes.add({ userId: id, on, target: liked.id, time: liked.time + at * MINUTE })
      tell(on === 'post' ? 'timeline_like' : 'reply_like', liked, given)
    }
  }

  for (const [at, sample] of [...samplePosts.entries()].reverse()) {
    const time = Date.now() - (at * at * 0.6 + at * 3 + 1) * HOUR
    const pictures = sample.pictures?.map((name) => `media/community/${name}.svg`)
    const post = tables.posts.add({
      userId: idOf(sample.by),
      type: sample.type,
      title: sample.title ?? '',
      sub: sample.sub ?? '',
      content: sample.text,
      imgs: pictures?.join() ?? '[]',
      rewardFee: sample.reward,
      time,
    })
    like('post', post, at + 5)
    for (const [place, [by, content]] of (sample.comments ?? []).entries()) {
      const said = tables.comments.add({
        userId: idOf(by),
        postId: post.id,
        content,
        time: time + (place + 1) * 9 * MINUTE,
      })
      tell('comment', post, said)
      like('comment', said, at + place * 3 + 1)
    }
  }
  for (const [at, { id }] of users.entries()) {
    for (const step of [1, 3, 4]) tables.follows.add({ userId: id, followed: idOf((at + step) % users.length) })
    if (at % 3 === 0) tables.follows.add({ userId: id, followed: crewMember.id })
  }
  for (const [at, { kind, file, introduction }] of sampleVideos.entries()) {
    const video = tables.videos.add({ userId: COMPANY, kind, file, introduction, plays: 1280 - at * 137 })
    for (const { id } of users.slice(at)) tables.likes.add({ userId: id, on: 'video', target: video.id })
  }
  return tables
}

export const tables = stored('community', makeTables)
whenDeleted(({ id }) => tables.follows.delete(({ userId, followed }) => userId === id || followed === id))

/** How everybody sees a user; whoever has deleted the account has no name any more. */
export function personOf(id: number) {
  const { name = '', headUrl = '', brief = '' } = accountWith(id) ?? {}
  return { name: name || '已注销用户', headUrl, brief }
}

export const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')

export const likesOf = (on: Like['on'], target: number) =>
  tables.likes.rows.filter((like) => like.on === on && like.target === target)

/** Likes what wasn't liked, else takes the like back. Gives the like's id. */
export function toggleLike({ id: userId }: Account, on: Like['on'], target: number): number {
  const given = likesOf(on, target).find((like) => like.userId === userId)
  if (!given) return tables.likes.add({ userId, on, target }).id
  tables.likes.delete((like) => like === given)
  return given.id
}

export const follows = (userId: number | undefined, followed: number) =>
  tables.follows.rows.some((row) => row.userId === userId && row.followed === followed)

/** 1: not followed, 2: followed, 0: the viewer */
export function attentionOf(viewer: Account | undefined, user: number): 0 | 1 | 2 {
  if (viewer?.id === user) return 0
  return follows(viewer?.id, user) ? 2 : 1
}

/** A page of a list, as the main family answers it. */
export function listOf<Row, Shown>(
  rows: Row[],
  query: { pageNum?: string; pageSize?: string },
  show: (row: Row) => Shown,
) {
  const page = pageOf(rows, query)
  return { ...page, rows: page.rows.map(show) }
}
