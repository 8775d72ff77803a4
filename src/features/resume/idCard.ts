/** What an identity number says of its owner. */

const PATTERN = /^[1-9]\d{5}((?:18|19|[23]\d)\d{2})(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

interface Born {
  birthday: string
  /** By the year alone */
  age: number
}

/** Nothing where the text is no identity number. Its check digit is nobody's business here. */
export function bornOf(idNumber: string, thisYear: number): Born | undefined {
  const [, year, month, day] = PATTERN.exec(idNumber) ?? []
  return year ? { birthday: `${year}-${month}-${day}`, age: thisYear - Number(year) } : undefined
}

/** Whether somebody of that age goes to sea. Whoever doesn't is told, not stopped. */
export const isPlausible = (born?: Born): boolean => Boolean(born && born.age >= 16 && born.age <= 60)
