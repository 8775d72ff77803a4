/** The payment services of the phone. Each shows the user a view of its own and takes the money there. */
import { standIns } from '@/settings'

export interface PaymentApp {
  /** Takes the order as the back end signed it. Fails with the provider's reason, also when the user cancels */
  requestPayment(orderInfo: unknown): Promise<void>
}

interface StorePurchase {
  productid: string
  username: string
  quantity: number
  /** The store keeps the transaction open until it is finished */
  manualFinishTransaction: boolean
}

export interface StoreTransaction {
  transactionIdentifier: string
  transactionReceipt: string
}

interface AppStore {
  /** The store's records of these products; it sells nothing that was not asked for before */
  requestProduct(ids: string[]): Promise<unknown[]>
  /** Fails with 取消支付 or 支付未完成 in the reason where the user has cancelled: after any other the money may be taken */
  requestPayment(purchase: StorePurchase): Promise<StoreTransaction>
  finishTransaction(transaction: StoreTransaction): Promise<void>
}

export interface PaymentProviders {
  wxpay?: PaymentApp
  alipay?: PaymentApp
  appleiap?: AppStore
}

/** By their ids; empty where the phone has none. */
export async function paymentProviders(): Promise<PaymentProviders> {
  return standIns ? (await import('./stand-ins/payments')).providers : {}
}
