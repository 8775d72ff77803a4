/** The pages of a purchase: what leads to it is closed once it is paid. */
export const orderList = '/pages/sign-up/registrationOrder/registrationOrder'
export const classDetail = '/pages/sign-up/train-detail/train-detail'
export const signUpForm =
  '/pages/sign-up/knowledge-update-page/knowledge-update-fillout-page/knowledge-update-fillout-page'
export const signUpPayment = '/pages/sign-up/knowledge-update-payment-page/knowledge-update-payment-page'
export const reexamination = '/pages/sign-up/resit/resit'
export const reexaminationForm = '/pages/sign-up/resit/information/information'
export const reexaminationPayment = '/pages/sign-up/resit/resit-payment/resit-payment'

export const purchaseRoutes = [classDetail, signUpForm, signUpPayment, orderList] as const
