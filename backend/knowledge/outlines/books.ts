/** One outline for each question bank: its examination points and knowledge points with the questions about them. */
import { type Bank, ranks } from '../../banks/catalogue.ts'
import { idsOf, subjectOf } from '../../banks/makeBank.ts'
import type { KnownQuestion, SampleQuestions } from '../../banks/questions.ts'
import { readOutline, toHtml, type WrittenPoint } from './read.ts'

/** The app's groups of ranks, and how the catalogue's ranks belong to them */
const groups: Record<string, RegExp> = {
  '船长/大副': /船长|大副/,
  '轮机长/大管轮': /轮机长|大管轮/,
  '三副/G证': /三副|GMDSS|驾驶员/,
  三管轮: /三管轮|轮机员/,
  电子电气员: /电子电气员/,
  '水手/机工': /水手|机工/,
  专业合格证: /专业合格证/,
}

/**
 * A point and its topic refer to each other, so neither can be turned into JSON as it is; routes
 * have to pick the fields they send.
 */
export interface BookPoint extends WrittenPoint {
  id: number
  html: string
  topic: BookTopic
  questions: KnownQuestion[]
}
/**
 * Its questions are those about its own key words or those of any of its points, so they can be
 * more than the points have between them.
 */
export interface BookTopic {
  id: number
  title: string
  part: number
  partName: string
  chapterName: string
  points: BookPoint[]
  questions: KnownQuestion[]
}
interface BookHead {
  id: number
  rank: string
  category: string
  subject: string
  scope: string
}
export interface Book extends BookHead {
  chapters: { id: number; chapter: string; chapter_parts: { id: number; part: string; point_count: number }[] }[]
  topics: BookTopic[]
  /** In reading order */
  points: BookPoint[]
}

/**
 * Needs only the catalogue entry, so books can be listed without reading their outlines. The scope
 * falls back to about when subName is empty.
 */
const headOf = (bank: Bank, rank: string): BookHead => ({
  id: bank.id,
  rank,
  category: rank,
  subject: subjectOf(bank),
  scope: bank.subName || bank.about,
})

function makeBook(bank: Bank, rank: string, questions: SampleQuestions): Book {
  const all = idsOf(bank).flatMap((part) => questions.ofBank(part))
  // A question belongs wherever it shares at least one key word, so it can appear under several
  // points.
  const about = (keywords: string[]) =>
    all.filter((question) => question.keywords.some((word) => keywords.includes(word)))
  const topics: BookTopic[] = []
  const points: BookPoint[] = []
  // Runs on through all chapters, as do the lengths of topics and points; starting anew in each
  // chapter would give the same id twice.
  let parts = 0

  // Chapter ids are built with 100, not 1000: the first chapter of bank 31 is 3101. bookOf
  // therefore cannot find a book from a chapter's id.
  const chapters = readOutline(Object.values(bank.parts).flat()).map(({ name: chapter, parts: written }, at) => ({
    id: bank.id * 100 + at + 1,
    chapter,
    chapter_parts: written.map(({ name, topics: inPart }) => {
      parts += 1
      // Parts, topics and points are each numbered from 1 within the book: in bank 31 the first of
      // each kind is 31001. The same number can thus mean three things, and each lookup must know
      // which kind it wants. A book has room for 999 of a kind; the next id would point to bank
      // 32.
      const part = bank.id * 1000 + parts
      // Remembered so that the part can report its own points: 4 before and 9 after give a count
      // of 5.
      const before = points.length
      for (const { title, keywords, points: texts } of inPart) {
        const topic: BookTopic = {
          id: bank.id * 1000 + topics.length + 1,
          title,
          part,
          partName: name,
          chapterName: chapter,
          points: [],
          questions: about([...keywords, ...texts.flatMap((text) => text.keywords)]),
        }
        topics.push(topic)
        for (const text of texts) {
          const point = {
            ...text,
            id: bank.id * 1000 + points.length + 1,
            html: toHtml(text.text),
            topic,
            questions: about(text.keywords),
          }
          // The same object goes into the book's list and the topic's. It must come after the id
          // is taken, since the id is the length of this list plus 1.
          points.push(point)
          topic.points.push(point)
        }
      }
      return { id: part, part: name, point_count: points.length - before }
    }),
  }))
  return { ...headOf(bank, rank), chapters, topics, points }
}

/** For a certificate that has no bank of its own: the questions are those of the third officers. */
const safety: Bank = {
  id: 901,
  name: '基本安全',
  subName: 'SOLAS公约、救生与消防',
  about: '',
  parts: { 32: ['management-a:1'] },
}

export function sampleBooks(questions: SampleQuestions) {
  const offers = [
    ...ranks.flatMap(({ name: rank, banks }) => banks.map((bank) => ({ rank, bank }))),
    { rank: '专业合格证', bank: safety },
  ]
  // Keeps each book after its first use, because making one reads its files again and compares
  // every point with the questions.
  const made = new Map<number, Book>()
  function find(id: unknown): Book | undefined {
    // Should a bank be offered under several ranks, the first offer decides the rank of its book.
    // An id that is no number becomes NaN and matches nothing.
    const offer = offers.find(({ bank }) => bank.id === Number(id))
    if (!offer) return undefined
    const book = made.get(offer.bank.id) ?? makeBook(offer.bank, offer.rank, questions)
    made.set(book.id, book)
    return book
  }
  /** Ids of topics and points begin with that of their book. */
  const bookOf = (id: unknown) => find(Math.floor(Number(id) / 1000))

  /** Many ranks read the same points: each is found once. Those that are named so come first. */
  function search(words: string): BookPoint[] {
    // Every word has to occur, in any order and regardless of case. Blank input finds nothing,
    // though an empty list of words would match every point.
    const wanted = words.toLowerCase().split(/\s+/).filter(Boolean)
    if (!wanted.length) return []
    const points = new Map<string, BookPoint>()
    // Goes through all offers, so the first search makes every book that has not been made yet. Of
    // points with the same text, the one from the earliest offer stays, and its id leads to that
    // book.
    for (const point of offers.flatMap(({ bank }) => find(bank.id)?.points ?? [])) {
      if (!points.has(point.text)) points.set(point.text, point)
    }
    const holds = (text: string) => wanted.every((word) => text.toLowerCase().includes(word))
    const found = [...points.values()].filter(({ title, text }) => holds(`${title} ${text}`))
    // Both halves keep the order in which the points were found. A point whose words are split
    // between title and text comes in the second half.
    return [...found.filter(({ title }) => holds(title)), ...found.filter(({ title }) => !holds(title))]
  }

  return {
    find,
    search,
    // Gives heads only and makes no book. An empty group lists every offer, while an unknown group
    // has no pattern and so lists none.
    ofGroup: (group: string) =>
      offers.filter(({ rank }) => !group || groups[group]?.test(rank)).map(({ bank, rank }) => headOf(bank, rank)),
    ofRank: (rank: string) => offers.filter((offer) => offer.rank === rank).flatMap(({ bank }) => find(bank.id) ?? []),
    /** A rank's own books come alone: "船长" is also a part of "沿海船长". */
    matching(rank: string, subject: string): Book[] {
      const found = offers.filter((offer) => offer.rank.includes(rank) && subjectOf(offer.bank).includes(subject))
      const own = found.filter((offer) => offer.rank === rank)
      return (own.length ? own : found).flatMap(({ bank }) => find(bank.id) ?? [])
    },
    /** The book with the questions of a bank's part. */
    ofBank: (part: number) => find(offers.find(({ bank }) => bank.parts[part])?.bank.id),
    topic: (id: unknown) => bookOf(id)?.topics.find((topic) => topic.id === Number(id)),
    // The part's leading digits give the book, and the full number then selects the topics: 31002
    // looks in book 31 for those of its second part. An unknown part gives an empty list.
    topicsOf: (part: unknown) => bookOf(part)?.topics.filter((topic) => topic.part === Number(part)) ?? [],
    point: (id: unknown) => bookOf(id)?.points.find((point) => point.id === Number(id)),
    bookOf,
  }
}
