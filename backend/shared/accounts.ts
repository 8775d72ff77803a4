/** Who can sign in, and who is. */
import { randomUUID } from 'node:crypto'
import { stored } from './stored.ts'

/** Features add what they keep of a user; it is deleted with the account. */
export interface Account {
  id: number
  phone: string
  /** Empty until the user has set one */
  password: string
  name: string
  company: boolean
  teacher: boolean
  /** At school; without it no class can be joined */
  studentNo?: string
  /** May read comments, but write none */
  muted?: boolean
  /** The picture and the introduction that the community sees */
  headUrl?: string
  brief?: string
  /** By whom WeChat knows the user, once the account is bound to it */
  openId?: string
  /** The user whose invitation code this one has redeemed */
  invitedBy?: number
  invitedAt?: number
}

const accounts = stored('accounts', (): Account[] => [])
const tokens = stored('tokens', () => new Map<string, Account>())

export const findAccount = (phone: string) => accounts.find((account) => account.phone === phone)

/** All but the deleted ones. */
export const accountsInUse = () => accounts.filter(({ phone }) => phone !== '')

/** Nobody where the account has been deleted. */
export const accountWith = (id: unknown) => accountsInUse().find((account) => account.id === Number(id))

export function addAccount(phone: string, known: Partial<Account> = {}): Account {
  const name = `海员${phone.slice(-4)}`
  const account = { id: accounts.length + 7, phone, password: '', name, company: false, teacher: false, ...known }
  accounts.push(account)
  return account
}

if (!accounts.length) {
  addAccount('13800000000', { password: 'sailor123', name: '陈海波' })
  addAccount('13900000000', { password: 'company123', name: '远洋船舶管理有限公司', company: true })
  addAccount('13700000000', { password: 'teacher123', name: '林志远', teacher: true })
}

/** Comes with a past: money, orders, coupons. Whoever registers the number again begins without one. */
export const crewMember = accounts[0] as Account

/** Signs an account in; its earlier session is over. */
export function signIn(account: Account): string {
  signOut(account)
  const token = randomUUID()
  tokens.set(token, account)
  return token
}

export function signOut(account: Account): void {
  for (const [token, owner] of tokens) if (owner === account) tokens.delete(token)
}

export const accountOf = (token = '') => tokens.get(token)

const farewells: ((account: Account) => void)[] = []
/** For lists of a feature's own in which others meet the user: whoever deletes the account leaves them. */
export const whenDeleted = (leave: (account: Account) => void) => farewells.push(leave)

/** Nothing of the user is left; the place stays taken, so that no later account gets this one's id. */
export function deleteAccount(account: Account): void {
  signOut(account)
  for (const leave of farewells) leave(account)
  const { id } = account
  for (const field of Object.keys(account)) delete (account as Partial<Account>)[field as keyof Account]
  Object.assign(account, { id, phone: '', password: '', name: '', company: false, teacher: false })
}
