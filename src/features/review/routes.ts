/** The ways to what the user keeps of a bank, and to help with a question. */
import { openPage, redirectPage } from '@/platform/pageStack'

export const routes = {
  mistakes: '/pages/exercise/my-errors/my-errors',
  notes: '/pages/exercise/exercise-note/exercise-note',
  breakings: '/pages/exercise/my-errors/breaking/breaking',
  breakingRequest: '/pages/exercise/my-errors/question-breaking/question-breaking',
  noteEditor: '/pages/exercise/exercise-note/add-exercise/add-exercises',
  errorReport: '/pages/exercise/error-correction/error-correction',
  runSummary: '/pages/exercise/back-question/back-question',
} as const

/** Wrong, collected and hidden questions. */
export const openMistakes = (bank?: string) => openPage(routes.mistakes, { type: 'error', id: bank })
export const openNotes = (bank?: string) => openPage(routes.notes, { contentsId: bank })
/** The questions that the user has handed to the AI. */
export const openBreakings = () => openPage(routes.breakings)
/** Hands the AI a question. */
export const openBreakingRequest = (question: number) => openPage(routes.breakingRequest, { id: question })

interface Note {
  question: { id: number }
  /** None for a new one */
  noteId?: number | string
  /** The bank whose notes it belongs to */
  bank?: string
}
export const openNoteEditor = ({ question, noteId, bank }: Note) =>
  openPage(routes.noteEditor, { id: question.id, noteId, contentsId: bank, question: JSON.stringify(question) })

export const openErrorReport = (question?: number) => openPage(routes.errorReport, { id: question })

interface Run {
  list?: string
  bank?: string
  chapter?: string
  section?: string
  title?: string
  subject: string
  count: number
  hidden?: string
}

/** What a run came to takes the place of its questions. */
export const openRunSummary = ({ list, bank, chapter, section, title, subject, count, hidden }: Run) =>
  redirectPage(routes.runSummary, {
    id: bank,
    nodeId: section,
    zhangjieId: chapter,
    name: title,
    num: count,
    pageType: list,
    hidnum: hidden,
    subject,
  })
