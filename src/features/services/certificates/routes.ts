/** Where the pages of these services lead to each other. */

export const routes = {
  certificateOffer: '/pages/home/certificate/cert-activity/cert-activity',
  instruction: '/pages/home/certificate/instruction/instruction',
  orderForm: '/pages/home/certificate/entry/entry',
  payment: '/pages/home/certificate/entry/cert-pay-dialog/cert-pay-dialog',
} as const

/** What leads to a certificate's payment, closed once it is paid. */
export const purchaseRoutes = [routes.instruction, routes.orderForm, routes.payment]
