/*
 * Fetches the ranks and what one of them contains, and stores a chosen rank in the user's profile
 * by its name, not by its id.
 */
import { $http, type CallOptions } from '@/common/ajax'
import { saveUserProfile } from '@/common/userApi'
import type { Rank, RankContents } from './ranks'

export const getRanks = () => $http.get<{ data?: Rank[] }>('/school/english/typeList')

export const getRankContents = (rank: Rank, options: CallOptions) =>
  $http.get<{ rows?: RankContents }>('/school/english/list', { typeId: rank.id }, options)

/** The word lists follow the rank, too. */
export const saveRank = (rank: Rank) => saveUserProfile({ english_rank: rank.name }, { patience: 15_000 })
