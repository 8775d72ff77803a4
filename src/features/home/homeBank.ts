/** The selected bank as the home tab shows it and hands it on to the pages that practise it. */
import { answeredCounts, chaptersOf, type SelectedBank, splitTitle, subjectOf } from '@/features/banks'
import type { QuestionBankData } from '@/store'

/** What an examination of this bank asks for. */
export interface Paper {
  name: string
  customs_score: number
  total_score: number
  /** The bank's id */
  contents: number | string
}

export interface HomeBank {
  /** None while no bank is selected; the texts are then empty and the counts 0 */
  contentsId?: string
  contentsName: string
  superTitle: string
  rank: string
  subject: string
  /** The subject as the exam-outline books call it */
  bookSubject: string
  totalNum: number
  answerNum: number
  simplifyAnswerNum: number
  haveChapter: boolean
  test_paper?: Paper
}

export function bankTitle(title: string) {
  const { rank, name } = splitTitle(title)
  const parts = name.split('-')
  return { superTitle: parts.join(''), rank, subject: subjectOf(name), bookSubject: subjectOf(parts[0] ?? '') }
}

type Extra = QuestionBankData['extra_data']

/** Of the stored choice, what the loaded bank holds besides its questions, and the answers to its `questions`. */
export function homeBank(
  selected: SelectedBank | undefined,
  loaded: Extra | undefined,
  answers: Record<string, unknown>,
  questions?: readonly number[],
): HomeBank {
  const { title = '', contentsId = '', qnum = 0 } = selected ?? {}
  const papers: Paper[] = loaded?.papers ?? []
  return {
    contentsId: title ? contentsId : undefined,
    contentsName: title,
    ...bankTitle(title),
    totalNum: title ? qnum : 0,
    ...answeredCounts(answers, questions),
    haveChapter: !loaded || chaptersOf(String(contentsId), loaded).length > 0,
    test_paper: papers.find((paper) => String(paper.contents) === String(contentsId)),
  }
}

/** The frequent questions that the bank's own sprint set names; null where it has none. */
export function highFrequency({ rank, subject }: HomeBank, { simplifys }: Extra): unknown {
  const sets: Record<string, unknown>[] = simplifys ?? []
  return sets.find((set) => set.rank === rank && set.subject === subject)?.high_frequency || null
}
