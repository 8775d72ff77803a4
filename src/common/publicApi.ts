/** What the back end has for everybody, where several features ask for it. */
import { $http, type CallOptions } from './ajax'
import { withNumbers } from './numbers'

/** For `getProducts`: those of a kind that can be bought at present. */
export const onSale = (kind: string) => ({ type_commodity_business: kind, is_deleted: false, status: 1 })
export const getProducts = <Product>(query: object) =>
  $http.get<{ count?: number; results?: Product[] }>('/services/api/commodity_business/', query)

/** The exam-outline books of a subject. */
export const findBooks = <Book extends { id: number | string }>(rank: string, subject: string) =>
  $http.get<{ results?: Book[] }>('/services/api/knowledge_book/', {
    category__icontains: rank,
    subject__icontains: subject,
    need_extra: 1,
  })

export interface Broadcast {
  bannerPicture: string
  linkUrl: string
  isLive: number
}
/** Live or not. */
export const getBroadcasts = (options?: CallOptions) =>
  withNumbers(
    $http.get<{ rows?: Broadcast[] }>(
      '/banner/bannershufflingmodel/list',
      { bannerClassify: 3 },
      { noAuth: true, ...options },
    ),
    'isLive',
  )
