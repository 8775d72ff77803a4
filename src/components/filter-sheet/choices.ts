/** What a user chooses in a filter, and what a request makes of it. */

export const ANY = '不限'

export interface FilterGroup {
  key: string
  title: string
  /** Without "不限", which stands before them; none where the page draws the group itself */
  options?: readonly string[]
  /** One of the options must be chosen: there is no "不限" */
  required?: true
}

export type Choices<Key extends string = string> = Record<Key, string>

export const noChoices = (groups: readonly FilterGroup[]): Choices =>
  Object.fromEntries(groups.map(({ key }) => [key, ANY]))

/** The choices as a request wants them: "不限" is an empty text. */
export function wantedOf<Key extends string>(choices: Choices<Key>): Choices<Key> {
  const wanted = { ...choices }
  for (const key in wanted) if (wanted[key] === ANY) wanted[key] = ''
  return wanted
}

/** For lists that take no filter at all where nothing is chosen. */
export const orNothing = <Filter extends object>(filter: Filter): Filter | Record<string, never> =>
  Object.values(filter).some((value) => value !== '') ? filter : {}
