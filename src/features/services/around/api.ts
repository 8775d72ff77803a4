import { $http } from '@/common/ajax'
import { type ListReply, readList } from '@/common/listReply'

export interface WageIndexEntry {
  title: string
  linkUrl?: string | null
}
export const getSalaryList = () =>
  $http.get<ListReply<WageIndexEntry>>('/home/getSalaryList', undefined, { noAuth: true })

export interface BargeRecord {
  id: number | string
  /** That it serves */
  region: string
  serviceProject: string
  contactName?: string
  contactTel: string
}
export const getRegions = async () =>
  readList<{ region: string }>(await $http.get('/barge/getRegionList', undefined, { noAuth: true })).rows.map(
    ({ region }) => region,
  )
/** An empty text in either is no restriction. */
export const getBarges = (searchValue: string, region: string) =>
  $http.post<ListReply<BargeRecord>>('/barge/getBargeList', { searchValue, region }, { noAuth: true })
