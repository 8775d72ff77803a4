/** The ways on from the special practice: what each shows, and the list that it opens. */
import type { Component } from 'vue'
import { type SelectedBank, type SpecialCounts, splitTitle } from '@/features/banks'
import type { QueryValues } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import IconBookmarks from '~icons/ph/bookmarks-simple-duotone'
import IconFileLock from '~icons/ph/file-lock-duotone'
import IconWarning from '~icons/ph/warning-circle-duotone'

export interface Opener {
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
  route: string
  query: (opener: Opener) => QueryValues
}

/** As many as the back end lists for all users */
const TOP = 200

const list = (pageType: string, count: SpecialList['count'], more?: SpecialList['query']) => ({
  count,
  route: '/pages/exercise/exercise-answers',
  query: (opener: Opener) => ({
    id: opener.bank.contentsId,
    num: count(opener.counts),
    pageType,
    name: opener.name,
    ...more?.(opener),
  }),
})

/** These come from the other half of a two-part bank. */
function halfOf({ bank }: Opener): QueryValues {
  const { rank, name } = splitTitle(bank.title)
  return { highId: getStorage('highId'), rank, subject: name.split('-')[0], otherId: bank.otherId }
}

export const sprintSet: SpecialList = {
  text: '精选冲刺题',
  note: '题少、题准、含金量超高，考前冲刺优先刷',
  count: ({ total_count }) => total_count,
  route: '/pages/exercise/simplify500/simplify500',
  query: ({ bank }) => ({ name: bank.title, id: bank.contentsId }),
}

export const sprintPapers: SpecialList = {
  text: '真题考试密卷',
  icon: IconFileLock,
  count: ({ mijuancount }) => mijuancount,
  route: '/pages/home/Machine-test-paper/Machine-test-paper',
  query: ({ bank, name }) => ({ name, id: bank.contentsId }),
}

export const recentLists: SpecialList[] = [
  { text: '近期新考题', ...list('newque', ({ new_question_count }) => new_question_count, halfOf) },
  { text: '近期高频题', ...list('highque', ({ high_frequency_count }) => high_frequency_count, halfOf) },
  { text: '图片题', ...list('tupian', ({ pic_count }) => pic_count) },
]

export const topLists: SpecialList[] = [
  {
    text: '全网易错题',
    note: '全网最难易错题TOP200',
    icon: IconWarning,
    ...list('yicuo', () => TOP),
    route: '/pages/exercise/exercise-answer',
  },
  {
    text: '最多收藏标记题',
    note: '全网最多收藏题TOP200',
    icon: IconBookmarks,
    ...list('highcollect', () => TOP),
  },
]

export const difficulties: SpecialList[] = [
  ['简单', 'yixing'],
  ['容易', 'erxing'],
  ['适中', 'sanxing'],
  ['较难', 'sixing'],
  ['困难', 'wuxing'],
].map(([text = '', pageType = ''], place) => ({
  text,
  ...list(
    pageType,
    ({ marks }) => marks[place] ?? 0,
    ({ bank }) => ({ otherId: bank.otherId }),
  ),
}))
