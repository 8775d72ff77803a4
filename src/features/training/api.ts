/*
 * Asks the back end for training classes, schools and the user's own orders, applications and
 * refund requests, and sends what the user submits. Most list replies pass through `readList`, so
 * callers get plain rows; `getReexaminations` and `getSchools` hand back the reply unread. The
 * user's records go through `ownRecords`, which rejects before any request when nobody is signed
 * in. What the user submits goes out through `$once.post`, and for invoices and refunds `isDone`
 * reads the matching record back.
 */
import { $http, Refusal } from '@/common/ajax'
import { type ListReply, readList } from '@/common/listReply'
import { toFen } from '@/common/money'
import { withNumbers } from '@/common/numbers'
import { $once } from '@/common/once'
import { getProducts, onSale } from '@/common/publicApi'
import { userId } from '@/common/session'
import type { Wanted } from '@/components/paged-list/usePaged'
import { trainingClassOf } from '@/components/training-class/trainingClass'
import { settings } from '@/settings'
import { momentText } from './classQuery'
import type { ClassRecord, InvoiceApplication, Product, RefundRequest, School, TrainingOrder } from './types'

export async function getClasses(filters: object, { size, offset }: Wanted) {
  // `filters` is spread last, so a key in it replaces the paging or the sale condition of the same
  // name.
  const query = { limit: size, offset, ...onSale('2'), ...filters }
  const { rows, total } = readList(await getProducts<ClassRecord>(query))
  // `fee` keeps the raw `price` of the record beside whatever `trainingClassOf` makes of the row.
  return { rows: rows.map((row) => ({ ...trainingClassOf(row), fee: row.price })), total }
}
export type ListedClass = Awaited<ReturnType<typeof getClasses>>['rows'][number]

/** Also one that has begun; without `data` where it was withdrawn. */
export async function getClass(id: number | string): Promise<{ data?: ClassRecord }> {
  // The bound is a fixed day, not the current moment as in `classQuery`; that is why a class that
  // has begun is still found.
  const query = { id, ...onSale('2'), end_time__gte: '2023-11-10 00:00:00' }
  return { data: readList(await getProducts<ClassRecord>(query)).rows[0] }
}

/** "2027-3-5 9:7:9", as the schools' own lists are asked. */
const shortMoment = (now: Date) => momentText(now).replaceAll('-0', '-')

/** The list holds whatever the school sells; the classes are of kind 2. */
export async function getSchoolClasses(school: string) {
  const query = { school, status: 1, limit: 999, end_time__gte: shortMoment(new Date()) }
  const reply = await getProducts<ClassRecord & { type_commodity_business: number }>(query)
  // Comparing as text accepts the kind as 2 and as "2".
  return readList(reply).rows.filter(({ type_commodity_business: kind }) => String(kind) === '2')
}

export const getReexaminations = () => getProducts<Product>({ ...onSale('15'), ordering: '-weight,-id' })

const SCHOOLS = '/services/api/school/'
const names = (reply: ListReply<{ name: string }>) => readList(reply).rows.map(({ name }) => name)
export const getSchoolNames = async (province: string) => names(await $http.get(SCHOOLS, { limit: 999, province }))
export const getHotSchools = async () => names(await $http.get(`${SCHOOLS}?is_hot=1`))

/** How many classes that match the word begin in each month. */
export const getMonths = async (search: string) =>
  readList<{ date: string; count: number }>(await $http.post('/services/api/get_train_statistics/', { search })).rows

export const getProvinces = async () => {
  const reply = await $http.get<ListReply<{ province: string }>>('/sign/getProvinceList', undefined, { noAuth: true })
  return readList(reply).rows.map(({ province }) => province)
}
export const getSchools = (province: string) =>
  $http.post<ListReply<School>>('/sign/getSchoolByProvinceList?pageNam=1&pageSize=100', { province }, { noAuth: true })
/**
 * Encoding keeps an id with a slash or a question mark within one segment of the path.
 */
export const getSchool = (id: string) => $http.get<{ data?: School }>(`/sign/getSchoolInfo/${encodeURIComponent(id)}`)

export const getDisplayedSchools = () =>
  $http.post<ListReply<{ name: string; logo: string; cb_school: { name: string }[] }>>(
    `${settings.legacyHost}zeblun/get_display_school/`,
    undefined,
    { noAuth: true, quiet: true },
  )

/** The user's own. Without a user the filter would be empty, and everybody's orders would match. */
function ownRecords<Row>(path: string, query: object): Promise<ListReply<Row>> {
  const user = userId()
  // A rejected promise, not a throw: `getOrders` hands the result to `withNumbers` before it
  // awaits anything.
  if (!user) return Promise.reject(new Refusal('请先登录', { told: true }))
  return $http.get(path, { user, ...query })
}

/** A class that is no more comes as null. What was paid for it still counts, and the order tells what it cost. */
function withClass(order: TrainingOrder): TrainingOrder {
  const { price: price_vip, left_pay_amount, commodity_business_info: sold } = order
  // Paid plus still due gives the full fee, added in fen to avoid fractions of a float. With 1000
  // paid and 8000 due, `price` is 9000 and `price_vip` 1000, so `fees` sees a deposit and
  // `paidLabel` tells of one. With nothing due both are 1000, which reads as paid in full.
  const price = (toFen(price_vip) + toFen(left_pay_amount)) / 100
  return {
    ...order,
    commodity_business_info: sold ?? { id: 0, name: '', school_name: '', end_time: '', price, price_vip },
  }
}
export async function getOrders(statuses: object, { size, offset }: Pick<Wanted, 'size' | 'offset'>) {
  const query = { commodity_business__type_commodity_business: 2, limit: size, offset, ordering: '-id', ...statuses }
  const orders = ownRecords<TrainingOrder>('/services/api/orderformmodel/', query)
  // `dueOf` compares `order_status` with `=== 3`, so a status left as text would never count as
  // refunded.
  const { rows, total } = readList(await withNumbers(orders, 'order_status', 'total_fee'))
  return { rows: rows.map(withClass), total }
}

/** Everything that counts as paid. */
export const getPaidOrders = async () => (await getOrders({ order_status__in: '-1,1' }, { size: 999, offset: 0 })).rows

/** An application names its order, or none when it is for all of them. An empty filter finds both. */
export async function getInvoiceApplication(order = ''): Promise<InvoiceApplication | undefined> {
  type Found = InvoiceApplication & { order?: unknown }
  const { rows } = readList(await ownRecords<Found>('/services/api/invoice_application/', { order }))
  // With an order the first row found is taken. Without one, rows that name an order are passed
  // over, so an application for a single order isn't mistaken for the one that covers all.
  return rows.find((row) => order || !row.order)
}
/**
 * Without `order_id` the check falls back to the empty default and looks for the application that
 * covers all orders.
 */
export const applyForInvoice = (application: InvoiceApplication, order_id?: string) =>
  $once.post(
    '/services/api/create_invoice_application/',
    { data: { order_id, ...application } },
    { isDone: () => getInvoiceApplication(order_id) },
  )

export const getRefundRequest = async () =>
  readList(await ownRecords<RefundRequest>('/services/api/request_refund_model/', {})).rows[0]
export const requestRefund = (request: RefundRequest) =>
  $once.post('/services/api/request_refund/', request, { isDone: getRefundRequest })

export const sendIntention = (intention: object) => $once.post('/sign/addSignupEmployment', intention)
export const sendJobWish = (wish: object) => $once.post('/sign/addRecommendedEmployment', { ...wish, rType: 1 })
