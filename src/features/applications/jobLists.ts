/** The posts that a crew member has applied for, and those saved for later: what differs between the two lists. */
import type { ApiResponse } from '@/common/ajax'
import { jobDictionary } from '@/common/jobDictionary'
import { type Choices, orNothing, wantedOf } from '@/components/filter-sheet/choices'
import { countApplied, countSaved, deleteApplication, dropSaved, getApplied, getSaved } from './api'
import type { CollectedJob, JobApplication } from './types'

/**
 * An application's fields are certain, those that only a saved post has may be absent. This lets
 * one page handle rows of both lists.
 */
export type ListedPost = JobApplication & Partial<CollectedJob>

interface JobList {
  word: string
  getRows: (filter: object) => Promise<ApiResponse<{ rows?: ListedPost[] }>>
  getCount: typeof countApplied
  /**
   * Takes the whole post, since the lists need different ids from it.
   */
  remove: (post: ListedPost) => Promise<ApiResponse>
}
export const jobLists = {
  applied: {
    word: '求职',
    getRows: getApplied,
    getCount: countApplied,
    // `getApplied` is handed over as the list in which the deletion is checked.
    remove: ({ id }) => deleteApplication(id, getApplied),
  },
  saved: { word: '收藏', getRows: getSaved, getCount: countSaved, remove: (post) => dropSaved(post as CollectedJob) },
} satisfies Record<string, JobList>

/**
 * Typed as plain strings so that `indexOf` below accepts any choice. The order counts, because the
 * place of a word becomes the number that is sent.
 */
const kinds: readonly string[] = jobDictionary[10].content
export const jobFilter = [
  { key: 'type', title: '船企类型', options: kinds },
  { key: 'shipLevel', title: '证书等级', options: jobDictionary[5].content },
  { key: 'shipType', title: '船舶类型', options: jobDictionary[1].content },
  { key: 'shipRoute', title: '期望航线', options: jobDictionary[2].content },
]

/** The back end counts the kinds of companies from 1. */
export function jobFilterOf(choices: Choices): object {
  // The first kind goes out as '1', the third as '3'. With no choice `type` stays empty rather
  // than becoming a number; a word that isn't in `kinds` would give '0', as `indexOf` returns -1.
  const { type = '', ...wanted } = wantedOf(choices)
  return orNothing({ type: type && String(kinds.indexOf(type) + 1), ...wanted })
}
