/** What makes a crew member's resume one to trust: the proven identity, the signed letter, the checked sea service. */

import { crewRecordOf } from '../resume/crewRecords.ts'
import type { Account } from '../shared/accounts.ts'
import { refused } from '../shared/server.ts'

export interface CreditRecord {
  /** The pictures of the identity card */
  card?: { front: string; back: string }
  /** The account at the maritime bureau's portal, where sea service can be looked up */
  portalAccount?: string
  letter?: { signature: string; date: string }
}

declare module '../shared/accounts.ts' {
  interface Account {
    credit?: CreditRecord
  }
}
/** Kept with the account, and deleted with it. */
export function creditOf(account: Account): CreditRecord {
  account.credit ??= {}
  return account.credit
}

export const isUploaded = (address: unknown) => /\/media\/uploads\/[\w-]+\.\w+$/.test(String(address))

export function proveIdentity(account: Account, front: unknown, back: unknown) {
  if (!isUploaded(front) || !isUploaded(back)) return refused('请上传身份证正反面')
  creditOf(account).card = { front: String(front), back: String(back) }
  return { code: 0, msg: '提交成功' }
}

/** Null until the identity is proven, 1 once everything is there to be verified. */
export function creditStatus(account: Account): null | 0 | 1 {
  const { card, portalAccount, letter } = creditOf(account)
  if (!card) return null
  const { resume, service } = crewRecordOf(account)
  return resume && letter && (portalAccount || service.length) ? 1 : 0
}

export const isVerified = (account: Account) => creditStatus(account) === 1

/** What was checked, as the resume's tags. */
export function creditTags(account: Account): string {
  if (!isVerified(account)) return ''
  const { certificates, service } = crewRecordOf(account)
  return [certificates.length && '证书核对', service.length && '资历真实'].filter(Boolean).join('|')
}

/** Those who may read a crew member's records: the owner, and companies once the resume is published. */
export const mayRead = (reader: Account, owner: Account) =>
  reader === owner || (reader.company && crewRecordOf(owner).resume?.open === 1)
