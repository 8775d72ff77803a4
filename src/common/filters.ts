type Shown = string | number | null | undefined

// whole characters, so that a cut never leaves half an emoji
const characters = (value: Shown) => (value ? [...String(value)] : [])

/** At most `length` characters; "…" stands for the rest. */
export function clamp(value: Shown, length: number): string {
  return clip(value, length) + (characters(value).length > length ? '…' : '')
}

/** At most `length` characters. */
export function clip(value: Shown, length: number): string {
  return characters(value).slice(0, length).join('')
}

/** A phone number as others may see it: "138****0000". */
export const maskPhone = (phone: Shown): string => (phone ? `${clip(phone, 3)}****${String(phone).slice(7)}` : '')

export function question_type(type: Shown): string {
  return String(type) === '2' ? '是非' : '单选'
}

const categoryNames = new Map([
  ['航运圈', '航运见闻'],
  ['晒成绩', '考试交流'],
])

/** The name under which a community category is shown. */
export function timeLineStr(category: string): string {
  return categoryNames.get(category) ?? category
}
