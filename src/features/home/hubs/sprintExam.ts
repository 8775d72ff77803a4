/** What the two exams over a sprint paper are opened with. */
import type { SelectedBank } from '@/features/banks'
import type { PaperStandard } from '@/features/exams'
import type { QueryValues } from '@/platform/pageStack'

/** A fixed set of questions of the bank, as its content brings it. */
export interface SprintPaper {
  title: string
  sub_title: string
  /** The part of the bank that its questions come from */
  content_id: number | string
  questions: (number | string)[]
}

export interface SprintCategory {
  category: string
  list?: SprintPaper[]
}

/** Holds for a paper of which the bank tells nothing */
const usual = { duration: 60, customs_score: 80, total_score: 100, apply_object: '' }

interface Opened {
  bank: SelectedBank
  paper: SprintPaper
  standard?: PaperStandard
  /** The title that the hub was opened with */
  name?: string
}

function shared({ paper, standard }: Opened): QueryValues {
  const { duration, customs_score, total_score } = standard ?? usual
  return {
    num: paper.questions.length,
    duration: duration * 60,
    paperId: standard?.contents ?? paper.content_id,
    customs_score,
    total_score,
    pageType: 'chongci',
  }
}

/** Answers, mistakes and history go to the bank itself, whichever of its parts the questions come from. */
export const mockQuery = (opened: Opened): QueryValues => ({
  content: opened.paper.content_id,
  questionType: 1,
  ...shared(opened),
  name: opened.name ?? opened.bank.title,
  id: opened.bank.contentsId,
})

export const roomQuery = (opened: Opened): QueryValues => ({
  id: opened.paper.content_id,
  ...shared(opened),
  name: opened.bank.title.split('-')[1],
  apply_object: (opened.standard ?? usual).apply_object,
  storageId: opened.bank.contentsId,
})
