/** The questions of the English tests, as the app gets them. */
import { encipher } from '../banks/questionRecords.ts'
import { messages } from './listening.ts'
import { soundOf } from './sounds.ts'
import { type Talk, talks } from './talks.ts'

const LETTERS = ['A', 'B', 'C', 'D']
/** Ids begin with their kind */
const FIRST = { heard: 6_100_001, passage: 6_110_001, reply: 6_120_001, talk: 6_130_001 }
/** Chapters of the listening bank */
const [SINGLE_QUESTIONS, PASSAGES] = [0, 1]

const lettered = <Value>(values: Value[]) => Object.fromEntries(values.map((value, place) => [LETTERS[place], value]))

interface Fields {
  id: number
  type: number
  title: string
  audio_url?: string
  audio_url2?: string
  note?: string
  analysis?: string
  expand_title?: string
  answer_audio?: string
  tips?: string
  option?: string
  rightkey?: string
  ai_analysis?: string
  must_be_right?: 0 | 1
  keywords?: string[]
  reftext?: object
  /** The parts of a passage, as JSON text */
  children?: string
}
/** Every question of these lists has its whole set of options, if only an empty one. */
const record = (fields: Fields) => ({ option: '{}', rightkey: '', ai_analysis: '', must_be_right: 0, ...fields })
export type SpokenQuestion = ReturnType<typeof record>

/** A message, then a question about it: both are heard. Distress and urgency must be understood by everybody. */
const heardQuestions = () =>
  messages()
    .filter(({ chapter }) => chapter === SINGLE_QUESTIONS)
    .flatMap(({ text, questions }) => questions.map((question) => ({ text, question })))
    .map(({ text, question }, place) =>
      record({
        id: FIRST.heard + place,
        type: 1,
        title: question.title,
        note: text,
        analysis: text,
        expand_title: question.title,
        audio_url: soundOf(text),
        audio_url2: soundOf(question.title),
        option: JSON.stringify(lettered(question.options)),
        rightkey: question.right,
        ai_analysis: question.explanation,
        must_be_right: /^(Mayday|Pan-pan|Man overboard|Keep clear)/.test(text) ? 1 : 0,
      }),
    )

/** A longer text with several questions. Those of the first one are heard as well. */
const passages = () =>
  messages()
    .filter(({ chapter }) => chapter === PASSAGES)
    .map(({ text, questions }, place) =>
      record({
        id: FIRST.passage + place,
        type: 7,
        title: text,
        note: text,
        analysis: text,
        audio_url: soundOf(text),
        children: JSON.stringify(
          questions.map(({ title, options, right }, number) => ({
            id: number + 1,
            title: place ? title : '',
            hide_title: title,
            audio_url: place ? '' : soundOf(title),
            option: options.map((value, at) => ({ option: LETTERS[at], value })),
            rightkey: right,
          })),
        ),
      }),
    )

/** A question is heard, and so are the answers to choose from. */
function replies() {
  const heard = talks.filter(({ heard }) => heard)
  const answers = heard.map(({ answers = [] }) => ({ text: answers[0], audio: soundOf(answers[0] ?? '') }))
  return heard.map(({ text, hint }, place) =>
    record({
      id: FIRST.reply + place,
      type: 1,
      title: text,
      note: text,
      analysis: text,
      audio_url: soundOf(text),
      option: JSON.stringify(lettered(answers)),
      rightkey: LETTERS[place],
      ai_analysis: hint,
    }),
  )
}

const spoken = ({ type, text, heard, keywords, answers = [], hint }: Talk, place: number) =>
  record({
    id: FIRST.talk + place,
    type,
    title: text,
    // what an open answer is held against
    note: type === 10 ? answers[0] : text,
    audio_url: heard && soundOf(text),
    answer_audio: heard && soundOf(answers[0] ?? ''),
    tips: [hint, ...answers.slice(0, 1)].map((line) => `<p>${line}</p>`).join(''),
    keywords,
    reftext: answers.length > 1 ? { lm: answers.map((answer) => ({ text: answer })) } : undefined,
  })

let lists: Record<'heard' | 'passages' | 'replies' | 'talks', SpokenQuestion[]> | undefined
export function questionLists() {
  lists ??= { heard: heardQuestions(), passages: passages(), replies: replies(), talks: talks.map(spoken) }
  return lists
}

/** As the lists for practice send it. */
export const withCipher = <Question extends { title: string }>(question: Question, key: string): Question => ({
  ...question,
  title: encipher(question.title, key),
})
