/** Posts as the older, read-only host lists them. */
import { $http } from '@/common/ajax'
import { settings } from '@/settings'

export interface OldPost {
  id: number
  title?: string
  sub_title?: string
  user?: { head_url?: string; name: string; brief?: string }
  content?: string | null
  images?: string[]
  imgs?: string[]
  creation: string | null
  reply_time?: string | null
  reply_count?: number
  like_id?: number | string | null
  like_count?: number
  topping_timestamp?: number | string | null
  is_essence?: boolean | number
}

/** What differs between the lists; all ask for published posts, from the first one on. */
interface Wanted {
  type: 'flyz' | 'bkbd' | 'scj'
  limit: number
  ordering: string
  short_content?: number
  fields?: string
  'fields!'?: string
}

export const getOldPosts = (wanted: Wanted) =>
  $http.get<{ results?: OldPost[]; count?: number }>(
    `${settings.legacyHost}zeblun/timeline_readonly/`,
    { offset: 0, status: 1, ...wanted },
    { noAuth: true, quiet: true },
  )

/** "2021-03-04T05:06:07Z" as "03-04 05:06". */
export const shortTime = (creation: string | null) => (creation ?? '').slice(5, 16).replaceAll('T', ' ')
