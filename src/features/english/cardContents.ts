/** What a question's card shows besides its options, by screen and kind. */
import type { EnglishCard } from './types'

type Kinds = readonly number[]

interface Contents {
  /** Kinds whose first and second sound can be heard */
  sounds: [first: Kinds, second: Kinds]
  /** What unfolds below a sound: the words that were heard */
  unfolds?: (card: EnglishCard) => [first: string, second: string]
  /** Kinds that are read; so is whatever has no sound */
  texts: Kinds
}

const CHOICES = [1, 2, 3, 7]

export const cardContents = {
  listen: {
    sounds: [[...CHOICES, 5, 9, 10, 11], CHOICES],
    unfolds: ({ type, title, analysis, expandTitle }) =>
      CHOICES.includes(type) ? [analysis, expandTitle] : type === 5 || type === 9 ? [title, ''] : ['', ''],
    texts: [8, 10, 11],
  },
  talk: {
    sounds: [
      [...CHOICES, 5, 9],
      [...CHOICES, 5, 9],
    ],
    unfolds: ({ title, note }) => [note || title, note || title],
    texts: [6, 8, 10],
  },
  // what is heard there is not to be read
  mock: {
    sounds: [
      [...CHOICES, 5, 9],
      [...CHOICES, 5],
    ],
    texts: [6, 8, 10],
  },
} satisfies Record<string, Contents>

export type CardScreen = keyof typeof cardContents

export function contentsOf(screen: CardScreen, card: EnglishCard) {
  const { sounds, unfolds, texts }: Contents = cardContents[screen]
  const below = unfolds?.(card) ?? ['', '']
  const heard = card.sounds
    .map((name, place) => ({ name, place, text: below[place] ?? '' }))
    .filter(({ name, place }) => name && sounds[place]?.includes(card.type))
  return { sounds: heard, hasText: texts.includes(card.type) || !heard.length }
}
