/** What is asked before the questions; the texts are the values. */

const items = [
  { key: 'sexStr', title: '性别', need: '请选择性别', options: ['男', '女'] },
  {
    key: 'ageStr',
    title: '年龄（岁）',
    need: '请选择年龄',
    options: ['20及以下', '20-30', '30-40', '40-50', '50-60', '60及以上'],
  },
  {
    key: 'xueliStr',
    title: '最高学历',
    need: '请选择学历',
    options: ['初中及以下', '高中', '大专', '本科', '研究生及以上'],
  },
  {
    key: 'workHoursStr',
    title: '每天平均工作时间（小时）',
    need: '请选择工作时间',
    options: ['6及以下', '6-8', '8-10', '10-12', '12-14', '14及以上'],
  },
  {
    key: 'nianxinStr',
    title: '年薪（万元）',
    need: '请选择年薪',
    options: ['0-5', '5-10', '10-15', '15-20', '20-25', '25及以上'],
  },
  {
    key: 'haiyuanYearStr',
    title: '从事海员职业时间（年）',
    need: '请选择职业时间',
    options: ['0-5', '5-10', '10-15', '15-20', '20-25', '25年及以上'],
  },
] as const

export type Basics = Record<(typeof items)[number]['key'], string>

export const basicItems = items.map((item, at) => ({
  ...item,
  title: `${at + 1}. ${item.title}`,
  required: true as const,
}))
export const noBasics = Object.fromEntries(items.map(({ key }) => [key, ''])) as Basics
