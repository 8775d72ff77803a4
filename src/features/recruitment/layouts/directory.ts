/** A directory of companies that hire directly. None of them exists. */
const names = [
  '青岛沧浪海运',
  '大连白塔船务',
  '上海云帆远洋',
  '宁波灯塔航运',
  '厦门鹭起船务',
  '广州南锚海运',
  '天津渤浪航运',
  '舟山千岛船务',
  '烟台东岬海运',
  '福州罗星船务',
]

/** The latest first. */
export const directory = names.map((title, at) => ({ id: 24 - at, news_count: 1, title }))

/**
 * Its id is what ties the news below to it; the directory's own ids run from 24 down to 15.
 */
export const company = {
  id: 31,
  title: '青岛沧浪海运',
  address: '青岛',
  recruit_type: 'san',
  status: 1,
  is_open: 1,
  news_count: 1,
  creation: '2026-11-02T09:15:30.482000',
}
export const news = [
  {
    id: 27,
    enterprise: company.id,
    content: '招聘散货船二副一名，12月中旬青岛上船。',
    creation: '2026-11-20T14:02:11.093000',
  },
]
export const totals = { companies: 10, news: 12 }

/**
 * Equal counts end the list: 10 of 10 shows that everything is loaded, 1 of 12 offers more.
 */
export const footOf = (shown: number, total: number) => (shown < total ? '点击加载更多' : '已全部加载')
