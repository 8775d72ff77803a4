/** What the platform tells all users: news of the app, and announcements. */
import type { Routes } from '../shared/server.ts'

type Kind = 'system' | 'message'

/**
 * Oldest first, with the content as HTML. A notice's id comes from its place here, so new ones
 * belong at the end; one put in between would shift the ids of all after it.
 */
const notices: [kind: Kind, day: string, title: string, content: string][] = [
  [
    'system',
    '2026-08-17',
    '题库可以离线练习',
    '<p>下载过的题库保存在手机里，没有网络也能做题、看解析、查单词。</p><p>换手机前，请在“选择题库”页点“立即同步”，再点右上角的“一键全部同步”，所有题库的练习记录都会跟着账号走。</p>',
  ],
  [
    'message',
    '2026-09-02',
    '谨防上船前收费',
    '<p>正规船公司不会在面试前收取押金、培训费或保证金。对方要求转账到个人账户时，请先停下来，向我们举报。</p><p>需要支付中介费的，可以选择<b>中介费担保</b>：上船之后，费用才会转给中介。</p>',
  ],
  [
    'system',
    '2026-10-12',
    '英语单词可以跟读评分',
    '<p>单词卡片新增跟读：读一遍，马上知道哪个音节不准。</p><ul><li>评分需要网络和麦克风权限</li><li>录音只用于评分，不会公开</li></ul>',
  ],
  [
    'message',
    '2026-11-05',
    '年底证书换发提醒',
    '<p>适任证书到期前十二个月内就可以申请换发。请提前核对海上服务资历、健康证明和培训合格证的有效期，避免影响上船。</p>',
  ],
  [
    'system',
    '2026-12-08',
    '考场模拟上线',
    '<p>横屏的考场模拟与正式机考的界面一致：登录、考场须知、答题、交卷，一步不少。考前走一遍，心里更有底。</p>',
  ],
  [
    'message',
    '2026-12-28',
    '元旦期间客服安排',
    '<p>1月1日至3日，在线客服的服务时间为9:00至18:00。中介费担保的退款申请照常处理，处理时限不变。</p>',
  ],
]

const records = notices.map(([notice_type, day, title, content], index) => ({
  id: index + 1,
  notice_type,
  title,
  content,
  creation_time: `${day} 10:00:00`,
}))

export const platformNotices = (): Routes => ({
  'GET /services/api/notice/': ({ query }) => {
    // Filtering makes a new array, so the reverse below, which works in place, leaves records in
    // order for the next request.
    const found = records.filter(({ notice_type }) => !query.notice_type || notice_type === query.notice_type)
    if (query.ordering === '-id') found.reverse()
    // The count ignores the limit. Asking for message with -id and limit 1 gives count 3 and only
    // id 6. A limit that is missing, zero or no number means 10.
    return { count: found.length, results: found.slice(0, Number(query.limit) || 10) }
  },
})
