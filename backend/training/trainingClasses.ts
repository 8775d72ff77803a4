/** What the maritime schools offer: the schools, the categories, the classes, and re-examinations. */
import { svg } from '../shared/media.ts'
import { REEXAMINATION, TRAINING } from '../shared/purchases.ts'
import { stored } from '../shared/stored.ts'

const DAY = 24 * 60 * 60 * 1000
/** Its learners buy single certificates */
const UPDATE = 99

interface School {
  id: number
  name: string
  province: string
  address_detail: string
  colour: string
  introduction: string
}

const school = (
  id: number,
  name: string,
  province: string,
  address_detail: string,
  colour: string,
  introduction: string,
): School => ({ id, name, province, address_detail, colour, introduction })

/**
 * The ids are written into CLASSES and into the image paths, and the first four are the hot
 * schools, so neither ids nor order can change without effect elsewhere.
 */
export const schools = [
  school(
    1,
    '东海航海培训中心',
    '上海市',
    '上海市浦东新区临港航海培训基地',
    '#0b5cad',
    '1986年建校，以驾驶员适任培训见长。有全任务航海模拟器两套、GMDSS实机教室三间；教员都有船长或大副资历，每班不超过30人。',
  ),
  school(
    2,
    '胶州湾船员培训学校',
    '山东省',
    '山东省青岛市黄岛区胶州湾西岸校区',
    '#0a7a4b',
    '面向新入行船员，食宿都在校内。水上训练场有救生艇、救助艇和封闭式抛落艇各一，消防训练楼按机舱实况搭建。',
  ),
  school(
    3,
    '长江口海事培训中心',
    '上海市',
    '上海市宝山区长江口实训楼（A座&B座）',
    '#01a2fd',
    '专做油船、化学品船和液化气船的特殊培训，货物操作模拟器与在航船舶同型，考试在校内进行。',
  ),
  school(
    4,
    '渤海湾海员学校',
    '天津市',
    '天津市滨海新区新港校区',
    '#5b6b7b',
    '轮机员培训起家，动力装置实训室有两台可拆装的中速机和一台低速机。冬季班安排在船员休假集中的时候。',
  ),
  school(
    5,
    '舟山群岛航海学院',
    '浙江省',
    '浙江省舟山市定海区临港校区',
    '#0b5cad',
    '近岸航线和渔区避碰的教学有特色，实操课在自有教学船上完成。',
  ),
  school(
    6,
    '鹭岛海事职业学校',
    '福建省',
    '福建省厦门市集美区海滨校区',
    '#a84b00',
    '证书更新班随到随学，当周考试。开设游艇驾驶员全部等级的培训。',
  ),
  school(
    7,
    '珠江船员培训中心',
    '广东省',
    '广东省广州市黄埔区港湾校区',
    '#0a7a4b',
    '华南地区班次最密的培训机构之一，高级船员考前强化班按大纲分科讲解，附模拟考场。',
  ),
  school(
    8,
    '蓬莱海员进修学校',
    '山东省',
    '山东省烟台市蓬莱区码头实训基地',
    '#5b6b7b',
    '小班教学，单科授课。多数学员是在船工作的老船员，课程按上船时间灵活安排。',
  ),
]

/** The heading of a column, what stands below it there, and the single categories. */
const tree: Record<string, Record<string, string[]>> = {
  新人入门: {
    甲板部: ['值班水手', '高级值班水手'],
    轮机部: ['值班机工', '高级值班机工', '电子技工'],
    其他: ['船上厨师', '海乘'],
  },
  职务晋升: {
    驾驶员: ['三副', '大副', '船长'],
    轮机员: ['三管轮', '大管轮', '轮机长'],
    电子电气: ['电子电气员'],
  },
  证书初培: {
    基本证书: ['基本安全', '救生艇筏与高级消防', '精通急救', '保安意识'],
    特殊船舶: ['油船和化学品船', '液化气船', '客船'],
    无线电: ['GMDSS通用操作员'],
  },
  航区扩大: { 驾驶员: ['沿海扩无限航区驾驶'], 轮机员: ['沿海扩无限航区轮机'] },
  证书更新: { 到期更新: ['四小证更新', '特殊船舶更新', 'GMDSS更新'] },
  游艇驾驶员: { 海上: ['一等游艇', '二等游艇'], 内河: ['内河游艇'] },
  考前强化: { 理论: ['大副理论', '三副理论', '三管轮理论'], 评估: ['英语评估', '实操评估'] },
}

/**
 * One node of the three levels: column, heading, single category. A single category has an empty
 * children, which ends the walk in flat.
 */
interface Category {
  id: number
  name: string
  children: Category[]
}

/**
 * Ids follow from the order in which categories are made, so an entry added to tree shifts the ids
 * of everything after it. Classes therefore name their category, and classRecord looks up its id.
 */
let categoryCount = 0
/**
 * children is a function so that the parent draws its number before its children do: 新人入门 gets 1,
 * 甲板部 2, 值班水手 3, 高级值班水手 4, 轮机部 5.
 */
const category = (name: string, children: () => Category[] = () => []): Category => ({
  id: ++categoryCount,
  name,
  children: children(),
})
/**
 * Built when the module loads and before all, whose own numbers therefore follow those of the last
 * column.
 */
const columns = Object.entries(tree).map(([column, headings]) =>
  category(column, () =>
    Object.entries(headings).map(([heading, names]) => category(heading, () => names.map((name) => category(name)))),
  ),
)
/**
 * The columns are listed here again with their own ids but without children. Asking for one of
 * these ids still reaches its whole branch, because within searches columns and not this copy.
 */
const all = category('全部分类', () => [
  category('全部分类'),
  ...columns.map(({ id, name }) => ({ id, name, children: [] })),
])
/**
 * Gives a list with the one column of that name, or an empty list; headings and single categories
 * are not found here.
 */
export const categoriesBelow = (name: string) => [all, ...columns].filter((column) => column.name === name)

/**
 * A node comes before everything below it, depth first, so a find by name stops at the first one
 * in the order of tree.
 */
const flat = (nodes: Category[]): Category[] => nodes.flatMap((node) => [node, ...flat(node.children)])
/**
 * Numbered from 900, apart from the counted ids, which stay far below.
 */
export const hotCategories = ['基本安全', 'GMDSS', '大副', '油船', '值班水手'].map((name, index) => ({
  id: 900 + index,
  name,
  children: [],
}))

/**
 * A class as it is kept; classRecord turns it into what the app receives. A field added here
 * reaches the app through the rest spread unless classRecord takes it out by name.
 */
interface Class {
  id: number
  name: string
  /**
   * Must be the id of an entry in schools, since classRecord relies on finding it.
   */
  school: number
  /** A category without any below it */
  category: string
  tags: string[]
  /**
   * The full fee in yuan as text. '0' means that price_vip holds the full fee and there is no
   * deposit, as for class 7 with 680.50.
   */
  price: string
  /**
   * The deposit in yuan; '0' beside a full fee means that only the whole can be paid, as for class
   * 4.
   */
  price_vip: string
  /**
   * The places before the app sold any; what is left is worked out from sold.
   */
  places: number
  /** The next ones always lie ahead, so many days */
  beginsIn: number
  /**
   * Teaching days, the first being the day after check-in: with beginsIn 12 and days 20 the class
   * runs from day 13 to day 32.
   */
  days: number
  weight: number
  /** What is taught, and who may come */
  teaches: string[]
  asks: string[]
  /** To be bought one by one */
  certificates?: { name: string; price: number }[]
  /**
   * Gives status 0, which openClasses leaves out and a new sign-up is refused for.
   */
  withdrawn?: true
}

const crew = ['有效海船船员健康证明', '身份证原件和二寸白底照片四张']
const officer = [...crew, '现持适任证书原件', '海上服务资历满足海事局要求']
const safety = ['个人求生', '防火与灭火', '基本急救', '个人安全与社会责任']

/**
 * Orders and the count of places sold refer to these ids, so an id must keep its class. Class 5
 * has as price the sum of its certificates, 19.9 + 9.9 + 29.9 + 39.9 = 99.60. Class 18 has begun
 * already, 6 and 17 are full from the start and 19 is withdrawn, so each reason in closed has a
 * case.
 */
const CLASSES: Class[] = [
  {
    id: 1,
    name: '大副适任考试强化班（操纵避碰、船舶管理）',
    school: 1,
    category: '大副理论',
    tags: ['考前强化', '小班20人', '不过重学'],
    price: '6800.00',
    price_vip: '1000.00',
    places: 12,
    beginsIn: 12,
    days: 20,
    weight: 90,
    teaches: ['船舶操纵与避碰', '船舶管理', '每周两次全真模拟考试'],
    asks: officer,
  },
  {
    id: 2,
    name: '基本安全、精通救生艇筏、高级消防和精通急救培训',
    school: 2,
    category: '基本安全',
    tags: ['四小证', '包食宿'],
    price: '4200.00',
    price_vip: '500.00',
    places: 26,
    beginsIn: 19,
    days: 25,
    weight: 80,
    teaches: [...safety, '精通救生艇筏和救助艇', '高级消防', '精通急救'],
    asks: crew,
  },
  {
    id: 3,
    name: 'GMDSS通用操作员培训',
    school: 1,
    category: 'GMDSS通用操作员',
    tags: ['实机操作', '含考试'],
    price: '5600.00',
    price_vip: '800.00',
    places: 8,
    beginsIn: 26,
    days: 15,
    weight: 70,
    teaches: ['GMDSS综合业务', '英语阅读与听说', '设备实际操作'],
    asks: crew,
  },
  {
    id: 4,
    name: '油船货物操作高级培训',
    school: 3,
    category: '油船和化学品船',
    tags: ['特殊培训', '模拟器'],
    price: '3900.00',
    price_vip: '0',
    places: 15,
    beginsIn: 33,
    days: 10,
    weight: 60,
    teaches: ['石油货物的理化性质', '装卸、洗舱与惰气操作', '应急处置'],
    asks: [...crew, '油船和化学品船货物操作基本培训合格证', '油船资历不少于3个月，或完成规定的船上培训'],
  },
  {
    id: 5,
    name: '四小证到期更新班',
    school: 6,
    category: '四小证更新',
    tags: ['随到随学', '当周考试'],
    price: '99.60',
    price_vip: '0',
    places: 40,
    beginsIn: 8,
    days: 4,
    weight: 58,
    teaches: ['所选证书的知识更新', '实操考核'],
    asks: [...crew, '到期证书原件'],
    certificates: [
      { name: '基本安全', price: 19.9 },
      { name: '精通救生艇筏和救助艇', price: 9.9 },
      { name: '高级消防', price: 29.9 },
      { name: '精通急救', price: 39.9 },
    ],
  },
  {
    id: 6,
    name: '值班水手适任培训',
    school: 2,
    category: '值班水手',
    tags: ['零基础', '包食宿', '推荐上船'],
    price: '8800.00',
    price_vip: '1000.00',
    places: 0,
    beginsIn: 15,
    days: 60,
    weight: 56,
    teaches: ['水手业务', '值班与操舵', '水手英语', '船艺实操'],
    asks: [...crew, '年满18周岁'],
  },
  {
    id: 7,
    name: '保安意识和负有指定保安职责船员培训',
    school: 5,
    category: '保安意识',
    tags: ['两证同训'],
    price: '0',
    price_vip: '680.50',
    places: 22,
    beginsIn: 10,
    days: 3,
    weight: 54,
    teaches: ['海上保安概述', '保安风险识别', '保安设备与演习'],
    asks: crew,
  },
  {
    id: 8,
    name: '值班机工适任培训',
    school: 4,
    category: '值班机工',
    tags: ['零基础', '动力装置实训'],
    price: '8600.00',
    price_vip: '1000.00',
    places: 18,
    beginsIn: 24,
    days: 60,
    weight: 52,
    teaches: ['动力设备与系统', '机工业务', '机工英语', '金工工艺'],
    asks: [...crew, '年满18周岁'],
  },
  {
    id: 9,
    name: '无限航区三副岗位适任培训',
    school: 7,
    category: '三副',
    tags: ['全科', '航海模拟器'],
    price: '16800.00',
    price_vip: '2000.00',
    places: 9,
    beginsIn: 41,
    days: 120,
    weight: 50,
    teaches: ['航海学', '船舶操纵与避碰', '船舶结构与货运', '船舶管理', '航海英语'],
    asks: officer,
  },
  {
    id: 10,
    name: '无限航区大副岗位适任培训',
    school: 1,
    category: '大副',
    tags: ['晋升', '船长授课'],
    price: '12800.00',
    price_vip: '2000.00',
    places: 6,
    beginsIn: 48,
    days: 75,
    weight: 48,
    teaches: ['航海学', '船舶结构与货运', '船舶管理', '航线设计评估'],
    asks: officer,
  },
  {
    id: 11,
    name: '三管轮理论冲刺班',
    school: 4,
    category: '三管轮理论',
    tags: ['考前强化', '晚间答疑'],
    price: '3600.00',
    price_vip: '500.00',
    places: 21,
    beginsIn: 17,
    days: 14,
    weight: 46,
    teaches: ['主推进动力装置', '船舶辅机', '船舶电气与自动化'],
    asks: officer,
  },
  {
    id: 12,
    name: '液化气船货物操作基本培训',
    school: 3,
    category: '液化气船',
    tags: ['特殊培训', '含考试'],
    price: '3200.00',
    price_vip: '500.00',
    places: 14,
    beginsIn: 55,
    days: 7,
    weight: 44,
    teaches: ['液化气的性质与危害', '货物系统', '个人防护与应急'],
    asks: crew,
  },
  {
    id: 13,
    name: '沿海扩无限航区驾驶员补差培训',
    school: 5,
    category: '沿海扩无限航区驾驶',
    tags: ['只补差额科目'],
    price: '5900.00',
    price_vip: '800.00',
    places: 11,
    beginsIn: 62,
    days: 30,
    weight: 42,
    teaches: ['远洋航线设计', '天文航海', '航海英语'],
    asks: officer,
  },
  {
    id: 14,
    name: '精通急救培训',
    school: 8,
    category: '精通急救',
    tags: ['医院实习一天'],
    price: '1280.00',
    price_vip: '300.00',
    places: 16,
    beginsIn: 21,
    days: 5,
    weight: 40,
    teaches: ['创伤处理', '心肺复苏', '无线电医疗指导'],
    asks: crew,
  },
  {
    id: 15,
    name: '海上一等游艇驾驶员培训',
    school: 6,
    category: '一等游艇',
    tags: ['周末班', '自有游艇'],
    price: '11900.00',
    price_vip: '2000.00',
    places: 5,
    beginsIn: 29,
    days: 21,
    weight: 38,
    teaches: ['游艇操纵', '避碰规则', '海图作业', '出海实操'],
    asks: ['身份证原件', '二寸白底照片四张', '县级以上医院体检证明'],
  },
  {
    id: 16,
    name: '船员英语评估强化班',
    school: 8,
    category: '英语评估',
    tags: ['一对一口语', '不过重学'],
    price: '2600.00',
    price_vip: '500.00',
    places: 10,
    beginsIn: 95,
    days: 12,
    weight: 36,
    teaches: ['朗读与听力', '口述题分主题训练', '问答模拟'],
    asks: crew,
  },
  {
    id: 17,
    name: '客船船员特殊培训',
    school: 7,
    category: '客船',
    tags: ['含考试'],
    price: '1680.00',
    price_vip: '300.00',
    places: 0,
    beginsIn: 36,
    days: 4,
    weight: 34,
    teaches: ['拥挤人群管理', '旅客安全', '危机管理与人的行为'],
    asks: crew,
  },
  {
    id: 18,
    name: '高级值班水手适任培训',
    school: 2,
    category: '高级值班水手',
    tags: ['晋升', '包食宿'],
    price: '4900.00',
    price_vip: '800.00',
    places: 13,
    beginsIn: -20,
    days: 30,
    weight: 32,
    teaches: ['高级水手业务', '货物系固', '甲板设备维护'],
    asks: officer,
  },
  {
    id: 19,
    name: '三副理论冲刺班（已停办）',
    school: 7,
    category: '三副理论',
    tags: [],
    price: '3600.00',
    price_vip: '500.00',
    places: 20,
    beginsIn: 30,
    days: 14,
    weight: 30,
    teaches: [],
    asks: [],
    withdrawn: true,
  },
]

const REMINDER =
  '请按报到日期到校，迟到一天以上按自动放弃处理。报到时带齐证件原件；在船船员请先确认能按时下船，并办妥解职手续。'
/**
 * The line breaks inside the template belong to the text and are sent as they stand.
 */
const RULES = `一、退学
1. 报到日前7天以上提出退学，已交费用全额退还。
2. 报到日前3至7天提出退学，扣除定金的50%。
3. 报到日前3天以内或开课后提出退学，定金不退；已发生的课时费按天扣除。

二、改期
1. 报到日前3天以上可免费改期一次，改到同一学校六个月内的同类班次。
2. 因船期或天气不能按时下船的，凭公司证明可再改期一次。

三、其他
1. 学校取消班次的，已交费用全额退还。
2. 退款原路退回，于2个工作日内到账。`

/**
 * The form is fixed, year-month-day with leading zeros, and the filters that cut year and month
 * out of end_time by position rely on it.
 */
const dayText = (inDays: number) => new Date(Date.now() + inDays * DAY).toLocaleDateString('sv-SE')
/**
 * Going through Number drops idle zeros: '6800.00' becomes 6800元 and '680.50' becomes 680.5元.
 */
const money = (yuan: string | number) => `${Number(yuan)}元`

/** How many places the app has sold, by class. */
const sold = stored('training places', () => new Map<number, number>())
/**
 * An id not yet in the map starts from 0. Called once per sign-up, at its first payment, so that a
 * later balance takes no second place.
 */
export const takePlace = (id: number) => sold.set(id, (sold.get(id) ?? 0) + 1)

function classRecord(value: Class, origin: string) {
  // The names taken out here stay out of own, and so out of the record, save those put back in
  // another form. school remains in own but is overwritten by the object further down, which is
  // why own is spread first.
  const { beginsIn, days, places, teaches, asks, certificates, withdrawn, tags, category: content, ...own } = value
  const at = schools.find(({ id }) => id === value.school) as School
  // Written as label:::amount and later joined by ;;;, so no name may contain these marks. Class 5
  // has one entry per certificate, such as 高级消防:::29.9元. The others have three, the first with
  // price, or with price_vip when price is '0': 680.5元 for class 7.
  const fees = certificates?.map(({ name, price }) => `${name}:::${money(price)}`) ?? [
    `培训费:::${money(Number(value.price) || value.price_vip)}`,
    '教材费:::0元',
    '食宿费:::以学校公布为准',
  ]
  // end_time is the morning of check-in, and teaching starts one day later. left_quota stops at 0
  // even if more were sold than there are places. A non-empty description marks a class whose
  // certificates are bought singly, and pricesOf reads them back from it. tags, description and
  // data are JSON texts inside the record, so a reader must parse them once more.
  return {
    ...own,
    type_commodity_business: TRAINING,
    status: withdrawn ? 0 : 1,
    is_deleted: false,
    school: {
      id: at.id,
      name: at.name,
      logo: origin + logoUrl(at.id),
      province: at.province,
      address_detail: at.address_detail,
    },
    content: flat(columns).find(({ name }) => name === content)?.id ?? 0,
    tags: JSON.stringify(tags),
    left_quota: Math.max(0, places - (sold.get(value.id) ?? 0)),
    end_time: `${dayText(beginsIn)} 08:30:00`,
    train_type: certificates ? UPDATE : 1,
    description: certificates ? JSON.stringify(certificates) : '',
    alert: REMINDER,
    particulars: RULES,
    data: JSON.stringify({
      class_start_date: `${dayText(beginsIn + 1)} 00:00:00`,
      class_end_date: `${dayText(beginsIn + days)} 00:00:00`,
      train_con: teaches.join('\n'),
      train_fee: fees.join(';;;'),
      train_filter: asks.join('\n'),
    }),
  }
}
/**
 * Taken from what classRecord returns, so a field renamed there shows up as a type error where the
 * order code uses it.
 */
export type ClassRecord = ReturnType<typeof classRecord>

/**
 * Worked out anew at each call, so dates and left_quota are current. Without an origin the logo is
 * a bare path, enough for callers that do not pass it on.
 */
export const classRecords = (origin = '') => CLASSES.map((value) => classRecord(value, origin))

/** The ids of a category and of all below it. */
export function within(id: string): number[] {
  const node = flat(columns).find((candidate) => String(candidate.id) === id)
  // Includes the node itself: '2' gives 2, 3 and 4, that is 甲板部 and its two categories. An unknown
  // id gives an empty list.
  return flat(node ? [node] : []).map((category) => category.id)
}

/** Sitting an examination again, registered by the service's staff. */
export const reexaminations = [
  { id: 150, name: '理论补考（单科）', price: '128.00', weight: 40 },
  { id: 151, name: '理论补考（两科以上）', price: '198.00', weight: 30 },
  { id: 152, name: '实操评估补考', price: '168.00', weight: 20 },
  { id: 153, name: 'G证补考', price: '99.90', weight: 10 },
].map((product) => ({
  ...product,
  type_commodity_business: REEXAMINATION,
  status: 1,
  is_deleted: false,
  tags: '[]',
  school: { name: '' },
  price_vip: '0',
  left_quota: 0,
  end_time: '9999-12-31 23:59:59',
}))

/**
 * Has to agree with the image routes in index.ts, which answer at these paths.
 */
export const logoUrl = (id: number) => `/image-host/schools/${id}/logo`
export const pictureUrlOf = (id: number) => `/image-host/schools/${id}/picture`

/** A round badge with the first character of the name. */
export const drawLogo = ({ name, colour }: School) =>
  svg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="192" height="192">
<path fill="#eaf4fd" d="M0 0h96v96H0z"/><circle cx="48" cy="48" r="34" fill="${colour}"/>
<circle cx="48" cy="48" r="29" fill="none" stroke="#fff" stroke-width="1.500" opacity=".6"/>
<text x="48" y="59" fill="#fff" font-family="-apple-system, PingFang SC, Noto Sans SC, Noto Sans CJK SC, sans-serif" font-size="30" font-weight="600" text-anchor="middle">${name[0]}</text></svg>`)

/** The school by the water, with a training ship at its quay. */
export const drawPicture = ({ colour }: School) =>
  svg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 358 180" width="716" height="360">
<path fill="#d8ebf9" d="M0 0h358v180H0z"/><circle cx="296" cy="38" r="16" fill="#fff"/>
<path fill="#fff" d="M34 62h118v72H34zM78 40h30v22H78z"/><path fill="${colour}" d="M30 56h126v7H30zM74 34h38v7H74z"/>
<g fill="#9fcdf0"><path d="M44 74h14v14H44zM66 74h14v14H66zM106 74h14v14h-14zM128 74h14v14h-14zM44 100h14v14H44zM66 100h14v14H66zM106 100h14v14h-14zM128 100h14v14h-14z"/></g>
<path fill="${colour}" d="M86 104h14v30H86z"/><path fill="#c3d3e0" d="M0 134h190v10H0z"/>
<path fill="#6fb3e6" d="M0 144h358v36H0z"/><path fill="#fff" d="M232 104h44v22h-44zM244 90h20v14h-20z"/>
<path fill="#0b5cad" d="M206 126h116l-14 26h-88z"/><path fill="none" stroke="#1f2d3d" stroke-width="2" d="M254 90V66M290 126V84"/>
<path fill="none" stroke="#fff" stroke-width="2" opacity=".7" d="M16 162q7-5 14 0t14 0 14 0 14 0M150 170q7-5 14 0t14 0 14 0 14 0M318 166q7-5 14 0t14 0"/></svg>`)
