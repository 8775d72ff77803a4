import { parseJson } from '@/common/json'

/** What is asked about a practice question: the question itself, its options, and the user's own words. */
export function questionText(title: string, option: string, words: string): string {
  const options = parseJson<Partial<Record<string, string>>>(option, {})
  const lines = ['A', 'B', 'C', 'D'].map((letter) => (options[letter] ? `${letter}${options[letter]};` : ''))
  return [title, ...lines, words].join('\n\n')
}
