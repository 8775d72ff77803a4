/** The ways to the banks and into their chapters. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  list: '/pages/exercise/topic-selection-library/topic-selection-library',
  home: '/pages/exercise/exercise',
  chapters: '/pages/exercise/select-question',
  sync: '/pages/exercise/synchronize-data/synchronize-data',
} as const

/** With how many questions are answered, in the selected bank and in its sprint set. */
export const openBankList = ({ bank, done, sprintDone }: { bank?: string; done: number; sprintDone: number }) =>
  openPage(routes.list, { id: bank, simplifyAnswerNum: sprintDone, answerNum: done })

export const openBankHome = ({ bank, title, count }: { bank?: string; title: string; count: number }) =>
  openPage(routes.home, { id: bank, total: count, name: title })

/** `list` says how a chapter is practised: as part of the bank, or of a sprint bank. */
export const openChapters = (bank: { bank?: string; title?: string; list?: 'zhangjie' | 'chongci' }) =>
  openPage(routes.chapters, { parentId: bank.bank, name: bank.title, pageType: bank.list })

export const openSync = () => openPage(routes.sync)
