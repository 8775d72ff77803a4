/** Real-name reports of bad practice: their back-end calls and what they are about. */
import { $http } from '@/common/ajax'
import { $once, sameIn } from '@/common/once'
import { userId } from '@/common/session'

export const tagList = ['骗取中介费', '扣留证书', '虚假船况/合同', '虚假宣传', '拖欠/克扣工资', '吃拿卡要']
export const MOST_TAGS = 3

export interface Exposure {
  id: number
  revarad: string
  card_no: string | null
  title: string
  content: string
  /** With commas between them, as the pictures */
  tags: string
  images: string
  creation: string
  browse_count: number
}
interface CreditProfile {
  name: string
  job?: string
  tel: string
  card_no: string
}

const EXPOSURES = '/services/api/revarad_exposure/'
export const getCreditProfile = () =>
  $http.get<{ data?: CreditProfile }>('/services/api/get_credit_revarad_info/', {}, { quiet: true })
const getLatest = () => $http.get<{ results?: Exposure[] }>(EXPOSURES, { ordering: '-id', limit: 20 })
export const addExposure = (exposure: Pick<Exposure, 'title' | 'content' | 'tags' | 'images'>) =>
  $once.post(EXPOSURES, exposure, { find: () => sameIn(getLatest(), { user: userId(), ...exposure }) })
export const getExposure = (id: string) =>
  $http.get<{ results?: Exposure[]; count?: number }>(EXPOSURES, { id, ordering: '-id', status: 1 })

export const listOf = (text: string | null | undefined) => (text ?? '').split(',').filter(Boolean)

/** An identity number as others may see it: its first three and its last four characters. */
export const maskCard = (card: string) =>
  card.replace(/^(.{3})(.*)(.{4})$/, (_, a, b, c) => a + '*'.repeat(b.length) + c)
