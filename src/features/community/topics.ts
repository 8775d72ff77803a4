/** The topic pages: posts of one kind, under a head of their own. */
import { type OldPost, shortTime } from './oldPosts'

export const NEWEST = 1
const REPLIED = 2
export const topicTabs = [
  { id: NEWEST, name: '最新发布' },
  { id: REPLIED, name: '最新回复' },
]

interface Topic {
  title: string
  note: string
  type: 'bkbd' | 'scj'
  /** How much of each text comes */
  length: number
  /** By tab; a topic with one order doesn't ask again */
  orders: Record<number, string>
  lines: number
  /** What stands below a post when the last reply is told of */
  replied: (post: OldPost) => string
  picturesOf: (post: OldPost) => string[] | undefined
  empty: string
  end: string
}

const pinnedFirst = '-topping_timestamp,-is_essence,-id'

export const topics = {
  baodian: {
    title: '防骗避坑',
    note: '不贪 不沾 防范诈骗最有效',
    type: 'bkbd',
    length: 30,
    orders: { [NEWEST]: '-id', [REPLIED]: '-reply_time,-id' },
    lines: 3,
    replied: ({ reply_time }) => ` ${reply_time ?? ''} 回复 `,
    picturesOf: ({ images }) => images,
    empty: '暂无内容',
    end: '',
  },
  chengji: {
    title: '晒晒成绩',
    note: '',
    type: 'scj',
    length: 80,
    orders: { [NEWEST]: pinnedFirst, [REPLIED]: pinnedFirst },
    lines: 4,
    replied: ({ reply_time, reply_count }) => (reply_count ? `${reply_time} 回复` : ''),
    picturesOf: ({ imgs }) => imgs,
    empty: '暂无数据',
    end: '已全部加载',
  },
} satisfies Record<string, Topic>

export const publishedText = ({ creation }: OldPost) => `${shortTime(creation)} 发布`

/** The host cuts long texts, and doesn't say so. */
export const textOf = ({ content }: OldPost, length: number) =>
  content && content.length >= length ? `${content}...` : content
