import { $http } from '@/common/ajax'
import { $once, sameIn } from '@/common/once'
import { getProducts, onSale } from '@/common/publicApi'
import { ownId } from '@/common/session'

export interface Appointment {
  id: number
  interview_type: string
  title: string
  /** 1 waits to be dealt with, 2 is finished */
  status: number
  creation_time: string
  name?: string
  position?: string
  phone?: string
}

/** What a service costs. */
export interface Product {
  id: number
  price: string
}

export const getAppointments = async (limit: number) =>
  $http.get<{ results?: Appointment[] }>('/services/api/revarad_interview_appointment/', {
    user: ownId(),
    ordering: '-id',
    status__in: '1,2',
    limit,
  })

/** One that an earlier try has made stands in `data`. */
export const book = (interview_type: string, fields: object) =>
  $once.post<{ id?: number; data?: { id: number } }>(
    '/services/api/revarad_interview_appointment/',
    { interview_type, ...fields },
    { find: () => sameIn(getAppointments(20), { interview_type, ...fields }) },
  )

export const getProduct = (kind: string) => getProducts<Product>(onSale(kind))
