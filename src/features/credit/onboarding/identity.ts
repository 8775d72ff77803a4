/** What the identity card says of its owner, and what of it the user can't change any more. */

/** What the recognition has read of one side of an identity card. Either side may come back in part. */
export interface CardData {
  name?: string
  number?: string
  nation?: string
  address?: string
  sex?: string
  timelimit?: string
}

export interface Identity {
  name: string
  sex: string
  nation: string
  cardNo: string
}
const names = ['name', 'sex', 'nation', 'cardNo'] as const

const sexes = new Map([
  ['男', '1'],
  ['女', '0'],
])

const filled = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>

/** Only what could be read: the rest is for the user to fill in. */
export const identityOf = ({ name, sex = '', nation, number, address }: CardData) =>
  filled({ name, sex: sexes.get(sex), nation, cardNo: number, address })

/** Until the review has begun, everything can be changed; then, whatever was proven stays. */
export function lockedFields(status: number | null | undefined, proven: Partial<Identity>): Set<string> {
  const reviewed = status !== null && status !== undefined
  return new Set(reviewed ? names.filter((name) => proven[name]) : [])
}
