/** The sprint set of a bank, and how far each user is in it. */

import { isInSprintSet } from '../banks/questionRecords.ts'
import type { SampleQuestions } from '../banks/questions.ts'
import type { Account } from '../shared/accounts.ts'
import type { Call } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/** As the app sent it */
interface Schedule {
  answerData: string
  errAnswer: string
  currIndex: number
}
const schedules = stored('schedules', () => new Map<string, Schedule>())

export const sprintSet = (questions: SampleQuestions, bank: unknown) =>
  questions.ofBank(bank).filter(({ record }) => isInSprintSet(record))

export const sprintSchedule = ({ id }: Account, bank: unknown) => schedules.get(`${id} ${bank}`)

export function saveSprint({ id }: Account, { contentsId, answerData, errAnswer, currIndex }: Call['body']) {
  schedules.set(`${id} ${contentsId}`, { answerData, errAnswer, currIndex })
  return { code: 200, msg: '操作成功' }
}
