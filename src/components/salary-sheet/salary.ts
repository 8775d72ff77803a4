/** How a salary is written in posts, wishes and resumes: its kind, and the ends of its range. */
export interface Salary {
  /** 0 negotiable, 1 dollars, 2 yuan */
  salaryType: number
  salaryStart: string | number
  salaryEnd: string | number
}

/** By their number. */
export const salaryKinds = [
  { name: '电议', sign: '' },
  { name: '美元', sign: '$' },
  { name: '人民币', sign: '￥' },
]

/** None for a kind that this app doesn't know. */
export const currencyOf = (kind: unknown): string => salaryKinds[Number(kind)]?.sign ?? ''

/** Of a stored record: an old one without a kind is in yuan, and an unknown kind stays what it is. */
export const storedKind = (kind: unknown): number => Number(kind === '' ? 2 : (kind ?? 2))

/** The salary as the user has typed it. */
export const typedSalary = ({ salaryType, salaryStart, salaryEnd }: Salary): string =>
  salaryType ? `${currencyOf(salaryType)}${salaryStart} - ${salaryEnd}` : '电议'
