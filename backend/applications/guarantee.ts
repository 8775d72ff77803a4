/** The guarantee of agency fees: companies sign up for it, and crew members ask for their money back. */

import {
  type Company,
  companyOf,
  companyWith,
  type GuaranteeSignUp,
  isGuaranteed,
  market,
} from '../recruitment/jobMarket.ts'
import { timeText } from '../recruitment/jobShapes.ts'
import { type Account, accountWith, crewMember } from '../shared/accounts.ts'
import { pictureUrl } from '../shared/media.ts'
import { type Call, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

const HOUR = 3_600_000
/** A company that says nothing for so long agrees. */
const TIME_TO_ANSWER = 120 * HOUR

/**
 * signUp refuses the form if one of these is blank, and takes over only these and the optional
 * ones. A new field has to be named in one of the two lists to be kept.
 */
const required = ['business_license', 'name', 'bank', 'bank_no', 'linkman', 'call_no', 'legal_card_no'] as const
const optional = ['address', 'email'] as const

/**
 * The codes go to the app as they are. A request starts as ASKED; withdrawing makes it HELD, an
 * answer makes it REFUNDED or REFUSED, and no action here leads on from those three.
 */
const HELD = 1
const ASKED = 3
const REFUNDED = 4
const REFUSED = 31
/**
 * paid and asked are times in milliseconds. proof holds names that become addresses when a row is
 * made, while counterProof is kept as the company sent it.
 */
interface Guarantee {
  id: number
  userId: number
  companyId: number
  orderNo: string
  paid: number
  /**
   * Read it through statusOf: a request whose time has run out still says ASKED here.
   */
  status: typeof HELD | typeof ASKED | typeof REFUNDED | typeof REFUSED
  agencyFee: number
  serviceFee: number
  asked: number
  reason: string
  proof: string[]
  refusal: string | null
  counterProof: string
}

const asked: Pick<Guarantee, 'agencyFee' | 'serviceFee' | 'reason' | 'proof'>[] = [
  {
    agencyFee: 800,
    serviceFee: 100,
    reason: '原定12月25日上船，公司通知船期推迟两个月。我已经找到其他船，申请退回中介费。',
    proof: ['service-book-1', 'service-book-2'],
  },
  { agencyFee: 1500, serviceFee: 150, reason: '合同写的是二副，到公司后被告知只能做三副。', proof: [] },
  { agencyFee: 600, serviceFee: 60, reason: '家里有急事，这个航次去不了。', proof: [] },
]

function makeBooks() {
  const now = Date.now()
  // All the sample requests go to the first company of the market, or to id 0 if there is none.
  const companyId = market.companies[0]?.id ?? 0
  const guarantees = asked.map((request, at): Guarantee => {
    // Gives 20, 50 and 80 hours ago. All are under the 120 hours, so the three requests are open
    // at the start, and the oldest has 40 hours left.
    const time = now - (20 + at * 30) * HOUR
    const open = { status: ASKED, refusal: null, counterProof: '' } as const
    const orderNo = `DB2026122000${10 + at}`
    return {
      ...request,
      ...open,
      id: at + 1,
      userId: crewMember.id,
      companyId,
      orderNo,
      paid: time - 240 * HOUR,
      asked: time,
    }
  })
  // A fourth one, refused already. It takes user, company and times from the first and overrides
  // the rest, so the three must have been made before.
  guarantees.push({
    ...(guarantees[0] as Guarantee),
    id: 4,
    orderNo: 'DB202611180002',
    status: REFUSED,
    agencyFee: 1200,
    serviceFee: 120,
    reason: '体检未通过，无法上船。',
    proof: [],
    refusal: '船员在体检前已签收上船通知，公司已为其预订机票，费用不可退。',
  })
  return { guarantees }
}
/**
 * The handlers change the guarantees in here directly, so an answer is seen by the next request
 * for the list.
 */
const books = stored('guarantee', makeBooks)

const list = <Row>(results: Row[]) => ({ count: results.length, results })
/**
 * This and done are single objects given back by several handlers, so a handler must not change
 * them.
 */
const ended = refused('该退款申请已处理', 99999)
const done = { code: 0, msg: '操作成功' }
/** With its zone: crews read it all over the world. */
const chinaTime = (time: number) => `${new Date(time + 8 * HOUR).toISOString().slice(0, 19)}+08:00`

/**
 * The time limit is applied on reading, and nothing is written back. A request asked 121 hours ago
 * reads as REFUNDED, one at exactly 120 hours as ASKED. HELD and REFUSED don't run out.
 */
const statusOf = ({ status, asked }: Guarantee) =>
  status === ASKED && Date.now() - asked > TIME_TO_ANSWER ? REFUNDED : status

/**
 * Company accounts are matched by their company, others by their own id. A company account without
 * a company gives undefined, which matches no guarantee.
 */
const isParty = (account: Account, { userId, companyId }: Guarantee) =>
  account.company ? companyOf(account)?.id === companyId : account.id === userId

/**
 * The names are looked up anew for each row, with a substitute if the company or user is gone. An
 * empty user name gets the substitute too, because of the ||. Without proof the picture list is an
 * empty string.
 */
const guaranteeRow = (guarantee: Guarantee, origin: string) => ({
  id: guarantee.id,
  status: statusOf(guarantee),
  agency_fee: guarantee.agencyFee,
  service_fee: guarantee.serviceFee,
  refund_time: chinaTime(guarantee.asked),
  refund_str: guarantee.reason,
  refund_imgs: guarantee.proof.map((name) => origin + pictureUrl(name)).join(),
  refuse_refund_str: guarantee.refusal,
  refuse_refund_imgs: guarantee.counterProof,
  company_get: { id: guarantee.companyId, name: companyWith(guarantee.companyId)?.name ?? '已注销企业' },
  user_get: { name: accountWith(guarantee.userId)?.name || '已注销用户' },
})

/**
 * One row or none, so that callers can spread it into a list.
 */
function signUpRows(company: Company) {
  const { id, guarantee } = company
  if (!guarantee) return []
  // The contact person becomes the row's name and the company name goes into company_get, so both
  // are taken out before the rest is spread. time is left out of the reply.
  const { time, linkman, call_no, name, ...fields } = guarantee
  const status = isGuaranteed(company) ? 1 : 0
  return [{ ...fields, id, status, name: linkman, user_get: { tel: call_no }, company_get: { id, name } }]
}

/** Whom a crew member can pay through the guarantee. The identity number is for the contract, not for the list. */
const partners = (word: string) =>
  market.companies
    .filter((company) => isGuaranteed(company) && company.name.includes(word))
    .flatMap((company) =>
      signUpRows(company).map(({ id, name, user_get, legal_card_no }) => ({
        id,
        company_get: { id, name: company.name },
        name,
        user_get,
        legal_card_no: legal_card_no.replace(/(?<=.{4}).(?=.{4})/g, '*'),
      })),
    )

function signUp(account: Account, data: Record<string, unknown> = {}) {
  const company = companyOf(account)
  if (!company) return refused('该功能仅对企业账号开放', 99999)
  // A missing field and one of blanks both become an empty string, which the check for required
  // fields then catches.
  const textOf = (field: string) => String(data[field] ?? '').trim()
  if (required.some((field) => !textOf(field))) return refused('请将信息补充完整', 99999)
  // Once approved, the details can't be sent again. Before that a new form replaces the fields but
  // keeps the time of the first, so correcting it doesn't lengthen the wait.
  if (isGuaranteed(company)) return refused('企业已开通中介费担保服务', 99999)
  // Picks the known fields by name, so whatever else the request carries, such as a time, doesn't
  // get into the sign-up.
  const fields = Object.fromEntries([...required, ...optional].map((field) => [field, textOf(field)]))
  // sent again on a bad line, it is still the first one
  company.guarantee = { time: Date.now(), ...company.guarantee, ...fields } as GuaranteeSignUp
  return done
}

/** An answer that comes twice, because the first reply got lost, is the same answer. */
function answer(guarantee: Guarantee, { status, refuse_refund_str, refuse_refund_imgs }: Call['body']) {
  // 1 approves and 2 refuses, as number or as text. Anything else finds no entry and is turned
  // down before the guarantee is touched.
  const wanted = { 1: REFUNDED, 2: REFUSED }[Number(status)] as Guarantee['status'] | undefined
  if (!wanted) return refused('操作有误', 99999)
  const current = statusOf(guarantee)
  // Must come before the check for ASKED, or a repeated answer would be told that the request is
  // closed. If the time has run out, approving counts as a repeat and refusing comes too late.
  if (current === wanted) return done
  if (current !== ASKED) return ended
  guarantee.status = wanted
  // Reached only by the first refusal, since a repeat has returned above, so a second one can't
  // overwrite the reason or the pictures.
  if (wanted === REFUSED) {
    guarantee.refusal = String(refuse_refund_str ?? '')
    guarantee.counterProof = String(refuse_refund_imgs ?? '')
  }
  return done
}

function withdraw(guarantee: Guarantee) {
  const current = statusOf(guarantee)
  if (current === ASKED) guarantee.status = HELD
  // current still holds the status from before the change. A second withdrawal finds HELD and gets
  // the same reply; a request answered or run out is closed.
  return current === ASKED || current === HELD ? done : ended
}

/** Only the side that may. */
const forSide = (company: boolean, act: (guarantee: Guarantee, body: Call['body']) => unknown) =>
  signedIn(({ account, body }) => {
    const guarantee = books.guarantees.find(({ id }) => id === Number(body.id))
    // Someone who isn't a party gets the same reply as for an id that doesn't exist, and so
    // doesn't learn that there is such a request.
    if (!guarantee || !isParty(account, guarantee)) return refused('该退款申请不存在', 99999)
    // A party may still be on the wrong side: the company can't withdraw, the crew member can't
    // answer.
    return account.company === company ? act(guarantee, body) : refused('您无权进行该操作', 99999)
  })

/** Staff as the guarantee knows them: whom a crew member can pay, and who has signed up. Nothing for other lists. */
export function guaranteeStaff({ account, query }: Call) {
  // An empty search counts as a search and finds all guaranteed companies, since every name
  // includes the empty string. Someone signed out gets an empty list, which differs from
  // undefined: that means the query isn't one for the guarantee.
  if (query.search !== undefined && query.company_status__in) return list(account ? partners(query.search) : [])
  if (query.company__type !== '3') return undefined
  // Only the account's own id is accepted, so asking for another user's sign-up gives an empty
  // list.
  const company = account && query.user === String(account.id) ? companyOf(account) : undefined
  const own = company ? signUpRows(company) : []
  return list(own.filter(({ status }) => !query.status || query.status === String(status)))
}

/** The user's own payment under this order number, if it is one. */
export function guaranteeOrder({ account, query }: Call) {
  const paid = books.guarantees.find(({ orderNo }) => orderNo === query.cartorderNo)
  // Another user's order is treated like an unknown one, and so is any order when nobody is signed
  // in.
  if (!paid || paid.userId !== account?.id) return undefined
  const { orderNo: cartorderNo, agencyFee, serviceFee } = paid
  // In hundredths of the unit in which the fees are kept: 800 and 100 give 90000.
  const total_fee = (agencyFee + serviceFee) * 100
  return list([{ cartorderNo, pay_channel: 3, total_fee, create_time: timeText(paid.paid) }])
}

export const guarantee = (): Routes => ({
  'POST /services/api/submit_company/': signedIn(({ account, body }) => signUp(account, body.data)),

  'GET /services/api/intermediary_guarantee/': signedIn(({ account, query, origin }) => {
    // Compared with the status in the finished row and not the stored one, so a request that has
    // run out is found under 4 and no longer under 3.
    const wanted = query.status__in?.split(',')
    return list(
      books.guarantees
        .filter((row) => isParty(account, row) && (!query.id || query.id === String(row.id)))
        .map((row) => guaranteeRow(row, origin))
        .filter(({ status }) => !wanted || wanted.includes(String(status))),
    )
  }),
  'POST /services/api/confirm_refund_intermediary_guarantee/': forSide(true, answer),
  'POST /services/api/cancel_refund_intermediary_guarantee/': forSide(false, withdraw),
})
