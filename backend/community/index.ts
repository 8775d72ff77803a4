/** The community: each of its areas has a file of its own, and all of them have the same tables. */

import type { Routes } from '../shared/server.ts'
import { bounties } from './bounties.ts'
import { exposureRoutes } from './exposures.ts'
import { olderPosts } from './olderPosts.ts'
import { people } from './people.ts'
import { posts } from './posts.ts'
import { videos } from './videos.ts'

export const community = (): Routes[] => [posts(), people(), bounties(), videos(), exposureRoutes(), olderPosts()]
