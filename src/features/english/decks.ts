/**
 * The six screens that are a deck of cards with sound and a microphone: all that differs beyond their cards.
 *
 * A screen of questions hands its row to `useSpokenDeck`, and draws its card in a `DeckFrame` with a `SpeakBar`. Words and
 * the timed test have cards of another kind: they take `useSounds` and `useSpeaking` by themselves.
 */

/** What a sound answers instead of being heard. A sound without `busy` takes the place of the one that plays. */
interface SoundRule {
  none?: string
  recording?: string
  busy?: string
  error: string
}

export interface DeckRow {
  /** A recording is scored as soon as it ends, or waits until the user sends it */
  speaks?: 'at once' | 'when sent'
  /** Said instead of recording while a sound plays */
  playing: string
  /** The question's sounds; those of its parts, options and tips; the user's own voice */
  sounds: Record<'question' | 'part' | 'own', SoundRule>
  /** The grid of all cards, and whether it counts them. Without it the cards are only turned over */
  grid?: { counts: boolean }
  /** Offers to move on by itself after a right letter */
  movesOn?: true
}

const broken = '音频状态异常，无法播放'
const odd = '音频异常'
const none = '暂无音频'
const recording = '录音中，暂不可播放'
const taken = '音频占用中'

const readAloud: Pick<DeckRow, 'speaks' | 'playing' | 'sounds'> = {
  speaks: 'at once',
  playing: '播放中，暂不可录音',
  sounds: {
    question: { none, recording, busy: '暂不可播放', error: broken },
    part: { none, recording, error: broken },
    own: { recording, busy: '暂不可播放', error: broken },
  },
}

export const decks = {
  words: readAloud,
  follow: { ...readAloud, grid: { counts: true } },
  interview: {
    speaks: 'when sent',
    playing: '播放中，暂不可录音',
    sounds: {
      question: { none, recording, error: broken },
      // the model answer may be heard while one speaks
      part: { none, error: broken },
      own: { recording: '录音中，暂无法播放', error: broken },
    },
    grid: { counts: true },
  },
  listen: {
    playing: '',
    sounds: {
      question: { none, busy: taken, error: odd },
      part: { none, busy: taken, error: odd },
      own: { error: odd },
    },
    grid: { counts: false },
    movesOn: true,
  },
  talk: {
    speaks: 'at once',
    playing: '播放中，暂不可录音',
    sounds: {
      question: { none, recording, busy: taken, error: odd },
      part: { none, recording, error: odd },
      own: { recording, busy: taken, error: odd },
    },
    grid: { counts: false },
    movesOn: true,
  },
  mock: {
    speaks: 'when sent',
    playing: '播放中，暂无法录音',
    sounds: {
      question: { none, recording, busy: taken, error: broken },
      part: { none, recording, busy: taken, error: broken },
      own: { busy: taken, error: broken },
    },
  },
} satisfies Record<string, DeckRow>
