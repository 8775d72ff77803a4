import { $http } from '@/common/ajax'
import type { ListReply } from '@/common/listReply'
import { toFen } from '@/common/money'
import { orderRequest, type Sale } from '@/components/checkout/sale'
import type { PayOrderReply } from '@/components/payment/rules'
import type { PayType } from '@/components/payment/variants'
import type { CertificateDetail, CertificateProduct } from './types'

type Id = string | number

export const getCertificateProducts = () =>
  $http.get<ListReply<CertificateProduct>>('/accreditation/getAccreditationList?pageNum=1&pageSize=1200')
export const getCertificateDetail = (id: Id) =>
  $http.get<{ data?: CertificateDetail }>(`/accreditation/getAccreditationInfo/${id}`, undefined, { noAuth: true })
/** This address has its price in fen, too. */
export const orderCertificate = (sale: Sale, payType: PayType) =>
  $http.post<{ data?: PayOrderReply }>('/accreditation/addAccreditationOrder', {
    ...orderRequest(sale, payType),
    price: toFen(sale.price),
  })
