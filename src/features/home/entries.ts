/** Everything on the home tab that opens a page: what it shows, where it leads, what it needs. */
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

const classroomInfo = '/pages/home/classroom/classroomInfo/classroomInfo'

export const search: Entry = {
  text: '搜索',
  route: '/pages/home/search/search-results/search-results',
  steps: ['user'],
}
export const notices: Entry = { text: '消息', route: '/pages/chat/chat', steps: ['user'] }

export const bankList: Entry = {
  text: '选择题库',
  route: '/pages/exercise/topic-selection-library/topic-selection-library',
  query: ({ contentsId, simplifyAnswerNum, answerNum }) => ({ id: contentsId, simplifyAnswerNum, answerNum }),
  steps: ['user'],
}
export const sequentialPractice: Entry = {
  text: '顺序练习',
  route: '/pages/exercise/exercise',
  query: ({ contentsId, totalNum, superTitle }) => ({ id: contentsId, total: totalNum, name: superTitle }),
  steps: ['storeName', 'user', 'bank'],
}
export const mockExam: Entry = {
  text: '模拟考试',
  note: '高度还原正式考场实景',
  route: '/pages/exercise/test-start/test-start',
  query: ({ contentsId }) => ({ id: contentsId }),
  steps: ['user', 'bank'],
}

/** The further ways to practise the selected bank. */
export const practices: Entry[] = [
  {
    text: '章节练习',
    icon: IconBookOpen,
    route: '/pages/exercise/select-question',
    query: ({ contentsId, contentsName }) => ({ parentId: contentsId, name: contentsName }),
    steps: ['bank', 'chapters'],
  },
  {
    text: '通关专练',
    icon: IconTarget,
    route: '/pages/home/SpecializedExercises/SpecializedExercises',
    query: ({ contentsName, contentsId, totalNum }) => ({ name: contentsName, id: contentsId, total: totalNum }),
    steps: ['storeName', 'user', 'bank'],
    noBank: '请先选择题库',
  },
  {
    text: '真题密卷',
    icon: IconFileLock,
    route: '/pages/home/Machine-test-paper/Machine-test-paper',
    query: ({ contentsId, contentsName }) => ({ id: contentsId, name: contentsName }),
    steps: ['bank', 'storeName', 'user'],
  },
  {
    text: '精选冲刺',
    icon: IconLightning,
    route: '/pages/exercise/simplify500/simplify500',
    query: ({ contentsName, contentsId }) => ({ name: contentsName, id: contentsId }),
    steps: ['user', 'bank'],
  },
  {
    text: '随机练习',
    icon: IconShuffle,
    route: '/pages/exercise/exercise-answer',
    query: ({ contentsId, totalNum, contentsName }) => ({
      id: contentsId,
      num: totalNum,
      pageType: 'random',
      name: contentsName,
    }),
    steps: ['bank'],
  },
  {
    text: '十分钟小测',
    icon: IconTimer,
    route: '/pages/exercise/chongci-test/chongci-test',
    // not every bank comes with the standard of its examination
    query: ({ contentsId, superTitle, test_paper }) => ({
      content: contentsId,
      questionType: 3,
      num: 30,
      duration: 600,
      pageType: 'normal',
      real_id: test_paper?.contents ?? contentsId,
      customs_score: test_paper?.customs_score,
      total_score: test_paper?.total_score ?? 100,
      name: test_paper?.name ?? superTitle,
    }),
    steps: ['bank'],
    redirects: true,
  },
  {
    text: '错题/收藏',
    icon: IconBookmarks,
    route: '/pages/exercise/my-errors/my-errors',
    query: ({ contentsId }) => ({ type: 'error', id: contentsId }),
    steps: ['user', 'bank'],
  },
  {
    text: '我的笔记',
    icon: IconNotebook,
    route: '/pages/exercise/exercise-note/exercise-note',
    query: ({ contentsId }) => ({ contentsId }),
    steps: ['bank'],
  },
]

export const classes: Entry[] = [
  {
    text: '加入班级',
    icon: IconUserPlus,
    route: '/pages/home/classroom/comeGrades/comeGrades',
    steps: ['user', 'student'],
  },
  {
    text: '我的班级',
    icon: IconUsers,
    route: '/pages/home/classroom/grade/grade',
    steps: ['user', 'student'],
  },
  {
    text: '我的作业',
    icon: IconPencil,
    route: classroomInfo,
    query: ({ contentsName }) => ({ type: 'wdzy', name: contentsName }),
    steps: ['user', 'student'],
  },
  {
    text: '作业回顾',
    icon: IconClock,
    route: classroomInfo,
    query: ({ contentsName }) => ({ type: 'kshg', name: contentsName }),
    steps: ['user', 'student'],
  },
]

export const signUpEntries: (Entry & { note: string })[] = [
  {
    text: '报名须知',
    note: '船员无差价报名',
    icon: IconNotice,
    route: '/pages/home/newcomer-notice/newcomer-notice',
    steps: ['user'],
  },
  {
    text: '证书代办',
    note: '每月1号 1元办证',
    icon: IconCertificate,
    route: '/pages/home/certificate/certificate',
    steps: ['user'],
  },
]

export const shop: Entry = { text: 'Kelvaro正版书屋', route: '/pages/home/shop/shop-homepage' }

/** The partners' offers. */
export const promotions: (Entry & { rows: Pick<Entry, 'text' | 'note' | 'icon'>[] })[] = [
  {
    text: '考试不过不收费',
    icon: IconShield,
    route: '/pages/home/morvane-pingtai2/yypg-page/yypg-page',
    query: () => ({ types: 'yypgqhb' }),
    steps: ['user'],
    rows: [
      { text: '英语评估考试强化', note: '青岛潍坊均可报名', icon: IconTranslate },
      { text: '各职务理论考试强化', note: '青岛潍坊均可报名', icon: IconExam },
    ],
  },
  {
    text: '搜Morvane船员小程序',
    icon: IconBoat,
    route: '/pages/home/morvane-pingtai2/mvcyxcx',
    steps: ['user'],
    rows: [
      { text: '船企真实求职靠谱', note: '海事备案企业超700家', icon: IconHandshake },
      { text: '免费找船证书预警', note: '免费找船证书预警等', icon: IconBellRinging },
    ],
  },
]
