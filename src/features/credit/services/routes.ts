/** The ways between the services, their booking and their payment. */
import { routes as credit } from '@/features/credit/routes'

export const routes = {
  appointments: '/pages/home/creditEquity/hjwcbd/my-order/my-order',
  coaching: '/pages/home/creditEquity/hjwcbd/jiuye-interview/jiuye-interview',
  coachingPayment: '/pages/home/creditEquity/hjwcbd/jiuye-interview/jiuye-payment/jiuye-payment',
  upkeep: '/pages/home/creditEquity/hjwcbd/gangqian-interview/gangqian-interview',
  upkeepPayment: '/pages/home/creditEquity/hjwcbd/gangqian-interview/jianli-panyment/jianli-panyment',
  shipRequest: credit.shipRequest,
} as const
