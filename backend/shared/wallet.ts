/** The coins that users hold: what came in, what was spent, what was paid out. Amounts are in fen. */
import { type Account, crewMember } from './accounts.ts'
import { type Routes, signedIn } from './server.ts'
import { stored } from './stored.ts'

type Kind = 'income' | 'spending' | 'withdrawal'
interface Entry {
  kind: Kind
  remark: string
  time: number
  /**
   * Carries no sign of its own: balanceOf adds it for income and subtracts it for the two other
   * kinds.
   */
  fen: number
}

const DAY = 86_400_000
const entries = stored('wallets', () => new Map<number, Entry[]>())

const ago = (days: number) => Date.now() - days * DAY
/**
 * Oldest first, like everything that is pushed later. With the gift in front, this account starts
 * at 30000 + 3000 - 2500 + 734 = 31234 fen.
 */
const samples: Record<number, Entry[]> = {
  [crewMember.id]: [
    { kind: 'income', remark: '推广返佣：好友报名培训', time: ago(9), fen: 3000 },
    { kind: 'spending', remark: '购买：号灯号型速查卡', time: ago(6), fen: 2500 },
    { kind: 'income', remark: '推广返佣：好友购买AI问答', time: ago(3), fen: 734 },
  ],
}

/** So that everybody can try what coins buy. */
const gift = (): Entry => ({ kind: 'income', remark: '新用户礼金', time: ago(10), fen: 30_000 })

/**
 * Gives the stored array itself, filled at the account's first use, so that what earn and spend
 * push onto it is kept.
 */
function entriesOf({ id }: Account): Entry[] {
  const own = entries.get(id) ?? [gift(), ...(samples[id] ?? [])]
  entries.set(id, own)
  return own
}

export const balanceOf = (account: Account): number =>
  entriesOf(account).reduce((sum, { kind, fen }) => sum + (kind === 'income' ? fen : -fen), 0)

export function earn(account: Account, remark: string, fen: number): void {
  entriesOf(account).push({ kind: 'income', remark, time: Date.now(), fen })
}

/** Takes coins for something bought. False, and nothing is taken, where there aren't enough. */
export function spend(account: Account, remark: string, fen: number): boolean {
  // Put as a negation so that NaN is refused along with zero and negative amounts; a negative one
  // would raise the balance. Spending exactly what is there is allowed.
  if (!(fen > 0) || balanceOf(account) < fen) return false
  entriesOf(account).push({ kind: 'spending', remark, time: Date.now(), fen })
  return true
}

const listOf = (wanted: Kind) =>
  signedIn(({ account }) => {
    const rows = entriesOf(account).filter(({ kind }) => kind === wanted)
    // Entries stand in order of time, so turning them round gives the latest first. The Swedish
    // locale writes dates as 2026-01-31 08:05:00, in the server's time zone, and 734 fen go out as
    // 7.34.
    const data = rows.toReversed().map(({ remark, time, fen }) => ({
      remark,
      creationTime: new Date(time).toLocaleString('sv-SE'),
      balance: fen / 100,
    }))
    return { code: 200, data }
  })

export const wallet = (): Routes => ({
  'GET /revarad-api/personal/getUserWalletBalance': signedIn(({ account }) => ({
    code: 200,
    data: { balance: balanceOf(account) },
  })),
  'GET /revarad-api/personal/getUserIncomeDetail': listOf('income'),
  'GET /revarad-api/personal/getUserConsumeDetail': listOf('spending'),
  'GET /revarad-api/personal/getUserWithdrawalDetail': listOf('withdrawal'),
})
