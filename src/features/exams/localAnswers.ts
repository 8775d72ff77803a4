/** Exams over the downloaded bank: composed, kept and scored on the phone, without any network. */
import { parseList } from '@/common/json'
import { paperStorage } from '@/common/paperStorage'
import { changeRecord, readIds } from '@/common/recordStorage'
import type { QueryValues } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import type { QuestionBankData } from '@/store'
import { composePaper, type PaperQuestion } from './composePaper'
import type { ExamRequest } from './examQuery'
import { loadedBank } from './paperStandard'
import { addHistory, applyAnswer, buildResult, mergeMistakes, newSheet } from './sheet'
import type { AnswerStore, ExamAnswerSheet, ExamResult } from './types'

const SHEET = 'testOfflineExam'
/** The paper of an exam until it is handed in: with its sheet it can go on after the app was killed */
const RUNNING = 'runningExam'

interface RunningExam {
  /** What was asked for. All listed papers of a bank are opened alike, and differ by their lists alone */
  asked: { request: ExamRequest; listed: unknown[] }
  paper: { id: number; points?: number }[]
}

/** Taken again, an exam asks for as many questions as it had, which may be fewer than it asked for at first. */
const textOf = ({ request, listed }: RunningExam['asked']) => JSON.stringify([{ ...request, num: 0 }, listed])

/** The paper that was broken off, as far as it is the same exam and the bank still has all its questions. */
function brokenOff(running: RunningExam | null, asked: RunningExam['asked'], bank: QuestionBankData): PaperQuestion[] {
  if (!running || textOf(running.asked) !== textOf(asked)) return []
  const byId = new Map(bank.results[asked.request.part]?.map((question) => [question.id, question]))
  const paper = running.paper.flatMap(({ id, points }) => {
    const question = byId.get(id)
    return question ? [{ question, points }] : []
  })
  return paper.length === running.paper.length ? paper : []
}

/** `describe` makes the query of the page that follows the hand-in. */
export function localAnswers(
  request: ExamRequest,
  describe: (result: ExamResult, answered: number) => QueryValues,
): AnswerStore {
  const { storageId, duration, total, passMark, paperId } = request
  let paper: PaperQuestion[] = []
  let sheet = newSheet([])
  const storage = () => new paperStorage(storageId)

  function keep(left: number) {
    sheet = { ...sheet, consumTime: duration - left }
    storage().setItem(SHEET, sheet)
  }

  return {
    async open() {
      const bank = loadedBank()
      if (!bank?.results[request.part] || !storageId) {
        toast('请先选择有效的题库')
        return undefined
      }
      const listed = request.kind === 'listed' ? parseList(getStorage('chongciQuestions')) : []
      const asked = { request, listed }
      paper = brokenOff(storage().getItem<RunningExam>(RUNNING), asked, bank)
      const resumed = paper.length > 0
      if (!resumed) {
        paper = composePaper(bank, request, listed)
        if (!paper.length) {
          toast('暂无符合条件的冲刺题目')
          return undefined
        }
        const ids = paper.map(({ question }) => question.id)
        sheet = newSheet(ids, ['normal', 'quick'].includes(request.kind) ? 0 : Date.now())
        storage().setItem(SHEET, sheet)
        const places = paper.map(({ question, points }) => ({ id: question.id, points }))
        storage().setItem(RUNNING, { asked, paper: places } satisfies RunningExam)
      } else sheet = storage().getItem<ExamAnswerSheet>(SHEET, sheet)

      const { userAnswers: answers, consumTime } = sheet
      const questions = paper.map(({ question }) => question)
      return {
        questions,
        slots: questions,
        answers,
        duration,
        left: duration - consumTime,
        place: Math.max(
          0,
          questions.findIndex(({ id }) => !(id in answers)),
        ),
        resumed,
      }
    },

    save(question, answer, left) {
      const own = paper.find((place) => place.question.id === question.id)?.points
      sheet = applyAnswer(sheet, question, answer, own ?? total / paper.length)
      keep(left)
    },
    keepTime: keep,

    async handIn(left) {
      const now = Date.now()
      sheet = { ...sheet, consumTime: duration - left }
      const result = buildResult(sheet, { totalCount: paper.length, passMark, total }, now)
      const own = storage()
      own.setItem(SHEET, sheet)
      own.setItem('simulationErrorIds', mergeMistakes(readIds(own, 'simulationErrorIds'), result))
      // wrong again: among the mistakes they are to be practised anew
      changeRecord(own, (record) => {
        for (const id of result.errorQuestionIds) delete record.myErrorAnswers?.[id]
        return record
      })
      own.setItem('examHistory', addHistory(parseList(own.getItem('examHistory')), result, paperId, now))
      own.removeItem(RUNNING)
      return describe(result, Object.keys(sheet.userAnswers).length)
    },
  }
}
