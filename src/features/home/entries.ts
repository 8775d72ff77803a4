/** Everything on the home tab that opens a page: what it shows, where it leads, what it needs. */
import { openPractice } from '@/features/answering/routes'
import { openMessages } from '@/features/applications/routes'
import { openBankHome, openBankList, openChapters } from '@/features/banks/routes'
import { openJoinClass, openOwnClasses, openPapers } from '@/features/classes/routes'
import { openMockHome, openQuickTest, openSprintSet } from '@/features/exams/routes'
import { openMistakes, openNotes } from '@/features/review/routes'
import { openSearch } from '@/features/search/routes'
import { openCertificates, openCrewApp, openTrainingOffer } from '@/features/services/routes'
import { openShop } from '@/features/shop/routes'
import { openPage } from '@/platform/pageStack'
import IconBellRinging from '~icons/ph/bell-ringing-duotone'
import IconBoat from '~icons/ph/boat-duotone'
import IconBookOpen from '~icons/ph/book-open-duotone'
import IconBookmarks from '~icons/ph/bookmarks-simple-duotone'
import IconCertificate from '~icons/ph/certificate-duotone'
import IconNotice from '~icons/ph/clipboard-text-duotone'
import IconClock from '~icons/ph/clock-counter-clockwise-duotone'
import IconExam from '~icons/ph/exam-duotone'
import IconFileLock from '~icons/ph/file-lock-duotone'
import IconHandshake from '~icons/ph/handshake-duotone'
import IconLightning from '~icons/ph/lightning-duotone'
import IconNotebook from '~icons/ph/notebook-duotone'
import IconPencil from '~icons/ph/pencil-line-duotone'
import IconShield from '~icons/ph/shield-check-duotone'
import IconShuffle from '~icons/ph/shuffle-duotone'
import IconTarget from '~icons/ph/target-duotone'
import IconTimer from '~icons/ph/timer-duotone'
import IconTranslate from '~icons/ph/translate-duotone'
import IconUserPlus from '~icons/ph/user-plus-duotone'
import IconUsers from '~icons/ph/users-three-duotone'
import type { Entry } from './openEntry'
import { openSpecialPractice, openSprintPapers, routes } from './routes'

/**
 * Nothing here runs while the module loads: an entry is plain data, with `open` as a callback that
 * picks what its page needs from the bank handed to it, and `steps` naming what it depends on. The
 * arrow function around `openSearch` drops that bank, so the search opens without arguments.
 */
export const search: Entry = { text: '搜索', open: () => openSearch(), steps: ['user'] }
/**
 * Handed over by reference, so `openMessages` receives whatever `open` is called with.
 */
export const notices: Entry = { text: '消息', open: openMessages, steps: ['user'] }

export const bankList: Entry = {
  text: '选择题库',
  // There is no `bank` step, since this is where a bank gets chosen: `contentsId` may be undefined
  // and both counts 0. The two counts change their names on the way, `answerNum` to `done` and
  // `simplifyAnswerNum` to `sprintDone`.
  open: ({ contentsId, simplifyAnswerNum, answerNum }) =>
    openBankList({ bank: contentsId, done: answerNum, sprintDone: simplifyAnswerNum }),
  steps: ['user'],
}
export const sequentialPractice: Entry = {
  text: '顺序练习',
  // `superTitle` is the title without its rank and hyphens: "三管轮-轮机英语-听力（无限航区）" arrives as
  // "轮机英语听力（无限航区）".
  open: ({ contentsId, totalNum, superTitle }) =>
    openBankHome({ bank: contentsId, title: superTitle, count: totalNum }),
  steps: ['storeName', 'user', 'bank'],
}
export const mockExam: Entry = {
  text: '模拟考试',
  note: '高度还原正式考场实景',
  // The id alone is handed on, so the title and the counts don't travel with it.
  open: ({ contentsId }) => openMockHome(contentsId),
  steps: ['user', 'bank'],
}

/** The further ways to practise the selected bank. */
export const practices: Entry[] = [
  {
    text: '章节练习',
    icon: IconBookOpen,
    // `contentsName` is the stored title as a whole, rank and hyphens included, unlike the
    // `superTitle` of the sequential practice.
    open: ({ contentsId, contentsName }) => openChapters({ bank: contentsId, title: contentsName }),
    steps: ['bank', 'chapters'],
  },
  {
    text: '通关专练',
    icon: IconTarget,
    // The same three steps as the sequential practice, but with the full title, and with a text of
    // its own in `noBank`.
    open: ({ contentsName, contentsId, totalNum }) =>
      openSpecialPractice({ bank: contentsId, title: contentsName, count: totalNum }),
    steps: ['storeName', 'user', 'bank'],
    noBank: '请先选择题库',
  },
  {
    text: '真题密卷',
    icon: IconFileLock,
    open: ({ contentsId, contentsName }) => openSprintPapers({ bank: contentsId, title: contentsName }),
    steps: ['bank', 'storeName', 'user'],
  },
  {
    text: '精选冲刺',
    icon: IconLightning,
    open: ({ contentsId, contentsName }) => openSprintSet({ bank: contentsId, title: contentsName }),
    steps: ['user', 'bank'],
  },
  {
    text: '随机练习',
    icon: IconShuffle,
    // Goes straight to the practice page, where `list` tells this run from others. `count` is the
    // size of the whole bank, not what is left to answer.
    open: ({ contentsId, totalNum, contentsName }) =>
      openPractice({ list: 'random', bank: contentsId, count: totalNum, title: contentsName }),
    steps: ['bank'],
  },
  {
    text: '十分钟小测',
    icon: IconTimer,
    // `test_paper` is the paper standard whose `contents` equals the bank's id. It is undefined
    // when the loaded content has none for this bank, or before any content is loaded, so the
    // quick test must be able to open without it.
    open: ({ contentsId, superTitle, test_paper }) =>
      openQuickTest({ bank: contentsId, title: superTitle, paper: test_paper }),
    steps: ['bank'],
  },
  {
    text: '错题/收藏',
    icon: IconBookmarks,
    open: ({ contentsId }) => openMistakes(contentsId),
    steps: ['user', 'bank'],
  },
  {
    text: '我的笔记',
    icon: IconNotebook,
    open: ({ contentsId }) => openNotes(contentsId),
    steps: ['bank'],
  },
]

/**
 * These depend on the user and on `student`, not on a bank. Where `contentsName` is passed on
 * below, it is therefore an empty string as long as no bank is selected.
 */
export const classes: Entry[] = [
  {
    text: '加入班级',
    icon: IconUserPlus,
    open: openJoinClass,
    steps: ['user', 'student'],
  },
  {
    text: '我的班级',
    icon: IconUsers,
    open: openOwnClasses,
    steps: ['user', 'student'],
  },
  {
    text: '我的作业',
    icon: IconPencil,
    // Shares `openPapers` with the review entry below; `type` is what tells the two lists apart,
    // so the two codes must not be swapped.
    open: ({ contentsName }) => openPapers({ type: 'wdzy', name: contentsName }),
    steps: ['user', 'student'],
  },
  {
    text: '作业回顾',
    icon: IconClock,
    open: ({ contentsName }) => openPapers({ type: 'kshg', name: contentsName }),
    steps: ['user', 'student'],
  },
]

/**
 * `note` is optional in `Entry`. The intersection makes it required here, so an entry without one
 * fails the type check.
 */
export const signUpEntries: (Entry & { note: string })[] = [
  {
    text: '报名须知',
    note: '船员无差价报名',
    icon: IconNotice,
    // This page has no opener of its own in the imports, so its route is given to `openPage`
    // directly.
    open: () => openPage(routes.signUpNotice),
    steps: ['user'],
  },
  {
    text: '证书代办',
    note: '每月1号 1元办证',
    icon: IconCertificate,
    open: openCertificates,
    steps: ['user'],
  },
]

/**
 * Without `steps` the entry asks for nothing first: neither a user nor a bank.
 */
export const shop: Entry = { text: 'Kelvaro正版书屋', open: openShop }

/** The partners' offers. */
export const promotions: (Entry & { rows: Pick<Entry, 'text' | 'note' | 'icon'>[] })[] = [
  {
    text: '考试不过不收费',
    icon: IconShield,
    open: openTrainingOffer,
    steps: ['user'],
    rows: [
      { text: '英语评估考试强化', note: '青岛潍坊均可报名', icon: IconTranslate },
      { text: '各职务理论考试强化', note: '青岛潍坊均可报名', icon: IconExam },
    ],
  },
  {
    text: '搜Morvane船员小程序',
    icon: IconBoat,
    open: openCrewApp,
    steps: ['user'],
    rows: [
      { text: '船企真实求职靠谱', note: '海事备案企业超700家', icon: IconHandshake },
      { text: '免费找船证书预警', note: '免费找船证书预警等', icon: IconBellRinging },
    ],
  },
]
