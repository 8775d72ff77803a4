/** An amount that can be paid: yuan, with fen at most, and one yuan at the least. */
export const isPayable = (amount: number | string): boolean =>
  /^\d+(\.\d{1,2})?$/.test(String(amount)) && Number(amount) >= 1
