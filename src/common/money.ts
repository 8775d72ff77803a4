/** Amounts of money, as the back end sends them: yuan, as a number or as text ("6800.00", "19.9元"). */
export type Yuan = number | string | null | undefined

const amountOf = (yuan: Yuan) => Number.parseFloat(String(yuan ?? '').replace(/[￥¥,\s]/g, ''))

/** What to add up and to multiply with: 0.1 + 0.2 yuan would not be 0.3. No amount counts as 0. */
export function toFen(yuan: Yuan): number {
  return Math.round((amountOf(yuan) || 0) * 100)
}

/** What so many pieces of each come to, in fen. */
export function totalFen(items: readonly { price: Yuan; count?: number }[]): number {
  return items.reduce((sum, { price, count = 0 }) => sum + toFen(price) * count, 0)
}

/** The ways in which the app writes an amount. The payment dialogs have one of their own. */
const forms = {
  /** ￥6800, ￥19.9 */
  sign: (yuan: number) => `￥${yuan}`,
  /** 6800元 */
  unit: (yuan: number) => `${yuan}元`,
  /** ￥8000.00, where a sum is still due */
  cents: (yuan: number) => `￥${yuan.toFixed(2)}`,
  voucher: (yuan: number) => `¥${yuan}`,
}
export type MoneyForm = keyof typeof forms

/** Of a sum in fen `money(fen / 100)`. A text without an amount ("面议") stays as it is. */
export function money(yuan: Yuan, form: MoneyForm = 'sign'): string {
  if (!Number.isFinite(amountOf(yuan))) return typeof yuan === 'string' ? yuan : ''
  const fen = toFen(yuan)
  return `${fen < 0 ? '-' : ''}${forms[form](Math.abs(fen) / 100)}`
}

/** What to strike through beside a price: nothing where it was never higher. */
export const formerPrice = (price: Yuan, former: Yuan): string => (toFen(former) > toFen(price) ? money(former) : '')
