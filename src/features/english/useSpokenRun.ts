/** Listening and conversation: one run through a chapter, through what was collected, or through a test that is over. */
import { computed, ref } from 'vue'
import { accepted, attempt } from '@/common/ajax'
import { stay, useSubmitOnce } from '@/common/submitOnce'
import { together } from '@/components/list-state/useRecord'
import { usePageQuery } from '@/platform/page'
import { getStorage } from '@/platform/storage'
import { getChapterPage, getCollectionPage, getQuestionIds, getTestErrors, getTestReview, toggleCollected } from './api'
import { isRight, reviewStatus, statusOf, withLetter } from './marks'
import { readQuestion } from './questions'
import type { EnglishCard, EnglishPart, EnglishQuestion } from './types'
import { type ChapterOptions, useChapter } from './useChapter'
import { type DeckPage, useDeck } from './useDeck'

type Query = ReturnType<typeof usePageQuery>

interface Reply {
  questions?: EnglishQuestion[] | null
  total?: number | null
  ids?: number[]
}

interface Mode {
  load: (query: Query, offset: number) => Promise<Reply>
  /** The test is over: the right letters are shown, and nothing is answered */
  reviews?: true
  /** All at once, with titles that are not enciphered */
  whole?: true
}

const modes = {
  chapter: {
    async load({ content = '' }, offset) {
      const { data, total } = accepted(await getChapterPage(content, offset))
      return { questions: data, total }
    },
  },
  collection: {
    async load({ content, action }, offset) {
      const { data } = accepted(await getCollectionPage({ content_id: content, action, offset }))
      return { questions: data?.results, total: data?.count, ids: data?.questions }
    },
  },
  lookBack: {
    async load({ testId = '' }) {
      const { data } = accepted(await getTestReview(testId))
      return { questions: data?.results, total: data?.results?.length ?? 0 }
    },
    reviews: true,
    whole: true,
  },
  viewError: {
    async load({ testId = '' }, offset) {
      return { questions: accepted(await getTestErrors(testId, offset)).data }
    },
    reviews: true,
  },
} satisfies Record<string, Mode>

function modeOf({ pageType, collectionType }: Query): keyof typeof modes {
  if (pageType === 'lookBack' || pageType === 'viewError') return pageType
  return collectionType === 'collection' ? 'collection' : 'chapter'
}

export interface SpokenRunOptions extends Pick<ChapterOptions, 'path' | 'fresh'> {
  /** The page's own, where it has other names for its values */
  query?: Query
  /** Begins at the first card, however far the user was */
  fromStart?: boolean
  /** What is collected no more leaves its collection at once, instead of keeping its card */
  drops?: boolean
}

export function useSpokenRun({ query = usePageQuery(), fromStart, drops, ...options }: SpokenRunOptions = {}) {
  const name = modeOf(query)
  const mode: Mode = modes[name]
  const chapter = useChapter(query.content ?? '', { collection: name !== 'chapter', ...options })
  const movesOn = ref(getStorage('autoTzFlag') === true)
  /** Of the whole list, whose cards come page by page */
  const ids = ref<number[]>([])

  /** Cards that stay though they are collected no more: the back end counts without them */
  const kept = new Set<number>()

  async function load(offset: number): Promise<DeckPage<EnglishCard>> {
    if (!offset) kept.clear()
    const before = deck.cards.value.slice(0, offset).filter((card) => card && kept.has(card.id)).length
    const { questions, total, ids: all } = await mode.load(query, offset - before)
    if (all && !kept.size) ids.value = all
    const cards = (questions ?? []).map((question) => readQuestion(question, { plain: mode.whole }))
    return { cards, total: typeof total === 'number' ? total + kept.size : undefined }
  }
  // a collection is the user's own, also without a chapter
  const belonging = name === 'collection' ? {} : { of: mode.reviews ? query.testId : query.content }
  const deck = useDeck<EnglishCard>({ load, total: Number(query.num) || 0, whole: mode.whole, ...belonging })

  async function findPlace(): Promise<number> {
    if (name !== 'chapter' || !query.content) return 0
    const [place, list] = await together(chapter.open(), getQuestionIds(query.content))
    ids.value = list.data ?? []
    return fromStart ? 0 : place
  }
  const open = () => deck.open(findPlace())
  open()

  const slots = computed(() =>
    mode.reviews
      ? deck.cards.value.map((card, place) => ({ id: card?.id ?? -place, status: card ? reviewStatus(card) : 4 }))
      : ids.value.map((id) => ({ id, status: statusOf(id, chapter.answers, chapter.wrong) })),
  )

  const placeOf = (id: number) => deck.cards.value.findIndex((card) => card?.id === id)

  /** Judges a tap on an option and keeps it. What is answered stays so until the chapter is started over. */
  function selectOption(card: EnglishCard, letter: string, part?: EnglishPart) {
    const { answers, wrong } = chapter
    const answer = mode.reviews ? undefined : withLetter(answers, card, letter, part)
    if (!answer) return
    const right = isRight(letter, part ?? card)
    answers[card.id] = answer
    if (!right) wrong[card.id] = part ? { ...(wrong[card.id] as object), [part.id]: letter } : letter
    if (name === 'chapter') {
      if (!right) chapter.saveWrong((part ?? card).id, letter)
      chapter.save({
        questionId: card.id,
        place: placeOf(card.id),
        answer: part ? JSON.stringify(answer) : letter,
        score: '0',
        errNum: right ? 0 : 1,
      })
    }
    if (right && !part && movesOn.value) deck.moveTo(deck.index.value + 1)
  }

  const { busy: collecting, submit: collectQue } = useSubmitOnce(async () => {
    const card = deck.current.value
    if (!card) return false
    const isIn = name === 'collection' ? !kept.has(card.id) : Boolean(card.collected)
    let reply = await attempt(toggleCollected(card.id))
    // it had been as wanted: an earlier answer got lost
    if (reply && (reply.data === 1) === isIn) reply = await attempt(toggleCollected(card.id))
    if (!reply) return false
    const collected = reply.data === 1
    const leaves = name === 'collection' && !collected
    if (leaves && drops) {
      ids.value = ids.value.filter((id) => id !== card.id)
      deck.remove(card.id)
    } else {
      if (leaves) kept.add(card.id)
      else kept.delete(card.id)
      deck.patch(card.id, { collected })
    }
    return stay(collected ? '收藏成功' : '取消收藏成功')
  })

  async function resetExe(): Promise<boolean> {
    if (!(await chapter.reset())) return false
    await deck.open()
    return true
  }

  /** The card that is shown, and the one that mostly follows */
  const nextSounds = computed(() =>
    [0, 1].flatMap((step) => deck.cards.value[deck.index.value + step]?.sounds ?? []).filter(Boolean),
  )

  return {
    query,
    nextSounds,
    /** `chapter`, `collection`, `lookBack` or `viewError` */
    mode: name,
    reviews: Boolean(mode.reviews),
    deck,
    chapter,
    slots,
    movesOn,
    open,
    placeOf,
    answerOf: ({ id, stored }: EnglishCard) => (mode.reviews ? (stored.letter ?? stored.parts) : chapter.answers[id]),
    selectOption,
    collecting,
    collectQue,
    /** Only a chapter can be started over */
    resetExe: name === 'chapter' ? resetExe : undefined,
  }
}
