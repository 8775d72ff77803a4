/** What a picker can ask for. The same rows serve a field, a form and `pick()`. */
import { isFilled } from '@/common/checks'

export type Value = string | number | boolean

/** A text is its own value. */
export type Option<V extends Value = Value> = V | { text: string; value: V; disabled?: boolean }

interface OptionGroup<V extends Value = Value> {
  heading: string
  options: readonly Option<V>[]
}

export type Options<V extends Value = Value> = readonly Option<V>[] | readonly OptionGroup<V>[]

interface Common {
  title: string
  /** The words of a choice that stands for none; it gives an empty text, or an empty list */
  none?: string
}

export interface ListQuestion<V extends Value = Value> extends Common {
  kind?: 'list'
  /** Or the request for them, which gives nothing when it failed */
  options: Options<V> | (() => Promise<Options<V> | undefined>)
}

/** The answer is a text such as "2027-01-09 08:30", as long as the kind needs. */
export interface TimeQuestion extends Common {
  kind: 'year' | 'month' | 'date' | 'datetime'
  /** The bounds, in the same form; a shorter one counts from its beginning, or to its end */
  min?: string
  max?: string
}

/** One option of each column. */
export interface ColumnsQuestion<V extends Value = Value> extends Common {
  kind: 'columns'
  columns: readonly (readonly Option<V>[])[]
}

/** The answer is the names of province, city and area, joined. */
export interface RegionQuestion extends Common {
  kind: 'region'
}

export type Question = (ListQuestion & { many?: boolean }) | TimeQuestion | ColumnsQuestion | RegionQuestion

export const textOf = (option: Option): string => (typeof option === 'object' ? option.text : String(option))
export const choiceOf = <V extends Value>(option: Option<V>): V =>
  (typeof option === 'object' ? option.value : option) as V

/** The back end gives numbers as texts, too. */
export const isSame = (one: unknown, other: unknown): boolean => String(one) === String(other)

const isGroup = (entry: Option | OptionGroup): entry is OptionGroup => typeof entry === 'object' && 'options' in entry

/** Options without headings are one group without a heading. */
export function groupsOf(options: Options): OptionGroup[] {
  const groups = options.filter(isGroup)
  return groups.length ? groups : [{ heading: '', options: options as readonly Option[] }]
}

/** How a value is shown. One that no option has, such as an old text of the back end, is shown as it is. */
export function shownText(value: unknown, options: Options = []): string {
  if (!isFilled(value)) return ''
  const known = groupsOf(options).flatMap((group) => group.options)
  const one = (wanted: unknown) => {
    const option = known.find((candidate) => isSame(choiceOf(candidate), wanted))
    return option === undefined ? String(wanted) : textOf(option)
  }
  return Array.isArray(value) ? value.map(one).filter(Boolean).join('、') : one(value)
}
