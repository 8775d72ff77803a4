/** The ways into the English pages, as the home tab and the English home both offer them. */
import { records as examRecords } from '@/features/exam-records/routes'
import { openPage, type QueryValues, type Route, untilLeft } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { contentsOf } from './chosenRank'
import { contentFor, type Rank, type RankContents } from './ranks'

interface Entry {
  route: Route
  /** A value is missing where the rank has no questions of this kind */
  query?: (rank: Rank, contents: RankContents) => QueryValues
}

const home = '/pages/exercise/english-home'

const entries = {
  chapters: {
    route: '/pages/exercise/english-select/english-select',
    query: (rank, contents) => ({ id: contentFor.chapters(rank, contents), name: rank.name }),
  },
  records: {
    route: examRecords,
    query: (rank, contents) => ({ type: 'yykshg', id: contentFor.records(rank, contents) }),
  },
  collections: {
    route: `${home}/question-collection/question-collection`,
    query: (rank, contents) => ({ id: rank.id, msId: contentFor.interview(rank, contents) }),
  },
  interview: {
    route: `${home}/english-interview/english-interview`,
    query: (rank, contents) => ({ id: contentFor.interview(rank, contents) }),
  },
  improvement: { route: `${home}/english-improvement/english-improvement` },
  vocabulary: { route: `${home}/english-vocabulary/english-vocabulary` },
} satisfies Record<string, Entry>

export type EntryName = keyof typeof entries

export async function openEntry(name: EntryName, rank: Rank): Promise<void> {
  const { route, query = () => ({}) }: Entry = entries[name]
  const left = untilLeft()
  const isWhole = (values: QueryValues) => !Object.values(values).includes(undefined)
  // most ranks have their chapters and past tests under their own id
  let values = query(rank, [])
  if (!isWhole(values)) {
    const contents = await contentsOf(rank)
    if (!contents || left.aborted) return
    values = query(rank, contents)
  }
  if (isWhole(values)) openPage(route, values)
  else toast('该职位暂无试题')
}

/** Words still to learn, learnt, hidden or collected */
export type WordListName = 'all' | 'learn' | 'hide' | 'collect'

export function openWords(type: WordListName, count = 0, rank = ''): void {
  openPage(`${home}/english-vocabulary/all-words/all-words`, { type, qnum: count, rank })
}
