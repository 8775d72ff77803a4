/** Training classes of the schools, with places that can be booked. */
import { creditProduct } from './assistant.ts'
import type { Routes } from './server.ts'

interface Class {
  name: string
  school: string
  tags: string[]
  price: string
  left_quota: number
  /** The next ones always lie ahead, so many days */
  beginsIn: number
  /**
   * The list is sorted by it, highest first.
   */
  weight: number
}

const classes: Class[] = [
  {
    name: '大副适任考试强化班（操纵避碰、船舶管理）',
    school: '东海航海培训中心',
    tags: ['考前强化', '小班20人', '不过重学'],
    price: '6800.00',
    left_quota: 12,
    beginsIn: 12,
    weight: 90,
  },
  {
    name: '基本安全、精通救生艇筏和高级消防培训',
    school: '胶州湾船员培训学校',
    tags: ['四小证', '包食宿'],
    price: '4200.00',
    left_quota: 26,
    beginsIn: 19,
    weight: 80,
  },
  {
    name: 'GMDSS通用操作员培训',
    school: '东海航海培训中心',
    tags: ['实机操作', '含考试'],
    price: '5600.00',
    left_quota: 8,
    beginsIn: 26,
    weight: 70,
  },
  {
    name: '油船和化学品船货物操作高级培训',
    school: '长江口海事培训中心',
    tags: ['特殊培训', '模拟器'],
    price: '3900.00',
    left_quota: 15,
    beginsIn: 33,
    weight: 60,
  },
]

const DAY = 24 * 60 * 60 * 1000
/**
 * The sv-SE locale writes year-month-day with leading zeros, so two such dates compare as text in
 * the order of time.
 */
const dayText = (inDays: number) => new Date(Date.now() + inDays * DAY).toLocaleDateString('sv-SE')

/**
 * Made anew for each request, since the dates are counted from now. The id is the place in classes
 * before sorting, so a class put in between moves the ids of those after it.
 */
const records = () =>
  classes
    .map(({ beginsIn, school, tags, ...value }, index) => ({
      id: index + 1,
      type_commodity_business: 2,
      status: 1,
      is_deleted: false,
      ...value,
      tags: JSON.stringify(tags),
      school: { name: school },
      end_time: `${dayText(beginsIn)} 08:30:00`,
    }))
    .sort((a, b) => b.weight - a.weight)

export const training = (): Routes => ({
  'GET /services/api/commodity_business/': ({ query }) => {
    const wanted = query.type_commodity_business
    // creditProduct comes after the sorted classes, whatever its weight. Without end_time__gte the
    // text is compared with '', which no string is below, so nothing falls out; without a type all
    // types pass.
    const results = [...records(), creditProduct].filter(
      ({ type_commodity_business, end_time }) =>
        (!wanted || wanted === String(type_commodity_business)) && end_time >= (query.end_time__gte ?? ''),
    )
    return { count: results.length, results }
  },
})
