/** What helps a crew member to a job: booked and paid services, and the free request for a ship. */
import type { Account } from '../shared/accounts.ts'
import type { Seller } from '../shared/pay.ts'
import { GUIDANCE, RESUME_UPKEEP } from '../shared/purchases.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/**
 * Lets a crew member book guidance, resume upkeep or an English interview, and file a request for
 * a ship. The table of services steers the booking: its needs say which fields must be filled, and
 * a product makes the booking start as unpaid instead of pending. A paid booking is found again by
 * the seller function, whose onPaid callback then moves it to pending. Bookings and requests each
 * live in one shared list, filtered by the account's id whenever they are read.
 */
const REFUSED = 99999
const UNPAID = 0
const PENDING = 1

/**
 * The three optional fields are set together, and only for a service that needs a name.
 */
interface Appointment {
  id: number
  user: number
  interview_type: string
  title: string
  status: number
  creation_time: string
  name?: string
  position?: string
  phone?: string
}
interface ShipRequest {
  user: number
  time: number
  [field: string]: unknown
}
const appointments = stored('appointments', (): Appointment[] => [])
const shipRequests = stored('ship requests', (): ShipRequest[] => [])

/**
 * The needs are names of fields in the request body, each of which must hold more than blanks.
 */
interface Service {
  title: string
  needs: string[]
  /** Where it costs something */
  product?: { id: number; type_commodity_business: number; name: string; price: string }
}

/** By the kind of appointment */
const services: Record<string, Service> = {
  guidance: {
    title: '就业指导',
    needs: ['position', 'name', 'phone'],
    product: { id: 130, type_commodity_business: GUIDANCE, name: '船员就业指导', price: '199.00' },
  },
  train: {
    title: '简历维护',
    needs: ['accountnumber', 'password'],
    product: { id: 140, type_commodity_business: RESUME_UPKEEP, name: '海事局系统简历维护', price: '99.00' },
  },
  english: { title: '英文面试', needs: ['position', 'name', 'phone'] },
}

/**
 * A service without a product yields an empty array, which flatMap dissolves, so the free English
 * interview is not offered for sale.
 */
export const serviceProducts = Object.values(services)
  .flatMap(({ product }) => product ?? [])
  .map((product) => ({
    ...product,
    status: 1,
    is_deleted: false,
    tags: '[]',
    school: { name: '' },
    left_quota: 0,
    end_time: '9999-12-31 23:59:59',
  }))

/** An appointment counts from its payment on. */
export const sellServices: Seller = (account, { commodityBusinessId, other_id, totalFee, payChannel }) => {
  const product = serviceProducts.find(({ id }) => id === Number(commodityBusinessId))
  // Undefined says that the product is not one of these, while a refusal below concerns a product
  // that is.
  if (!product) return undefined
  // The booking must be the caller's own and of the kind that this product pays for, so a guidance
  // booking at 199.00 can't be settled with the upkeep product at 99.00.
  const isBooked = ({ id, user, interview_type }: Appointment) =>
    id === Number(other_id) && user === account.id && services[interview_type]?.product?.id === product.id
  const booked = appointments.find(isBooked)
  if (!booked) return refused('预约不存在，请重新提交')
  if (booked.status !== UNPAID) return refused('该预约已支付')
  return {
    kind: product.type_commodity_business,
    title: product.name,
    price: Number(product.price),
    totalFee,
    payChannel,
    // The status changes only when this callback runs. Until then the booking stays unpaid, and
    // payment can be started again.
    onPaid: () => {
      booked.status = PENDING
    },
  }
}

function book(account: Account, body: Record<string, unknown>) {
  const type = String(body.interview_type)
  // A missing type becomes the text 'undefined', finds no service and is refused as incomplete.
  const service = services[type]
  const textOf = (field: string) => String(body[field] ?? '').trim()
  if (!service || service.needs.some((field) => !textOf(field))) return refused('预约信息不完整', REFUSED)
  // Eleven digits are wanted: a 1, one from 3 to 9, and nine more. The trimmed text is tested, and
  // the same trimmed text is stored.
  if (service.needs.includes('phone') && !/^1[3-9]\d{9}$/.test(textOf('phone')))
    return refused('手机号格式不正确', REFUSED)
  // Ids count up from the length of the list, which keeps them unique only as long as no
  // appointment is ever taken out.
  const appointment: Appointment = {
    id: appointments.length + 1,
    user: account.id,
    interview_type: type,
    title: service.title,
    status: service.product ? UNPAID : PENDING,
    creation_time: new Date().toISOString(),
    // the login of the bureau's portal is for those who do the work, and in no list
    ...(service.needs.includes('name') && {
      name: textOf('name'),
      position: textOf('position'),
      phone: textOf('phone'),
    }),
  }
  appointments.push(appointment)
  return appointment
}

const MONTH = 30 * 86_400_000
const requestsSince = ({ id }: Account, time: number) =>
  shipRequests.filter((request) => request.user === id && request.time >= time)

export const creditServices = (): Routes => ({
  'GET /services/api/revarad_interview_appointment/': signedIn(({ account, query }) => {
    if (query.user !== String(account.id)) return refused('只能查看自己的预约')
    // The wanted statuses arrive as text such as '0,1', hence the comparison as text. Without the
    // parameter the list holds one empty string, which matches no status, so nothing is returned.
    const wanted = (query.status__in ?? '').split(',')
    const results = appointments
      .filter(({ user, status }) => user === account.id && wanted.includes(String(status)))
      .reverse()
    // The count is taken before the limit cuts the rows, which is 10 unless the query gives
    // another.
    return { count: results.length, results: results.slice(0, Number(query.limit) || 10) }
  }),
  'POST /services/api/revarad_interview_appointment/': signedIn(({ account, body }) => book(account, body)),

  'GET /services/api/recommended_employment/': signedIn(({ account, query }) => {
    if (query.user !== String(account.id)) return refused('只能查看自己的申请')
    // With slashes a plain date is read as local midnight, whereas the form with dashes would mean
    // midnight in UTC. A missing or unreadable date falls back to 0, so all of the caller's
    // requests are counted.
    const since = new Date((query.creation__gte ?? '').replaceAll('-', '/')).getTime() || 0
    return { count: requestsSince(account, since).length, results: [] }
  }),
  'POST /services/api/recommended_employment/': signedIn(({ account, body }) => {
    // The window slides: a new request is accepted once the last one is more than 30 times 24
    // hours old.
    if (requestsSince(account, Date.now() - MONTH).length) return refused('近30天已提交信息', REFUSED)
    const needs = ['job', 'ship_type', 'ship_route', 'ton', 'aboard_info', 'name', 'phone']
    if (needs.some((field) => !body[field])) return refused('申请信息不完整', REFUSED)
    // Picking the fields by name keeps anything else in the body out of the stored request,
    // including a user or time that would overwrite the two set below.
    const { job, ship_type, ship_route, ton, aboard_info, remark = '', name, phone } = body
    const fields = { job, ship_type, ship_route, ton, aboard_info, remark, name, phone }
    shipRequests.push({ user: account.id, time: Date.now(), ...fields })
    return { id: shipRequests.length, ...fields }
  }),
})
