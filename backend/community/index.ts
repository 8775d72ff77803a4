/** The community: each of its areas has a file of its own in `community/`, all of them the same tables. */

import type { Routes } from '../shared/server.ts'
import { bounties } from './bounties.ts'
import { exposureRoutes } from './exposures.ts'
import { people } from './people.ts'
import { posts } from './posts.ts'
import { readOnly } from './readOnly.ts'
import { videos } from './videos.ts'

export const community = (): Routes[] => [posts(), people(), bounties(), videos(), exposureRoutes(), readOnly()]
