/** How often a company may move a post to the top of the lists. The phone keeps when each was refreshed last. */
import { getStorage, setStorage } from '@/platform/storage'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const KEY = 'saveputOutList1'

interface Refreshed {
  id: number
  newtime: number
}

/** Milliseconds until the next refresh; none at first. */
export function timeToWait(last: number | undefined, now: number, company: boolean): number {
  if (last === undefined) return 0
  return Math.max(0, last + (company ? 3 : 6) * HOUR - now)
}

/** Where the phone's clock has been set back there may be days left: the hours of the last one are told. */
export const waitText = (left: number): string =>
  `请您${Math.floor((left % (24 * HOUR)) / HOUR)}时${Math.floor((left % HOUR) / MINUTE)}分后重试`

const refreshedPosts = () => getStorage<Refreshed[] | ''>(KEY) || []

export const lastRefresh = (id: number): number | undefined => refreshedPosts().find((post) => post.id === id)?.newtime

export function noteRefresh(id: number, newtime: number): void {
  const posts = refreshedPosts()
  const known = posts.find((post) => post.id === id)
  if (known) known.newtime = newtime
  else posts.push({ id, newtime })
  setStorage(KEY, posts)
}
