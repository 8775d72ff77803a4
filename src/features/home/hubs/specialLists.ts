/** The ways on from the special practice: what each shows, and the list that it opens. */
import type { Component } from 'vue'
import { type OwnList, openErrorProne, openMostCollected, openOwnList } from '@/features/answering/routes'
import { type SelectedBank, type SpecialCounts, splitTitle } from '@/features/banks'
import { openSprintSet } from '@/features/exams/routes'
import { openSprintPapers } from '@/features/home/routes'
import { getStorage } from '@/platform/storage'
import IconBookmarks from '~icons/ph/bookmarks-simple-duotone'
import IconFileLock from '~icons/ph/file-lock-duotone'
import IconWarning from '~icons/ph/warning-circle-duotone'

/**
 * Each list pairs a `count` for the number on show with an `open` that builds the query from the
 * same bank and counts. Both stay functions, so they work with the values of the moment they are
 * called, not of the moment the module loads.
 */
interface Opener {
  bank: SelectedBank
  counts: SpecialCounts
  /** The title that the hub was opened with */
  name?: string
}

export interface SpecialList {
  text: string
  note?: string
  icon?: Component
  count: (counts: SpecialCounts) => number
  open: (opener: Opener) => void
}

const bankOf = ({ bank, name }: Opener) => ({ bank: bank.contentsId, title: name })

/**
 * Leaves out the text, which callers add by spreading the result. The count opened with comes from
 * the same function as the count shown, so they agree for the same counts. `more` is spread last
 * and would win over a field of the same name.
 */
const list = (list: OwnList['list'], count: SpecialList['count'], more?: (opener: Opener) => Partial<OwnList>) => ({
  count,
  open: (opener: Opener) => openOwnList({ ...bankOf(opener), list, count: count(opener.counts), ...more?.(opener) }),
})

/** These come from the other half of a two-part bank. */
function halfOf({ bank }: Opener): Partial<OwnList> {
  const { rank, name } = splitTitle(bank.title)
  // Just the part before the first hyphen: "轮机英语-听力（无限航区）" gives "轮机英语". `highId` is read on
  // opening, as it changes with the selected bank.
  return { highId: getStorage('highId'), rank, subject: name.split('-')[0], otherBank: bank.otherId }
}

export const sprintSet: SpecialList = {
  text: '精选冲刺题',
  note: '题少、题准、含金量超高，考前冲刺优先刷',
  count: ({ total_count }) => total_count,
  // Takes the bank's own title, while the other lists pass on the hub's `name`.
  open: ({ bank }) => openSprintSet({ bank: bank.contentsId, title: bank.title }),
}

export const sprintPapers: SpecialList = {
  text: '真题考试密卷',
  icon: IconFileLock,
  count: ({ mijuancount }) => mijuancount,
  open: (opener) => openSprintPapers(bankOf(opener)),
}

export const recentLists: SpecialList[] = [
  { text: '近期新考题', ...list('newque', ({ new_question_count }) => new_question_count, halfOf) },
  { text: '近期高频题', ...list('highque', ({ high_frequency_count }) => high_frequency_count, halfOf) },
  { text: '图片题', ...list('tupian', ({ pic_count }) => pic_count) },
]

/**
 * No `count` here, so these entries have no number to show.
 */
export const topLists: Omit<SpecialList, 'count'>[] = [
  {
    text: '全网易错题',
    note: '全网最难易错题TOP200',
    icon: IconWarning,
    open: (opener) => openErrorProne(bankOf(opener)),
  },
  {
    text: '最多收藏标记题',
    note: '全网最多收藏题TOP200',
    icon: IconBookmarks,
    open: (opener) => openMostCollected(bankOf(opener)),
  },
]

/**
 * The order matters: the position of a row is the index into `counts.marks`. `as const` keeps the
 * names as literals, which `list` needs for its type.
 */
const marks = [
  ['简单', 'yixing'],
  ['容易', 'erxing'],
  ['适中', 'sanxing'],
  ['较难', 'sixing'],
  ['困难', 'wuxing'],
] as const
/**
 * The `marks` inside the callback are the counts, not the table above. Missing ones count as 0:
 * with `[4, 2]` the five lists show 4, 2, 0, 0 and 0.
 */
export const difficulties: SpecialList[] = marks.map(([text, name], place) => ({
  text,
  ...list(
    name,
    ({ marks }) => marks[place] ?? 0,
    ({ bank }) => ({ otherBank: bank.otherId }),
  ),
}))
