/** The community: each of its areas has a file of its own in `community/`, all of them the same tables. */
import { bounties } from './community/bounties.ts'
import { exposureRoutes } from './community/exposures.ts'
import { people } from './community/people.ts'
import { posts } from './community/posts.ts'
import { readOnly } from './community/readOnly.ts'
import { videos } from './community/videos.ts'
import type { Routes } from './server.ts'

export const community = (): Routes => ({
  ...posts(),
  ...people(),
  ...bounties(),
  ...videos(),
  ...exposureRoutes(),
  ...readOnly(),
})
