import { $http, type CallOptions } from '@/common/ajax'
import type { Rank, RankContents } from './ranks'

export const getRanks = () => $http.get<{ data?: Rank[] }>('/school/english/typeList')

export const getRankContents = (rank: Rank, options: CallOptions) =>
  $http.get<{ rows?: RankContents }>('/school/english/list', { typeId: rank.id }, options)

/** The word lists follow the rank, too. */
export const saveRank = (rank: Rank) =>
  $http.post('/services/api/update_user_info/', { is_profile: true, data: { english_rank: rank.name } })
