/** Pages of a word list that grows shorter on the back end while its reader learns. */
export const WORD_PAGE = 10

interface Wanted<Word> {
  /** Gives a page from a place on; a shorter one is the last */
  load: (offset: number) => Promise<{ rows: Word[]; total?: number }>
  offset: number
  /** Words that stand on other pages */
  held: ReadonlySet<number>
  /** How many of those before this page may be gone from the list */
  left: number
}

/** The words for one page: none is skipped where learnt ones have gone, and none comes twice where they are still there. */
export async function wordPage<Word extends { id: number }>({ load, offset, held, left }: Wanted<Word>) {
  const words: Word[] = []
  for (let from = Math.max(0, offset - left); ; from += WORD_PAGE) {
    const { rows, total } = await load(from)
    words.push(...rows.filter(({ id }) => !held.has(id)))
    const ended = rows.length < WORD_PAGE
    if (ended || words.length >= WORD_PAGE) return { words: words.slice(0, WORD_PAGE), total, ended }
  }
}
