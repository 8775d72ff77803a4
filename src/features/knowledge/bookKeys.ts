import { subjectOf } from '@/features/banks'

/** By which rank and subject the back end finds the book for a bank with this title. */
export function bookKeys(title: string): { rank: string; subject: string } {
  const [rank = '', name = ''] = title.split('-')
  return { rank, subject: subjectOf(name) }
}
