/** What is read after a speaker, sentences and words, and the interview: their lists, and how far a user is in them. */
import { ranks } from './englishRanks.ts'
import type { SpokenQuestion } from './questions.ts'
import { interview, sentences } from './readingTexts.ts'
import { type ShipWord, shipWords } from './shipWords.ts'
import { soundOf } from './sounds.ts'

/** What the app knows the two courses by */
export const SETS = 60_006
export const SENTENCES = 60_007

const READ_ALOUD = 6
const A_GROUP = 10
/**
 * The place of the interview among a rank's contents, used as an index in isInterview.
 */
const INTERVIEW = 2
/** Ids begin with their kind */
const FIRST = { sentence: 6_140_001, word: 6_150_001, interview: 6_160_001 }

interface Fields {
  id: number
  title: string
  note: string
  audio_url2?: string
  analysis?: string
  expand_content?: string
}
/**
 * Fills in what all reading questions have in common. The sound is derived from the title, so
 * changing a title also changes which sound is asked for.
 */
const question = (fields: Fields): SpokenQuestion => ({
  type: READ_ALOUD,
  option: '{}',
  rightkey: '',
  ai_analysis: '',
  must_be_right: 0,
  audio_url: soundOf(fields.title),
  ...fields,
})

export interface Chapter {
  id: number
  name: string
  questions: SpokenQuestion[]
}

/**
 * Question ids run on across chapters: if the first has 20 rows, it takes 6140001 to 6140020 and
 * the second starts at 6140021. Inserting a row therefore shifts the ids of all that follow.
 * Chapter ids start at 60007 * 100 + 1 = 6000701.
 */
function makeSentences(): Chapter[] {
  let id = FIRST.sentence
  return sentences().map(({ name, rows }, place) => ({
    id: SENTENCES * 100 + place + 1,
    name,
    questions: rows.map(([title, note]) => question({ id: id++, title, note })),
  }))
}

/**
 * The id is an offset from the word range, so a word with id 5 becomes question 6150006.
 */
const wordQuestion = ({ id, name_en, name, symbol, baidu }: ShipWord) =>
  question({
    id: FIRST.word + id,
    title: name_en,
    note: name,
    expand_content: [`[${symbol}]`, ...baidu.map(({ part, means }) => `${part} ${means.join('，')}`)].join('<br>'),
  })

const sets = [
  { department: 'all', name: '船员通用词汇', sub_title: '人人都要会说' },
  { department: 'deck', name: '甲板词汇', sub_title: '驾驶、系泊与货物' },
  { department: 'engine', name: '轮机词汇', sub_title: '主机、辅机与管系' },
  { department: 'radio', name: '通信词汇', sub_title: '遇险与日常通信' },
  { department: 'galley', name: '厨房与服务词汇', sub_title: '食品、卫生与接待' },
] as const

const makeSets = () =>
  sets.map(({ department, ...set }, place) => {
    const id = SETS * 100 + place + 1
    const words = shipWords().only(department)
    // Rounding up keeps the last, shorter group. In the first set, with id 6000601, 25 words make
    // three groups with ids 600060103, 600060102 and 600060101, the last holding five words.
    const count = Math.ceil(words.length / A_GROUP)
    // the app lists the highest id first
    const groups: Chapter[] = Array.from({ length: count }, (_, group) => ({
      id: id * 100 + count - group,
      name: `第${group + 1}组`,
      questions: words.slice(group * A_GROUP, (group + 1) * A_GROUP).map(wordQuestion),
    }))
    return { id, title: '词汇', ...set, groups }
  })

/**
 * Both sides can be heard: the question through the sound of its title, the answer through a
 * second sound made from the analysis.
 */
const makeInterview = () =>
  interview().map(([title, note, analysis], place) =>
    question({ id: FIRST.interview + place, title, note, analysis, audio_url2: soundOf(analysis) }),
  )

const make = () => ({ sentences: makeSentences(), sets: makeSets(), interview: makeInterview() })
let made: ReturnType<typeof make> | undefined
export function courses() {
  // The lists are built on the first call and shared from then on, so callers must not change what
  // they get.
  made ??= make()
  return made
}

/** Every rank is asked the same. */
export const isInterview = (content: unknown) =>
  ranks.some(({ contents }) => contents[INTERVIEW]?.id === Number(content))

export function courseChapter(chapter: number): SpokenQuestion[] | undefined {
  // An interview id belongs to a rank's contents and not to a chapter, so it is checked before the
  // chapters are searched. An unknown id gives undefined.
  if (isInterview(chapter)) return courses().interview
  const all = [...courses().sentences, ...courses().sets.flatMap(({ groups }) => groups)]
  return all.find(({ id }) => id === chapter)?.questions
}
