/** The texts in which the three places that bring a bank onto the phone differ. */
import type { RichText } from '@/platform/modal'

interface InstallTexts {
  title: string
  /** Said when the bank can't be stored */
  failure: string
  notice: RichText[]
}

const good = { strong: '试题及解析' }
const fresh = { strong: '常考高频题、新考题、密卷以及冲刺精选题' }

export const installTexts = {
  download: { title: '题库下载', failure: '下载失败，请检查手机存储空间', notice: [] },
  bankList: {
    title: '升级题库',
    failure: '更新失败，请检查手机存储空间',
    notice: [
      '题库升级包括但不限于：',
      ['1.完善', good, '、近期', fresh, '，请及时升级；'],
      ['2.升级并', { strong: '不影响' }, '答题记录、错题、收藏、笔记等，请放心升级；'],
      ['3.我们将', { strong: '持续完善及更新' }, '，有效保证题库的含金量，请大家放心学习；'],
      ['4.精选冲刺500+，', { strong: '题量少、够精准、含金量超高' }, '，考前必刷！'],
    ],
  },
  hub: {
    title: '升级题库',
    failure: '更新失败，请检查手机存储空间',
    notice: [
      '题库升级包括但不限于：',
      ['1.完善', good, '、近期', fresh, '，请及时升级；'],
      '2.升级并不影响答题记录、错题、收藏、笔记等，请放心升级；',
      ['3.', { strong: '持续完善及更新' }, '，有效保证题库的含金量，请大家放心学习；'],
      ['4.精选冲刺500+，题量少、够精准、含金量超高，', { strong: '考前必刷！' }],
    ],
  },
} satisfies Record<string, InstallTexts>
