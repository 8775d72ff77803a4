/**
 * What the cards share, and what they ask of their screen. It all concerns the current question. A screen without one
 * of the tools, such as an exam, draws no button for it.
 */
import { type InjectionKey, inject, provide } from 'vue'
import type { useQuestionPictures } from './useQuestionPictures'

interface CardTools extends ReturnType<typeof useQuestionPictures> {
  /** In English banks words can be tapped; the one tapped last stays marked wherever it stands */
  words?: { readonly chosen: string; lookUp: (word: string) => void }
  translate?: (title: string, options?: { option: string; value: string }[]) => void
  /** Reports an error in the question */
  doCorrect?: () => void
  /** Opens the choice of a difficulty mark */
  ndbjHandel?: () => void
  /** Writes a note, or changes the one that is there */
  editNote?: () => void
}

const key: InjectionKey<CardTools> = Symbol('card tools')

export const provideCardTools = (tools: CardTools) => provide(key, tools)

export function useCardTools(): CardTools {
  const tools = inject(key)
  if (!tools) throw new Error('a question card outside of its screen')
  return tools
}
