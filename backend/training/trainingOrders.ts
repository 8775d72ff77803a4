/** Who has signed up for which class, what they have paid, and the invoices and refunds they ask for. */
import { type Account, crewMember } from '../shared/accounts.ts'
import type { Seller } from '../shared/pay.ts'
import { REEXAMINATION, TRAINING } from '../shared/purchases.ts'
import { list, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { type ClassRecord, classRecords, reexaminations, takePlace } from './trainingClasses.ts'

const REFUSED = 99999
const PAID = 1
const REFUNDED = 3

interface Learner {
  name: string
  phone: string
  card_no: string
  /** The certificates bought one by one */
  zhengName?: string[]
}

/**
 * A payment, not a place: a place paid by deposit and balance has two of these.
 */
interface Order {
  id: number
  user: number
  cartorderNo: string
  create_time: string
  price: string
  /**
   * In fen, while price and left_pay_amount are yuan as text with two decimals.
   */
  total_fee: number
  order_status: number
  left_pay_amount: string
  pay_channel: number
  particulars: string
  /**
   * A copy from the time of payment, so later changes to the class do not reach past orders.
   */
  commodity_business_info: {
    id: number
    name: string
    price: string
    price_vip: string
    school_name: string
    end_time: string
  }
}

/**
 * Rounded because 19.9 * 100 comes out as 1989.9999999999998; whole fen can then be compared with
 * ===.
 */
const fen = (yuan: string | number) => Math.round(Number(yuan) * 100)
const yuan = (amount: number) => (amount / 100).toFixed(2)
/** An identity number is the same with a small x. */
const plainNumber = (card_no: unknown) => String(card_no ?? '').toUpperCase()

const readLearner = ({ particulars }: { particulars?: unknown }): Partial<Learner> => {
  // Serves request bodies and stored orders alike. A text that is no JSON, or JSON null, ends in a
  // learner without name or number, which isPerson turns down.
  try {
    const learner = JSON.parse(String(particulars)) ?? {}
    return { ...learner, card_no: plainNumber(learner.card_no) }
  } catch {
    return {}
  }
}
const isPerson = ({ name, phone, card_no }: Partial<Learner>) =>
  Boolean(name?.trim()) && /^1[3-9]\d{9}$/.test(phone ?? '') && /^\d{17}[\dXx]$/.test(card_no ?? '')

const infoOf = ({ id, name, price, price_vip, school, end_time }: ClassRecord) => ({
  id,
  name,
  price,
  price_vip,
  school_name: school.name,
  end_time,
})

/** A class without a full fee has it in the place of the deposit. */
function feesOf({ price, price_vip }: ClassRecord) {
  // Class 1 gives full 680000 and deposit 100000; class 7, with price '0' and price_vip '680.50',
  // gives full 68050 and deposit 0.
  const full = fen(price) || fen(price_vip)
  return { full, deposit: fen(price) ? fen(price_vip) : 0 }
}

const orders = stored('training orders', (): Order[] => [])
/**
 * Newest first. The id counts the orders so far, which stays unique as long as none is removed.
 */
const remember = (order: Omit<Order, 'id'>) => orders.unshift({ id: orders.length + 1, ...order })

// Only an empty list gets these examples; one that has orders already is left as it is.
if (!orders.length) {
  const learner = { name: '陈海波', phone: '13800000000', card_no: '370202199001011234', remark: '' }
  // paid and left are in fen. The order number is the digits of the time, filled up with zeros to
  // 17.
  const past = (id: number, paid: number, left: number, status: number, when: string) => {
    const value = classRecords().find((record) => record.id === id) as ClassRecord
    remember({
      user: crewMember.id,
      cartorderNo: when.replace(/\D/g, '').padEnd(17, '0'),
      create_time: when,
      price: yuan(paid),
      total_fee: paid,
      order_status: status,
      left_pay_amount: yuan(left),
      pay_channel: 3,
      particulars: JSON.stringify(learner),
      commodity_business_info: infoOf(value),
    })
  }
  past(14, 128000, 0, REFUNDED, '2026-11-18 10:22:41')
  // Class 3 with its deposit of 800 paid and 4800 of 5600 still due, so a balance can be paid on
  // it.
  past(3, 80000, 480000, PAID, '2026-12-21 19:05:08')
}

const ofUser = ({ id }: Account) => orders.filter(({ user }) => user === id)

/** What is still due on this learner's place. */
const unpaidOf = (account: Account, classId: number, learner: Partial<Learner>) =>
  ofUser(account).find(
    (order) =>
      order.commodity_business_info.id === classId &&
      order.order_status !== REFUNDED &&
      Number(order.left_pay_amount) > 0 &&
      readLearner(order).card_no === learner.card_no,
  )

/** Whether the learner has this place already, or one of these certificates. */
const hasBought = (account: Account, classId: number, { card_no, zhengName }: Partial<Learner>) =>
  ofUser(account).some((order) => {
    const earlier = readLearner(order)
    // A refunded order does not count, so the place can be bought again. With certificates only an
    // overlap counts: whoever has 高级消防 can still buy 基本安全.
    return (
      order.commodity_business_info.id === classId &&
      order.order_status !== REFUNDED &&
      earlier.card_no === card_no &&
      (!zhengName || zhengName.some((name) => earlier.zhengName?.includes(name)))
    )
  })

/** Why nobody can sign up for it any more, if so. */
function closed(value: ClassRecord): string | undefined {
  if (value.status !== 1) return '班次已下架'
  if (new Date(value.end_time) < new Date()) return '此班已开班，不能再报名'
  return value.left_quota ? undefined : '此班已报满，请查看其他学校班级。'
}

/** What this sign-up may cost, in fen: the certificates chosen, else the deposit or the whole fee. */
function pricesOf(value: ClassRecord, { zhengName }: Partial<Learner>): number[] {
  if (value.description) {
    const offered = JSON.parse(value.description) as { name: string; price: number }[]
    // Prices come from the class, not from the request, and a name not on offer adds nothing: 高级消防
    // and 精通急救 make 2990 + 3990 = 6980.
    const chosen = offered.filter(({ name }) => zhengName?.includes(name))
    return [chosen.reduce((sum, { price }) => sum + fen(price), 0)]
  }
  const { full, deposit } = feesOf(value)
  return deposit ? [full, deposit] : [full]
}

/**
 * Checks in turn the person, whether the class is open, an earlier purchase and the amount; the
 * first failure decides the message. Nothing is stored until onPaid runs.
 */
function sellPlace(account: Account, value: ClassRecord, body: Record<string, unknown>): ReturnType<Seller> {
  const learner = readLearner(body)
  if (!isPerson(learner)) return refused('报名信息有误，请核对后重试', REFUSED)
  // totalFee is in fen already, so multiplying and dividing by 100 leaves 100000 as 100000. A
  // missing or non-numeric one becomes NaN, which equals no price.
  const paying = fen(String(body.totalFee)) / 100
  const unpaid = unpaidOf(account, value.id, learner)
  // Only the exact rest makes a balance; any other amount is treated as a new sign-up.
  const isBalance = unpaid && fen(unpaid.left_pay_amount) === paying
  // Whoever has paid the deposit may settle the rest even when the class is full, begun or
  // withdrawn.
  const refusal = isBalance ? undefined : closed(value)
  if (refusal) return refused(refusal, REFUSED)
  if (!isBalance && hasBought(account, value.id, learner))
    return refused('该学员已报名此班次，请到“我的订单”查看', REFUSED)
  if (!isBalance && !pricesOf(value, learner).includes(paying)) return refused('班次价格有变动，请刷新后重试', REFUSED)

  const { full, deposit } = feesOf(value)
  // Something stays due only after a deposit: class 1 paid with 100000 leaves 580000. Certificates
  // and balances leave 0.
  const left = !isBalance && !value.description && paying === deposit ? full - deposit : 0
  return {
    kind: TRAINING,
    title: value.name,
    price: paying / 100,
    totalFee: body.totalFee,
    payChannel: body.payChannel,
    onPaid(cartorderNo) {
      // The first order stays in the list with nothing due, so unpaidOf no longer finds it and
      // hasBought refuses a further payment. Only a new sign-up uses up a place.
      if (isBalance) unpaid.left_pay_amount = yuan(0)
      else takePlace(value.id)
      // The learner is stored with the capital X and any zhengName, which later comparisons read.
      remember({
        user: account.id,
        cartorderNo,
        create_time: new Date().toLocaleString('sv-SE'),
        price: yuan(paying),
        total_fee: paying,
        order_status: PAID,
        left_pay_amount: yuan(left),
        pay_channel: Number(body.payChannel),
        particulars: JSON.stringify(learner),
        commodity_business_info: infoOf(value),
      })
    },
  }
}

/**
 * Looks among the classes first, then the re-examinations. An id found in neither gives undefined
 * rather than a refusal.
 */
export const sellTraining: Seller = (account, body) => {
  const id = Number(body.commodityBusinessId)
  const value = classRecords().find((record) => record.id === id)
  if (value) return sellPlace(account, value, body)
  const product = reexaminations.find((offer) => offer.id === id)
  if (!product) return undefined
  const applicant = readLearner(body)
  // The form for a re-examination needs a password entry besides the person.
  if (!isPerson(applicant) || !('password' in applicant)) return refused('报名信息有误，请核对后重试', REFUSED)
  // There is no onPaid here, so such a sale adds nothing to orders.
  return {
    kind: REEXAMINATION,
    title: `补考代报名 ${product.name}`,
    price: Number(product.price),
    totalFee: body.totalFee,
    payChannel: body.payChannel,
  }
}

interface Invoice {
  user: number
  /** None: for everything the user has paid */
  order?: number
  title: string
  tax_no: string
}
const invoices = stored('invoice applications', (): Invoice[] => [])
const refunds = stored('refund requests', (): (Learner & { user: number })[] => [])

/** An empty filter is none; somebody else's records are nobody's business. */
const isOwn = (account: Account, user = '') => !user || user === String(account.id)

/** The user's places in training classes, as orders. */
export const listTrainingOrders = signedIn(({ account, query }) => {
  // 1,3 asks for paid and refunded ones; order_status__in goes before order_status, and no status
  // means all.
  const statuses = (query.order_status__in || query.order_status || '').split(',').filter(Boolean)
  // This list holds classes only, so another type finds nothing.
  const kind = query.commodity_business__type_commodity_business
  const found = ofUser(account).filter(
    ({ order_status, cartorderNo }) =>
      isOwn(account, query.user) &&
      (!kind || kind === String(TRAINING)) &&
      (!statuses.length || statuses.includes(String(order_status))) &&
      (!query.cartorderNo || query.cartorderNo === cartorderNo),
  )
  return list(found, query)
})

export const trainingOrders = (): Routes => ({
  'GET /services/api/invoice_application/': signedIn(({ account, query }) =>
    list(
      invoices.filter(
        ({ user, order }) =>
          user === account.id && isOwn(account, query.user) && (!query.order || query.order === String(order)),
      ),
    ),
  ),
  'POST /services/api/create_invoice_application/': signedIn(({ account, body }) => {
    const { order_id, title, tax_no, ...rest } = body.data ?? {}
    // Kept undefined when missing: Number would make it NaN, which does not equal itself, and the
    // search for a duplicate would miss it.
    const order = order_id === undefined ? undefined : Number(order_id)
    const paid = ofUser(account).filter(({ order_status }) => order_status !== REFUNDED)
    if (!title?.trim() || !tax_no?.trim()) return refused('请填写发票抬头和税号', REFUSED)
    if (!paid.some(({ id }) => order === undefined || id === order)) return refused('没有可开票的订单', REFUSED)
    // A second application for everything is caught too, because undefined === undefined; it does
    // not block one for a single order.
    if (invoices.some((other) => other.user === account.id && other.order === order))
      return refused('已申请开票，请勿重复提交', REFUSED)
    // rest goes first so that nothing in the form can replace the user or order set here.
    invoices.push({ ...rest, title, tax_no, user: account.id, order })
    return { code: 0, msg: '提交成功' }
  }),

  'GET /services/api/request_refund_model/': signedIn(({ account, query }) =>
    list(refunds.filter(({ user }) => user === account.id && isOwn(account, query.user))),
  ),
  'POST /services/api/request_refund/': signedIn(({ account, body: { name, phone, card_no } }) => {
    if (refunds.some(({ user }) => user === account.id)) return refused('已申请退款，请勿重复提交', REFUSED)
    // Name and phone must match the order to the letter, the card number apart from a small or
    // capital x.
    const matches = ofUser(account).some((order) => {
      const learner = readLearner(order)
      return (
        order.order_status !== REFUNDED &&
        learner.name === name &&
        learner.phone === phone &&
        learner.card_no === plainNumber(card_no)
      )
    })
    if (!matches) return refused('没有找到与所填信息一致的已付款报名', REFUSED)
    refunds.push({ user: account.id, name, phone, card_no })
    return { code: 0, msg: '提交成功' }
  }),
})
