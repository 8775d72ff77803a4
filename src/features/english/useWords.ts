/** The words of a list, or a single one, to be heard, said and scored. */
import { computed, reactive, watch } from 'vue'
import { attempt, done } from '@/common/ajax'
import { readList } from '@/common/listReply'
import { SOON } from '@/common/sendQueue'
import { readingRequest, type SpeechScoreResult, scoreSpeech } from '@/common/speechScoring'
import { stay, useSubmitOnce } from '@/common/submitOnce'
import { decks } from './decks'
import type { WordListName } from './entries'
import { readAnswer } from './questions'
import { type Deck, useDeck } from './useDeck'
import { useSounds } from './useSounds'
import { useSpeaking } from './useSpeaking'
import * as api from './wordApi'
import { WORD_PAGE, wordPage } from './wordPages'

export interface WordCard extends Omit<api.WordRecord, 'answer'> {
  /** From an earlier visit */
  score?: SpeechScoreResult
  hidden: boolean
  collected: boolean
}

export interface WordsQuery {
  type?: WordListName
  /** Of a single word */
  id?: string
  /** How many the opener counted */
  count: number
}

const successes = {
  is_hide: ['取消隐藏成功', '隐藏成功'],
  is_collect: ['取消收藏成功', '收藏成功'],
} as const

export function useWords({ type, id, count }: WordsQuery) {
  /** Of this visit: words that were scored, and those of them that the back end has taken */
  const scored = new Set<number>()
  const practised = reactive(new Set<number>())
  const queue = api.wordScores()
  queue.onArrival = ({ word_id }) => {
    if (scored.has(word_id)) practised.add(word_id)
  }

  // a single word is opened under any name; how it stands is asked when it is shown
  const list = id ? undefined : type
  const cardOf = ({ answer, ...word }: api.WordRecord): WordCard => ({
    ...word,
    score: readAnswer(answer).score,
    hidden: list === 'hide',
    collected: list === 'collect',
  })

  /** What the user has done takes a word off its list. */
  const hasLeft: Record<WordListName, (card: WordCard) => boolean> = {
    all: ({ id, hidden }) => hidden || practised.has(id),
    learn: ({ hidden }) => hidden,
    hide: ({ hidden }) => !hidden,
    collect: ({ collected }) => !collected,
  }

  async function load(offset: number) {
    if (id) return { cards: readList(await api.getWord(id)).rows.map(cardOf) }
    await queue.flush(SOON)
    const others = deck.cards.value.filter((card, place) => card && (place < offset || place >= offset + WORD_PAGE))
    const before = deck.cards.value.slice(0, offset)
    const page = await wordPage({
      load: async (from) => readList(await api.getWordList({ action: type, limit: WORD_PAGE, offset: from })),
      offset,
      held: new Set(others.flatMap((card) => card?.id ?? [])),
      left: before.filter((card) => card && type && hasLeft[type](card)).length,
    })
    const cards = page.words.map(cardOf)
    if (page.ended) return { cards, total: offset + cards.length }
    return { cards, total: offset ? deck.total.value : page.total }
  }
  const deck: Deck<WordCard> = useDeck<WordCard>({ load, total: id ? 1 : count })

  const sounds = useSounds(decks.words, () => speaking.isRecording())
  const speaking = useSpeaking<WordCard>({
    row: decks.words,
    sounds: () => sounds,
    async deliver(card, { sound }, signal) {
      const score = await scoreSpeech(sound, readingRequest(card.name_en))
      signal.throwIfAborted()
      const action = type === 'all' ? 'is_learn' : 'is_review'
      scored.add(card.id)
      queue.add({ word_id: card.id, action, status: 1, answer: JSON.stringify(score) })
      return score
    },
  })
  /** The word that is shown, and the next one */
  const nextSounds = computed(() => [0, 1].flatMap((step) => deck.cards.value[deck.index.value + step]?.src_tts || []))
  watch(nextSounds, sounds.prepare, { immediate: true })
  deck.onLeave(() => {
    sounds.stop()
    speaking.leave()
  })

  const asked = new Set<number>()
  watch(deck.current, async (card) => {
    if (!card || asked.has(card.id)) return
    asked.add(card.id)
    const reply = await api.getWordState(card.id).catch(() => undefined)
    const state = reply?.results?.[0]
    // what the user has done since then is newer, also what has taken it off its list
    if (state?.is_hide === 1 && list !== 'hide') deck.patch(card.id, { hidden: true })
    if (state?.is_collect === 1 && list !== 'collect') deck.patch(card.id, { collected: true })
  })

  /** Hides or collects the word that is shown, or takes that back. Its card stays. */
  const { busy: marking, submit: toggle } = useSubmitOnce(async (action: keyof typeof successes) => {
    const card = deck.current.value
    if (!card) return false
    const reply = await attempt(api.markWord(card.id, action, !(action === 'is_hide' ? card.hidden : card.collected)))
    if (!reply?.data) return false
    const isOn = reply.data[action] === 1
    deck.patch(card.id, action === 'is_hide' ? { hidden: isOn } : { collected: isOn })
    return stay(successes[action][isOn ? 1 : 0])
  })

  /** Lets the review begin anew. */
  const reset = () =>
    speaking.startOver(async () => {
      if (!done(await api.clearReview())) return false
      scored.clear()
      practised.clear()
      asked.clear()
      await deck.open()
      return true
    })

  void deck.open()
  return {
    deck,
    sounds,
    speaking,
    marking,
    toggle,
    // what is hidden or collected is no list to work through
    reset: type === 'all' || type === 'learn' ? reset : undefined,
    ydnum: computed(() => practised.size),
    wdnum: computed(() => Math.max(0, deck.total.value - practised.size)),
  }
}
