/** The professional words that each department on board learns. */
import { readFileSync } from 'node:fs'
import { wordPack } from '../banks/wordPack.ts'
import type { Department } from './englishRanks.ts'
import { wordsWithPicture } from './wordPictures.ts'

export interface ShipWord {
  id: number
  name_en: string
  name: string
  symbol: string
  img: string
  baidu: { part: string; means: string[] }[]
}

/**
 * A heading is found by a line break and "[", so even the first one needs a line break before it.
 */
function readWords() {
  const text = readFileSync(new URL('../banks/ship-words.txt', import.meta.url), 'utf8')
  const names = new Map<string, string[]>()
  for (const block of text.split('\n[').slice(1)) {
    const [department = '', rows = ''] = block.split(']\n')
    names.set(department, rows.trim().split(/,\s+/))
  }
  const words = new Map<string, ShipWord>()
  // A word that several departments share is taken once and so gets a single number.
  for (const name of new Set([...names.values()].flat())) {
    const symbols = wordPack().get(name)?.dict?.word_result.simple_means.symbols[0]
    if (!symbols) throw new Error(`ship-words.txt: ${name} is not in words.txt`)
    // Numbers follow the order of first appearance. Users' marks are kept by these numbers, so a
    // word put into the middle of the list would shift the marks of those after it.
    const id = words.size + 1
    words.set(name, {
      id,
      name_en: name,
      name: symbols.parts[0]?.means[0] ?? '',
      symbol: symbols.ph_am,
      img: wordsWithPicture.has(name) ? `words/${id}.svg` : '',
      baidu: symbols.parts,
    })
  }
  /** "all": what everybody on board learns */
  const only = (department: Department | 'all') =>
    (names.get(department) ?? []).flatMap((name) => words.get(name) ?? [])
  return {
    all: [...words.values()],
    only,
    // Both lists hold the same objects, so the set drops a word that stands in both.
    ofDepartment: (department: Department) => [...new Set([...only('all'), ...only(department)])],
  }
}

/**
 * Stays undefined if reading throws, so the next call reads again.
 */
let words: ReturnType<typeof readWords> | undefined
export function shipWords() {
  words ??= readWords()
  return words
}
