/** Every question of the sample banks by its id, as its authors wrote it and as the app gets it. */
import { ranks } from './catalogue.ts'
import { subjectOf } from './makeBank.ts'
import type { Question } from './parseBank.ts'
import { makePart, type QuestionRecord } from './questionRecords.ts'
import { missingFile, readBank } from './readBank.ts'

export interface KnownQuestion extends Question {
  id: number
  subject: string
  chapterName: string
  record: QuestionRecord
}

function readQuestions(id: number, titleKey: string): KnownQuestion[] {
  const offers = ranks.flatMap(({ name: rank, banks }) => banks.map((bank) => ({ rank, bank })))
  const offer = offers.find(({ bank }) => bank.parts[id])
  const sources = offer?.bank.parts[id] ?? []
  if (!offer || missingFile(sources)) return []
  const subject = subjectOf(offer.bank)
  const text = readBank(sources)
  const { questions } = makePart({ id, text, rank: offer.rank, subject, customsScore: 0 }, titleKey)
  return questions.flatMap((record, place) => {
    const written = text.questions[place]
    return written
      ? [{ ...written, id: record.id, subject, chapterName: text.chapters[written.chapter]?.name ?? '', record }]
      : []
  })
}

/** Read once, whichever part of the back end asks first */
const read = new Map<string, KnownQuestion[]>()

export function sampleQuestions(titleKey: string) {
  /** In the bank's order; none where there is no such bank */
  function ofBank(bank: unknown): KnownQuestion[] {
    const id = Number(bank)
    const key = `${titleKey} ${id}`
    const questions = read.get(key) ?? readQuestions(id, titleKey)
    read.set(key, questions)
    return questions
  }
  // an id begins with that of its bank
  const find = (id: unknown) => ofBank(Math.floor(Number(id) / 10_000)).find((question) => question.id === Number(id))
  return { ofBank, find }
}
export type SampleQuestions = ReturnType<typeof sampleQuestions>
