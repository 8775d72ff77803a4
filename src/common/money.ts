/** Amounts of money, as the back end sends them: yuan, as a number or as text ("6800.00", "19.9元"). */
type Yuan = number | string | null | undefined

const amountOf = (yuan: Yuan) => Number.parseFloat(String(yuan ?? '').replace(/[￥¥,\s]/g, ''))

/** What to add up and to multiply with: 0.1 + 0.2 yuan would not be 0.3. No amount counts as 0. */
export function toFen(yuan: Yuan): number {
  return Math.round((amountOf(yuan) || 0) * 100)
}

/** What so many pieces of each come to, in fen. */
export function totalFen(items: readonly { price: Yuan; count?: number }[]): number {
  return items.reduce((sum, { price, count = 0 }) => sum + toFen(price) * count, 0)
}

/** "￥6800", "￥19.9"; of a sum in fen `money(fen / 100)`. A text without an amount ("面议") stays as it is. */
export function money(yuan: Yuan): string {
  if (!Number.isFinite(amountOf(yuan))) return typeof yuan === 'string' ? yuan : ''
  const fen = toFen(yuan)
  return `${fen < 0 ? '-' : ''}￥${Math.abs(fen) / 100}`
}
