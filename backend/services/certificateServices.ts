/** Certificates that are applied for on a seafarer's behalf: what is offered, and who has ordered it. */
import { page } from '../shared/legal.ts'
import { newOrder } from '../shared/pay.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/**
 * Lists the certificate offers, describes one of them and takes orders for it. The price is worked
 * out at each request, since it drops on the first of a month until enough cheap orders are paid.
 * An order fixes its price when placed, and the payment module calls back into countSale once it
 * is paid. The sales per offer and the cheap count are shared by all users.
 */
const CERTIFICATES = 21

interface Offer {
  id: number
  name: string
  description: string
  /** Yuan */
  price: string
  /** Served before the back end was started */
  served: number
  scope: string
  demands: string
  papers: string
  days: number
}

const offers: Offer[] = [
  {
    id: 1,
    name: '海员证 申请/换发',
    description: '首次申请、到期换发、遗失补发',
    price: '98',
    served: 2316,
    scope: '持有有效船员服务簿或适任证书的海员',
    demands: '年满18周岁，无法律法规禁止出境的情形',
    papers: '身份证正反面、白底证件照、原海员证（换发时）',
    days: 10,
  },
  {
    id: 2,
    name: '海船船员适任证书 换发',
    description: '到期前12个月内可办，职务和航区不变',
    price: '168',
    served: 1742,
    scope: '适任证书12个月内到期的海船船员',
    demands: '近5年内海上资历累计不少于12个月，或近6个月内不少于3个月',
    papers: '身份证正反面、白底证件照、有效健康证明、船员服务簿资历页',
    days: 15,
  },
  {
    id: 3,
    name: '海船船员培训合格证 换发',
    description: '基本安全、精通艇筏、高级消防、精通急救等',
    price: '19.9',
    served: 3058,
    scope: '培训合格证即将到期的海船船员',
    demands: '近5年内海上资历累计不少于12个月；不足的须先参加知识更新',
    papers: '身份证正反面、白底证件照、有效健康证明',
    days: 10,
  },
  {
    id: 4,
    name: '船员服务簿 申请/补发',
    description: '首次上船前办理，或写满、遗失后补办',
    price: '58',
    served: 967,
    scope: '已完成基本安全培训的船员',
    demands: '年满18周岁（实习、见习人员满16周岁）',
    papers: '身份证正反面、白底证件照、健康证明、基本安全培训合格证',
    days: 7,
  },
]

/** How many have ordered each offer since */
const ordered = stored('certificate orders', () => new Map<number, number>())

const FIRST_BUYERS = 100
/**
 * Also the mark by which countSale knows a cheap sale, so no offer may have this as its regular
 * price.
 */
const CHEAP = '1'
/** On the first of a month, from nine o'clock in China, the first buyers pay one yuan. */
const cheap = stored('cheap certificates', () => ({ day: '', sold: 0 }))
/**
 * Gives the date and the time as two texts, whatever time zone the server runs in.
 */
const inChina = () => new Date().toLocaleString('sv-SE', { timeZone: 'Asia/Shanghai' }).split(' ')
function priceOf({ price }: Offer): string {
  const [day = '', time = ''] = inChina()
  // A count from another day is worth nothing, so no job has to reset it.
  const sold = cheap.day === day ? cheap.sold : 0
  // Texts are compared: "08:59:59" comes before "09", "09:00:00" after it. The low price lasts
  // until midnight or until 100 are sold, over all offers together.
  return day.endsWith('-01') && time >= '09' && sold < FIRST_BUYERS ? CHEAP : price
}
/**
 * Takes the price of the order instead of asking priceOf again, which may answer differently by
 * the time of payment.
 */
function countSale({ id }: Offer, price: string): void {
  ordered.set(id, (ordered.get(id) ?? 0) + 1)
  if (price !== CHEAP) return
  const [day = ''] = inChina()
  // The first cheap sale of a day starts again at 1.
  Object.assign(cheap, { day, sold: cheap.day === day ? cheap.sold + 1 : 1 })
}

/**
 * An offer that began with 2316 and has been paid for three times since shows 2319.
 */
const countOf = ({ id, served }: Offer) => served + (ordered.get(id) ?? 0)

/**
 * The entries of range carry no labels, so their order is what tells them apart.
 */
const notesOf = ({ scope, demands, papers, days }: Offer) => ({
  activity: ['每月1号前100名，1元办理一本证书', `超过${days}个工作日未出证，退还全部服务费`],
  range: [
    scope,
    demands,
    papers,
    `材料齐全后${days}个工作日内`,
    '快递到付，寄到您填写的地址',
    '工作日8:30—17:30，在“办证书”页点客服图标',
  ],
})

/** What the service can't do without. Nothing of it is kept here longer than the order takes. */
function isComplete(particulars: unknown): boolean {
  // The particulars come as JSON text. Text that can't be parsed, or that is just null, throws
  // here and counts as incomplete.
  try {
    const { name, phone, card_no, sailPassword, address, addressDetail } = JSON.parse(String(particulars))
    // These need only be non-blank; telephone and identity number are checked for their form, the
    // latter without its check digit.
    const texts = [name, sailPassword, address, addressDetail]
    return (
      texts.every((text) => String(text ?? '').trim()) && /^1[3-9]\d{9}$/.test(phone) && /^\d{17}[\dXx]$/.test(card_no)
    )
  } catch {
    return false
  }
}

/** What friends see to whom the offer was sent. */
const offerPage = page('船员证书，1元办理', [
  '每月1号9:00起，前100名在Kelvaro办理船员证书的用户，服务费只收1元。',
  '海员证、适任证书、培训合格证、船员服务簿，任选一本。打开Kelvaro，在首页点“证书代办”。',
])

export const certificateServices = (): Routes => ({
  'GET /image-host/static/download/cert-activity.html': () => offerPage,
  'GET /revarad-api/accreditation/getAccreditationList': () => {
    const rows = offers.map((offer) => {
      const { id, name, description } = offer
      // The price goes out as text here, but as a number in the single offer.
      return { id, name, description, price: priceOf(offer), saleCount: countOf(offer) }
    })
    return { code: 200, total: rows.length, rows }
  },
  'GET /revarad-api/accreditation/getAccreditationInfo/:id': ({ params }) => {
    const offer = offers.find(({ id }) => id === Number(params.id))
    if (!offer) return refused('该服务已下架')
    const { id, name } = offer
    // The notes travel as a JSON string inside the answer, so the receiver has to parse them once
    // more.
    const data = JSON.stringify(notesOf(offer))
    return { code: 200, data: { id, name, price: Number(priceOf(offer)), saleCount: countOf(offer), data } }
  },

  'POST /revarad-api/accreditation/addAccreditationOrder': signedIn(({ account, body }) => {
    const offer = offers.find(({ id }) => id === Number(body.commodityBusinessId))
    if (!offer) return refused('该服务已下架')
    if (!isComplete(body.particulars)) return refused('办证信息不完整，请核对后重试')
    // Read once, so that the amount charged and the sale counted later agree even if the cheap
    // hours end in between.
    const price = priceOf(offer)
    return newOrder(account, {
      kind: CERTIFICATES,
      title: offer.name,
      price: Number(price),
      totalFee: body.totalFee,
      payChannel: body.payChannel,
      onPaid: () => countSale(offer, price),
    })
  }),
})
