/** The parts of a bank's title: the rank, a hyphen, the bank's name. The name may hold further hyphens. */
export function splitTitle(title: string): { rank: string; name: string } {
  const [rank = '', name = ''] = title.split(/-(.*)/s)
  return { rank, name }
}

/** The subject as the back end knows it: the name without its part in full-width brackets. */
export function subjectOf(name: string): string {
  return name.split('（')[0] || name
}
