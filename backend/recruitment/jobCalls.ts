/** What the calls on the job market have in common: who may make them, and how they are answered. */
import type { Account } from '../shared/accounts.ts'
import { type Call, type Handler, refused, signedIn } from '../shared/server.ts'
import { type Company, companyOf } from './jobMarket.ts'

export const done = (msg = '操作成功') => ({ code: 200, msg })
export const textOf = (value: unknown) => String(value ?? '').trim()

/** A handler for a company's account. */
export const forCompany = (work: (company: Company, call: Call & { account: Account }) => unknown): Handler =>
  signedIn((call) => {
    const company = companyOf(call.account)
    return company ? work(company, call) : refused('该功能仅对企业账号开放')
  })

/** A handler for a crew member: companies neither apply nor follow. */
export const forCrew = (work: (call: Call & { account: Account }) => unknown): Handler =>
  signedIn((call) => (call.account.company ? refused('企业用户暂不支持该功能') : work(call)))

export const noPost = refused('该职位不存在或已删除')
