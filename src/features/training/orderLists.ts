/** How the two lists of training orders differ. */
export const orderLists = {
  /** Everything the user has signed up for */
  all: { statuses: { order_status__in: '-1,1,3' }, ways: true, invoices: false, empty: '暂无订单' },
  /** Paid orders, each of which can have its invoice */
  invoices: { statuses: { order_status: 1 }, ways: false, invoices: true, empty: '' },
} as const
export type OrderList = keyof typeof orderLists
