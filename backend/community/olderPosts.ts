/** The older, read-only list of the same posts, under the names of its time. */
import type { Call, Routes } from '../shared/server.ts'
import { postFor } from './posts.ts'
import { likesOf, type Post, personOf, tables } from './tables.ts'

/**
 * Eight hours in milliseconds, added before toISOString, which writes UTC: a post of 04:00 UTC is
 * shown with the hour 12.
 */
const CHINA = 8 * 3_600_000

/**
 * Replies to comments count as well, since only postId is compared. A post without any gives 0 and
 * so sorts last by reply time.
 */
const lastReply = (post: Post) => tables.comments.newest(({ postId }) => postId === post.id)[0]?.time ?? 0
/**
 * Takes at least seven likes, and only posts of type scj qualify.
 */
const isPinned = (post: Post) => post.type === 'scj' && likesOf('post', post.id).length > 6
/**
 * Takes at least three comments, replies among them.
 */
const isEssence = (post: Post) => tables.comments.rows.filter(({ postId }) => postId === post.id).length > 2

/** What the list can be ordered by; the highest comes first. */
const measures: Record<string, (post: Post) => number> = {
  '-id': ({ id }) => id,
  '-reply_time': lastReply,
  '-topping_timestamp': (post) => (isPinned(post) ? post.time : 0),
  '-is_essence': (post) => Number(isEssence(post)),
}

/**
 * Unknown names are dropped. The first measure that differs decides: with "-topping_timestamp,-id"
 * two posts that are not pinned both give 0, and the higher id goes first. If no known name is
 * left, the result is always 0 and the stable sort keeps the table's order.
 */
function compare(ordering = '-id') {
  const wanted = ordering.split(',').flatMap((name) => measures[name] ?? [])
  return (a: Post, b: Post) => wanted.reduce((order, measure) => order || measure(b) - measure(a), 0)
}

/**
 * Pictures are stored in two forms, as a JSON list, which readPictures produces, or as addresses
 * parted by commas.
 */
const picturesOf = ({ imgs }: Post): string[] =>
  imgs.startsWith('[') ? JSON.parse(imgs) : imgs.split(',').filter(Boolean)

function rowOf(post: Post, { account, query, origin }: Call) {
  // Full addresses and empty ones pass unchanged; a bare path gets the host in front.
  const whole = (path: string) => (!path || path.startsWith('http') ? path : `${origin}/image-host/${path}`)
  const { headUrl, name, brief } = personOf(post.userId)
  const { replyCount, likeCount, likeFlag } = postFor(account)(post)
  const pictures = picturesOf(post).map(whole)
  const replied = lastReply(post)
  const row = {
    id: post.id,
    user: { head_url: whole(headUrl), name, brief },
    title: post.title,
    sub_title: post.sub,
    content: post.content.slice(0, Number(query.short_content) || undefined),
    images: pictures,
    imgs: pictures,
    creation: new Date(post.time + CHINA).toISOString(),
    reply_time: replied ? new Date(replied).toLocaleString('sv-SE').slice(5, 16) : '',
    reply_count: replyCount,
    like_id: likeFlag ? post.id : '',
    like_count: likeCount,
    topping_timestamp: isPinned(post) ? post.time : '',
    is_essence: isEssence(post),
  }
  // The query can name the fields to keep, parted by commas, or in "fields!" a single one to leave
  // out. If both are given, "fields" wins.
  const fields = query.fields?.split(',')
  const isWanted = ([field]: [string, unknown]) => (fields ? fields.includes(field) : field !== query['fields!'])
  return Object.fromEntries(Object.entries(row).filter(isWanted))
}

export const olderPosts = (): Routes => ({
  'GET /legacy-host/zeblun/timeline_readonly/': (call) => {
    const { type, ordering, limit, offset } = call.query
    // The filter makes a new array, so sorting it leaves the table's own order alone.
    const all = tables.posts.rows.filter((post) => post.type === type).sort(compare(ordering))
    const start = Number(offset) || 0
    // The count is taken before paging. A limit that is missing, zero or not a number means ten
    // rows.
    return {
      count: all.length,
      results: all.slice(start, start + (Number(limit) || 10)).map((post) => rowOf(post, call)),
    }
  },
})
