/** The bookshop, and what users have bought there. */
import { type Account, crewMember } from './accounts.ts'
import { svg } from './media.ts'
import type { Routes } from './server.ts'
import { stored } from './stored.ts'

interface Good {
  name: string
  particulars: string
  /**
   * In yuan, as text with two decimals; it goes to the app just as it stands here.
   */
  price: string
  priceVip: string
  /** The shop's category: 2 textbooks, 3 question banks, 4 charts, 6 record books */
  imgType: number
  /** Its cover: two short lines and a colour */
  cover: [string, string, string]
}

const BLUE = '#0b5cad'
const SEA = '#1d7fc4'
const GREEN = '#0a7a4b'
const RED = '#b8352a'

/**
 * The order counts: a good's id is its place here plus one, and its cover is asked for by that id.
 * A good put in the middle would give every later one another id and another picture, so new ones
 * belong at the end.
 */
const goods: Good[] = [
  {
    name: '船舶操纵与避碰培训教材',
    particulars: '全2册',
    price: '128.00',
    priceVip: '98.00',
    imgType: 2,
    cover: ['操纵', '避碰', BLUE],
  },
  {
    name: '国际海上避碰规则（中英对照）',
    particulars: '口袋本',
    price: '36.00',
    priceVip: '28.00',
    imgType: 2,
    cover: ['避碰', '规则', RED],
  },
  {
    name: '船舶管理培训教材（驾驶专业）',
    particulars: '全1册',
    price: '78.00',
    priceVip: '62.00',
    imgType: 2,
    cover: ['船舶', '管理', SEA],
  },
  {
    name: '航海英语阅读与词汇',
    particulars: '附词汇表',
    price: '68.00',
    priceVip: '55.00',
    imgType: 2,
    cover: ['航海', '英语', GREEN],
  },
  {
    name: '主推进动力装置培训教材',
    particulars: '全1册',
    price: '88.00',
    priceVip: '72.00',
    imgType: 2,
    cover: ['主推进', '装置', BLUE],
  },
  {
    name: '船舶辅机培训教材',
    particulars: '全1册',
    price: '82.00',
    priceVip: '66.00',
    imgType: 2,
    cover: ['船舶', '辅机', SEA],
  },
  {
    name: '标准航海通信用语手册',
    particulars: '附音频',
    price: '45.00',
    priceVip: '36.00',
    imgType: 2,
    cover: ['通信', '用语', GREEN],
  },
  {
    name: '号灯号型速查卡',
    particulars: '防水，24张',
    price: '32.00',
    priceVip: '25.00',
    imgType: 3,
    cover: ['号灯', '号型', RED],
  },
  {
    name: '航海日志',
    particulars: '100页',
    price: '30.00',
    priceVip: '24.00',
    imgType: 6,
    cover: ['航海', '日志', BLUE],
  },
  {
    name: '油类记录簿（第一部分）',
    particulars: '机器处所作业',
    price: '26.00',
    priceVip: '20.00',
    imgType: 6,
    cover: ['油类', '记录簿', GREEN],
  },
]

const BOOKS = 5
/**
 * Has no entry in businessKinds, though the sample orders have one of this kind.
 */
const AI_QUESTIONS = 17

/** The kinds of products that orders are sorted by. */
export const businessKinds = [
  { id: BOOKS, name: '图书' },
  { id: 9, name: '冲刺题' },
]

/** A paid order, as the order list has it. */
export interface ShopOrder {
  kind: number
  name: string
  createTime: string
  /** 1 paid, 2 sent */
  orderStatus: number
  orderNum: string
  expressNo: string
  /** In fen */
  totalFee: number
}

const orders = stored('shop orders', () => new Map<number, ShopOrder[]>())
/**
 * Written with the latest first, because ordersOf doesn't sort.
 */
const sampleOrders: Record<number, ShopOrder[]> = {
  [crewMember.id]: [
    {
      kind: AI_QUESTIONS,
      name: 'AI问答 30次',
      createTime: '2026-12-20 21:04:11',
      orderStatus: 1,
      orderNum: '202612202104110007',
      expressNo: '',
      totalFee: 1990,
    },
    {
      kind: BOOKS,
      name: '国际海上避碰规则（中英对照）',
      createTime: '2026-11-05 08:30:00',
      orderStatus: 2,
      orderNum: '202611050830000003',
      expressNo: 'SF1099820034517',
      totalFee: 3800,
    },
  ],
}

/** The latest first. */
export function ordersOf({ id }: Account): ShopOrder[] {
  // An account without orders gets a new empty array, and the sample account gets the array above
  // itself, not a copy. It is stored before it is returned, so an order that a caller adds to the
  // result stays; it has to go to the front.
  const own = orders.get(id) ?? sampleOrders[id] ?? []
  orders.set(id, own)
  return own
}

/**
 * Later shapes cover earlier ones: paper, pages, the coloured cover with its lighter spine, then
 * the title. The title is centred at 48.5, the middle of what the spine leaves free, from 26 to
 * 71. The texts go into the markup as they are, so they can't hold an ampersand or an angle
 * bracket.
 */
const drawCover = ([
  first,
  second,
  colour,
]: Good['cover']) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="288" height="288">
<path fill="#eaf4fd" d="M0 0h96v96H0z"/>
<path fill="#fff" d="M25 14h50v70H25z"/><path fill="#c3d3e0" d="M25 81h50v3H25z"/>
<path fill="${colour}" d="M21 12h50v69H21z"/><path fill="#fff" opacity=".25" d="M21 12h5v69h-5z"/>
<g fill="#fff" font-family="-apple-system, PingFang SC, Noto Sans SC, Noto Sans CJK SC, sans-serif" font-size="12" font-weight="600" text-anchor="middle">
<text x="48.500" y="34">${first}</text><text x="48.500" y="50">${second}</text></g>
<path fill="none" stroke="#fff" stroke-width="2" opacity=".6" d="M34 67q4-3 7.500 0t7.500 0 7.500 0 7.500 0"/></svg>`

export const shop = (): Routes => ({
  'GET /revarad-api/shopping/goods/list': ({ query }) => {
    // A size that is missing, zero or no number means all goods on one page.
    const size = Number(query.pageSize) || goods.length
    // Pages count from 1: page 2 with 4 to a page starts at index 4 and so shows the ids 5 to 8.
    const start = ((Number(query.pageNum) || 1) - 1) * size
    // Ids are given before the page is cut out, so they don't depend on the page. The cover stays
    // behind; the app gets the path of the drawn picture in its place.
    const rows = goods.map(({ cover, ...good }, index) => ({
      id: index + 1,
      ...good,
      icon: `media/goods/${index + 1}.svg`,
    }))
    return { code: 200, total: rows.length, rows: rows.slice(start, start + size) }
  },
  'GET /image-host/media/goods/:name': ({ params }) => {
    // parseInt stops at the dot, so 3.svg gives 3 and the good at index 2. A name that doesn't
    // begin with a number gives NaN, which finds nothing, and the handler returns undefined.
    const good = goods[Number.parseInt(params.name ?? '', 10) - 1]
    return good && svg(drawCover(good.cover))
  },
})
