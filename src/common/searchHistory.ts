import { ref } from 'vue'
import { onPage } from '@/platform/page'
import { getStorage, setStorage } from '@/platform/storage'
import { parseList } from './json'

/** The words that the user searched for: newest first, each once, `most` of them kept. Stored as JSON text under `key`. */
export function useSearchHistory(key: string, most = Number.POSITIVE_INFINITY) {
  const read = () => parseList<string>(getStorage(key))
  const words = ref(read())
  // another page may search under the same key
  onPage('refresh', () => {
    words.value = read()
  })

  function change(make: (words: string[]) => string[]): void {
    words.value = make(read())
    setStorage(key, JSON.stringify(words.value))
  }
  return {
    words,
    add: (word: string) => change((words) => [word, ...words.filter((other) => other !== word)].slice(0, most)),
    remove: (word: string) => change((words) => words.filter((other) => other !== word)),
    clear: () => change(() => []),
  }
}
