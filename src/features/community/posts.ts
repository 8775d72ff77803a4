/** What every page that shows posts knows of them. */
import { parseList } from '@/common/json'

/**
 * The pictures of a post, as whole addresses or as paths behind the image host. They come as the text of a JSON list;
 * older posts have paths with commas between them.
 */
export function picturesOf(imgs: string | null | undefined): string[] {
  if (!imgs || imgs === '[]') return []
  if (/\[.+\]/s.test(imgs))
    return parseList<unknown>(imgs).filter((entry): entry is string => typeof entry === 'string')
  return imgs.split(',').filter(Boolean)
}

/** The tab of the bounty questions: no kind of post but a list of its own. */
export const BOUNTIES = 3

/** The kinds of posts by their codes, under the names that they have in the square. */
export const squareTabs = [
  { id: 1, name: '晒成绩', type: 'scj' },
  { id: 2, name: '航运圈', type: 'bkbd' },
  { id: BOUNTIES, name: '悬赏令', type: '' },
]

export const BOUNTY = '悬赏令'

/** What can be published, as the square offers it. */
export const publishEntries = [
  { name: '晒成绩', type: 'scj' },
  { name: '航海圈', type: 'bkbd' },
  { name: BOUNTY, type: 'cyq' },
]

/** Where the phone keeps the words searched for, and the one to search for next. */
export const HISTORY = 'searchList'
export const WORD = 'sousuo'
export const MOST_WORDS = 7
