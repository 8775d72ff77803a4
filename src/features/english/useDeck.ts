/** Cards by their places, fetched in pages of ten around the one that is shown. */
import { computed, ref, shallowRef, watch } from 'vue'
import { together } from '@/components/list-state/useRecord'
import { onPage } from '@/platform/page'

const PAGE = 10

export interface DeckPage<Card> {
  /** From the place on that was asked for */
  cards: Card[]
  /** Of the whole list, where the reply tells */
  total?: number
}

interface DeckOptions<Card> {
  load: (offset: number) => Promise<DeckPage<Card>>
  /** What the opener counted */
  total?: number
  /** The whole list comes at once */
  whole?: boolean
  /** What the cards belong to, where that comes along from another page: without it there are none, and none are asked for */
  of?: number | string
}

export function useDeck<Card extends { id: number }>(options: DeckOptions<Card>) {
  const { load, total: counted = 0, whole } = options
  const cards = shallowRef<(Card | undefined)[]>([])
  const index = ref(0)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  /** First places of pages that could not be had */
  const missing = ref<ReadonlySet<number>>(new Set())
  const current = computed(() => cards.value[index.value])
  const total = computed(() => cards.value.length)

  const fetching = new Map<number, Promise<void>>()
  const leaveListeners = new Set<() => void>()
  let isGone = false
  /** Grows when the list starts over: what was asked for before is of no use then */
  let round = 0
  onPage('unload', () => {
    isGone = true
  })

  const pageOf = (place: number) => (whole ? 0 : Math.floor(place / PAGE) * PAGE)

  function setTotal(length: number) {
    if (length === cards.value.length) return
    cards.value = Array.from({ length }, (_, place) => cards.value[place])
    index.value = Math.max(0, Math.min(index.value, length - 1))
  }

  function put(offset: number, page: DeckPage<Card>) {
    const end = offset + page.cards.length
    // a page that isn't full is the last one
    setTotal(page.total ?? (page.cards.length < PAGE ? end : Math.max(total.value, end)))
    cards.value = cards.value.map((card, place) => page.cards[place - offset] ?? card)
  }

  async function fetchPage(offset: number) {
    const asked = round
    const page = await load(offset)
    if (!isGone && asked === round) put(offset, page)
  }

  /** Fetches the page of a place, also one that is there already. One request at a time for each page. */
  function reload(place = index.value): Promise<void> {
    const offset = pageOf(place)
    const known = fetching.get(offset)
    if (known) return known
    const request = fetchPage(offset).finally(() => {
      if (fetching.get(offset) === request) fetching.delete(offset)
    })
    fetching.set(offset, request)
    return request
  }

  async function need(place: number) {
    if (!(place in cards.value) || cards.value[place] || missing.value.has(pageOf(place))) return
    const asked = round
    await reload(place).catch((error) => console.error(`card ${place + 1}`, error))
    if (asked === round && !cards.value[place]) missing.value = new Set([...missing.value, pageOf(place)])
  }

  const needAround = (place: number) => {
    for (const near of [place, place + 1, place - 1]) void need(near)
  }
  watch(index, needAround)

  /** `start` says where to begin, from 0, and may take as long as the first page. */
  async function open(start: Promise<number> | number = 0) {
    if ('of' in options && !options.of) {
      state.value = 'ready'
      return
    }
    state.value = 'loading'
    round++
    fetching.clear()
    missing.value = new Set()
    cards.value = Array.from({ length: counted })
    try {
      const [place] = await together(start, reload(0))
      if (isGone) return
      index.value = Math.max(0, Math.min(place, total.value - 1))
      needAround(index.value)
      state.value = 'ready'
    } catch (error) {
      if (isGone) return
      console.error(error)
      failure.value = error
      state.value = 'failed'
    }
  }

  /** However the user moves, the card that is left is left in one way. */
  function moveTo(place: number) {
    if (place === index.value || !(place in cards.value)) return
    for (const listener of leaveListeners) listener()
    index.value = place
  }

  return {
    cards,
    index,
    current,
    total,
    state,
    failure,
    missing,
    pageOf,
    open,
    reload,
    moveTo,
    /** Called before another card is shown */
    onLeave: (listener: () => void) => leaveListeners.add(listener),
    /** Asks again for the card of a place after a failure */
    retry(place: number) {
      missing.value = new Set([...missing.value].filter((offset) => offset !== pageOf(place)))
      void need(place)
    },
    /** Changes what is known of a card, wherever it stands now */
    patch(id: number, changes: Partial<Card>) {
      cards.value = cards.value.map((card) => (card?.id === id ? { ...card, ...changes } : card))
    },
    /** Takes a card off the list; those behind it move up */
    remove(id: number) {
      const place = cards.value.findIndex((card) => card?.id === id)
      if (place < 0) return
      for (const listener of leaveListeners) listener()
      cards.value = cards.value.toSpliced(place, 1)
      const next = place < index.value ? index.value - 1 : index.value
      index.value = Math.max(0, Math.min(next, total.value - 1))
      // pages begin elsewhere now
      round++
      fetching.clear()
      needAround(index.value)
    },
  }
}

export type Deck<Card extends { id: number }> = ReturnType<typeof useDeck<Card>>
