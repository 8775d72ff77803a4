/** What the decks of questions have in common: their run, what is heard, what is said, and how that is kept. */
import { computed, watch } from 'vue'
import { type ScoreRequest, scoreSpeech } from '@/common/speechScoring'
import { provideCardTools, useQuestionPictures } from '@/features/answering'
import type { DeckRow } from './decks'
import { markSpoken } from './marks'
import { SPOKEN_TYPES } from './scores'
import type { EnglishCard } from './types'
import { type Sounds, useSounds } from './useSounds'
import { useSpeaking } from './useSpeaking'
import { type SpokenRunOptions, useSpokenRun } from './useSpokenRun'

interface SpokenDeckOptions extends SpokenRunOptions {
  /** What a recording is scored by; without it nobody judges what was said */
  request?: (card: EnglishCard) => ScoreRequest
  /** What has to be cleared besides the chapter when it starts over. False where that is refused */
  clear?: () => Promise<boolean>
}

/** `frame` and `bar` are what `DeckFrame` and `SpeakBar` are told. */
export function useSpokenDeck(row: DeckRow, { request, clear, ...options }: SpokenDeckOptions = {}) {
  const run = useSpokenRun(options)
  const { deck, chapter, mode, reviews, movesOn, resetExe } = run
  const isHeard = options.path === 'heard'

  const sounds: Sounds = useSounds(row, () => speaking.isRecording())
  const speaking = useSpeaking<EnglishCard>({
    row,
    sounds: () => sounds,
    refuse(card) {
      if (reviews) return '此类型不可录音'
      const isChosen = card.options.length + card.parts.length && !SPOKEN_TYPES.includes(card.type)
      return mode === 'collection' && isChosen ? '此类型试题不可录音' : undefined
    },
    async deliver(card, { sound }, signal) {
      const score = request && (await scoreSpeech(sound, request(card)))
      signal.throwIfAborted()
      markSpoken(chapter, card.id)
      chapter.save({
        questionId: card.id,
        place: run.placeOf(card.id),
        answer: score ? JSON.stringify(score) : '',
        score: isHeard || !score ? '0' : score.overall,
        errNum: isHeard ? 1 : 0,
      })
      return score
    },
  })
  watch(run.nextSounds, sounds.prepare, { immediate: true })
  deck.onLeave(() => {
    sounds.stop()
    speaking.leave()
  })
  provideCardTools(useQuestionPictures(false))

  const reset = resetExe && (() => speaking.startOver(async () => (!clear || (await clear())) && (await resetExe())))

  const frame = computed(() => ({
    row,
    reviews,
    deck,
    slots: run.slots.value,
    reset,
    collected: deck.current.value?.collected,
    collecting: run.collecting.value,
    movesOn: movesOn.value,
    'onUpdate:movesOn': (on: boolean) => {
      movesOn.value = on
    },
    onCollect: run.collectQue,
    onOpen: run.open,
  }))
  const bar = computed(() => ({
    row,
    card: deck.current.value,
    place: deck.index.value,
    total: deck.total.value,
    speaking,
    sounds,
    onMove: deck.moveTo,
  }))
  return { run, sounds, speaking, frame, bar }
}
