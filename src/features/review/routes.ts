/** The ways to what the user keeps of a bank, and to help with a question. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  mistakes: '/pages/exercise/my-errors/my-errors',
  notes: '/pages/exercise/exercise-note/exercise-note',
  breakings: '/pages/exercise/my-errors/breaking/breaking',
}

/** Wrong, collected and hidden questions. */
export const openMistakes = (bank?: string) => openPage(routes.mistakes, { type: 'error', id: bank })
export const openNotes = (bank?: string) => openPage(routes.notes, { contentsId: bank })
/** The questions that the user has handed to the AI. */
export const openBreakings = () => openPage(routes.breakings)
