/** The English word pack: every word of the English bank and every whole question, with its translation. */
import { readFileSync } from 'node:fs'
import { CASE, type Item, parseBank } from './parseBank.ts'

const LETTERS = 'ABCD'

const read = (name: string) => readFileSync(new URL(`./${name}.txt`, import.meta.url), 'utf8')
const rowsOf = (name: string) =>
  read(name)
    .split('\n')
    .filter(Boolean)
    .map((line) => line.split('\t'))

/** "adv. 在船上，上船；prep. 在（船）上" */
const partsOf = (meanings: string) =>
  meanings.split('；').map((text) => {
    const [, part = '', means = ''] = /^([a-z]+\.)? *(.*)$/.exec(text) ?? []
    return { part, means: means.split('，') }
  })

const wordEntry = (src: string, ph_am: string, meanings: string) => {
  const parts = partsOf(meanings)
  const dict = { word_result: { simple_means: { symbols: [{ ph_am, parts }] } } }
  return { src, dst: parts[0]?.means[0] ?? '', src_tts: '', dict }
}

export interface Translation {
  src: string
  dst: string
  src_tts: string
  /** Of single words */
  dict?: ReturnType<typeof wordEntry>['dict']
}

/** A question as the app asks for it; an option that it doesn't have isn't named. */
const queryOf = (title: string, options: string[]) =>
  [title, ...options.map((option, place) => `${LETTERS[place]}.${option}`)].join('<br/>')

function makePack(): Map<string, Translation> {
  const pack = new Map<string, Translation>()
  const titles = new Map(rowsOf('english-translations').map(([text = '', chinese = '']) => [text, chinese]))
  const options = new Map(rowsOf('english-option-translations').map(([text = '', chinese = '']) => [text, chinese]))
  const words = new Map(rowsOf('words').map(([word = '', ...rest]) => [word, rest]))
  for (const [word, [sound = '', meanings = '']] of words) pack.set(word, wordEntry(word, sound, meanings))

  const { questions } = parseBank(read('english'), 'english.txt')
  const items: Item[] = questions.flatMap((question) => [question, ...question.parts])
  for (const item of items) {
    const src = queryOf(item.title, item.type === CASE ? [] : item.options)
    // a word is looked up as it is written, so also with the capital letter that begins a sentence
    for (const word of src.match(/[A-Za-z][\w-]*/g) ?? []) {
      const [sound, meanings] = words.get(word.toLowerCase()) ?? []
      if (!pack.has(word) && sound && meanings) pack.set(word, wordEntry(word, sound, meanings))
    }
    const title = titles.get(item.title)
    if (!title) continue
    const dst = queryOf(
      title,
      item.options.map((option) => options.get(option) ?? option),
    )
    pack.set(src.toLowerCase(), { src, dst, src_tts: '' })
  }
  return pack
}

let pack: Map<string, Translation> | undefined

/** Translations by what the app asks for: a word as it is written, or a whole question in lower case. */
export function wordPack(): Map<string, Translation> {
  pack ??= makePack()
  return pack
}

/** A word or a text as the pack has it, whatever its case. */
export const wordOf = (text: string) => wordPack().get(text) ?? wordPack().get(text.toLowerCase())
