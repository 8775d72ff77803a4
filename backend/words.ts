/** The English words that there are to learn: those of the word pack that stand in a dictionary. */
import { wordPack } from './question-banks/words.ts'

export interface Word {
  id: number
  name_en: string
  /** Its meanings */
  name: string
  phonetic: string
  /** Behind the image host's folder of files */
  src_tts: string
}

let words: Word[] | undefined

export function allWords(): Word[] {
  words ??= [...wordPack().values()]
    .filter(({ src, dict }) => dict && src === src.toLowerCase())
    .map(({ src, dict }, index) => {
      const [symbol] = dict?.word_result.simple_means.symbols ?? []
      return {
        id: index + 1,
        name_en: src,
        name: (symbol?.parts ?? []).map(({ part = '', means }) => `${part} ${means.join('，')}`.trim()).join('；'),
        phonetic: symbol?.ph_am ?? '',
        src_tts: `speech/${encodeURIComponent(src)}.wav`,
      }
    })
  return words
}

/** By the beginning of the word first, then by any part of it or of its meaning. */
export function findWords(text: string): Word[] {
  const wanted = text.trim().toLowerCase()
  const found = allWords().filter(({ name_en, name }) => name_en.includes(wanted) || name.includes(wanted))
  const begins = ({ name_en }: Word) => name_en.startsWith(wanted)
  return [...found.filter(begins), ...found.filter((word) => !begins(word))]
}
