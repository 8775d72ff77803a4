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

/** The salary as the user has typed it. */
export const typedSalary = ({ salaryType, salaryStart, salaryEnd }: Salary): string =>
  salaryType ? `${salaryKinds[salaryType]?.sign}${salaryStart} - ${salaryEnd}` : '电议'
