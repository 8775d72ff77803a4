import type { Invitation } from './types'

/** How far the places are taken, in percent; nobody says of how many where there are none. */
export const progressOf = ({ entry_count, total }: Pick<Invitation, 'entry_count' | 'total'>): number =>
  total > 0 ? Math.round(((entry_count ?? 0) / total) * 100) : 0

/** The addresses of a post's pictures. */
export const picturesOf = ({ image }: { image?: string | null }): string[] => (image ?? '').split(',').filter(Boolean)

/** What is known of a company, in a line. */
export const lineOf = (...facts: (string | null | undefined)[]): string => facts.filter(Boolean).join('·')
