import { shallowReactive, watch } from 'vue'
import { findTranslation, type Translation } from './translations'
import { hasMeaning } from './words'

/** Looks a word up whenever it changes. Only the answer for the word asked last is shown. */
export function useWordLookup(word: () => string) {
  const lookup = shallowReactive({
    state: 'loading' as 'loading' | 'found' | 'missing' | 'failed',
    translateObj: undefined as Translation | undefined,
  })
  let latest = 0

  async function find(text: string): Promise<Partial<typeof lookup>> {
    try {
      const [translateObj] = await findTranslation(text)
      return { state: translateObj ? 'found' : 'missing', translateObj }
    } catch (error) {
      console.error('translation', error)
      return { state: 'failed' }
    }
  }

  async function lookUp(): Promise<void> {
    if (!hasMeaning(word())) return
    latest += 1
    const turn = latest
    Object.assign(lookup, { state: 'loading', translateObj: undefined })
    const found = await find(word())
    if (turn === latest) Object.assign(lookup, found)
  }

  /** For a word tapped again: what was found stays, anything else may be there by now. */
  function lookUpAgain(): void {
    if (lookup.state === 'missing' || lookup.state === 'failed') lookUp()
  }

  watch(word, lookUp, { immediate: true })
  return { lookup, lookUpAgain }
}
