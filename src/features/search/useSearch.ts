/** One box, three kinds of content. Each has its own list, which only the newest search fills. */
import { computed, ref } from 'vue'
import { useSearchHistory } from '@/common/searchHistory'
import { usePaged } from '@/components/paged-list/usePaged'
import { onPage, usePageQuery } from '@/platform/page'
import { getStorage, setStorage } from '@/platform/storage'
import { searchPoints, searchQuestions, searchWords } from './api'

export const QUESTIONS = 0
export const WORDS = 1
export const POINTS = 2

const CURRENT = 'searchCurrent'

export function useSearch() {
  const { searchWord = '' } = usePageQuery()
  const searchText = ref(searchWord)
  /** What the lists answer, whatever has been typed since */
  const term = ref('')
  const current = ref(Number(getStorage(CURRENT)) || QUESTIONS)
  const history = useSearchHistory('searchList1')

  const behind = (tab: number) => ({ start: 'call', seen: () => current.value === tab }) as const
  const lists = [
    usePaged({ load: (wanted) => searchQuestions(term.value, wanted), size: 20, ...behind(QUESTIONS) }),
    usePaged({ load: (wanted) => searchWords(term.value, wanted), size: 999, mode: 'whole', ...behind(WORDS) }),
    usePaged({ load: (wanted) => searchPoints(term.value, wanted), size: 20, ...behind(POINTS) }),
  ] as const

  function start(word: string, ...sources: number[]) {
    term.value = word
    for (const list of lists) list.clear()
    for (const source of sources) lists[source]?.restart()
  }

  /** Typed by the user. Words are looked for alone: there are many, and few who look for a question mean one. */
  function search(word: string) {
    history.add(word)
    if (current.value === WORDS) start(word, WORDS)
    else start(word, QUESTIONS, POINTS)
  }
  function searchAgain(word: string) {
    searchText.value = word
    start(word, QUESTIONS, WORDS, POINTS)
  }
  function choose(tab: number | string) {
    current.value = Number(tab)
    setStorage(CURRENT, tab)
    // not looked for there yet, it would pass for something that isn't there
    const list = lists[current.value]
    if (term.value && list?.state === 'waiting') list.restart()
  }

  onPage('ready', () => {
    // without a word the back end may have something to propose
    if (!searchWord) return start('', QUESTIONS)
    history.add(searchWord)
    searchAgain(searchWord)
  })

  /** Where there is no question to show, earlier words are the way on. */
  const showsHistory = computed(() => lists[QUESTIONS].state === 'empty')

  return { searchText, term, current, history, lists, showsHistory, search, searchAgain, choose }
}
