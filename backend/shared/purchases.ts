/** What users have bought, whoever sold it: the list behind "我的订单". */
import { type Account, crewMember } from './accounts.ts'
import { stored } from './stored.ts'

/** The kinds of products. By them the app asks for what is on sale, so each has a number of its own. */
export const TRAINING = 2
export const BOOKS = 5
export const GUIDANCE = 13
export const RESUME_UPKEEP = 14
export const REEXAMINATION = 15
export const AI_QUESTIONS = 17

/** Those that orders are sorted by */
export const businessKinds = [
  { id: BOOKS, name: '图书' },
  { id: 9, name: '冲刺题' },
]

/** A paid order, as the order list has it. */
export interface Purchase {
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

const purchases = stored('shop orders', () => new Map<number, Purchase[]>())
const samples: Record<number, Purchase[]> = {
  [crewMember.id]: [
    {
      kind: AI_QUESTIONS,
      name: 'AI问答次数 30次',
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
export function ordersOf({ id }: Account): Purchase[] {
  const own = purchases.get(id) ?? samples[id] ?? []
  purchases.set(id, own)
  return own
}
