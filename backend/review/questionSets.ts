/** Sets of related questions: how far each user is in them. They are practised at the addresses of the English chapters. */
import type { Account } from '../shared/accounts.ts'
import { type Call, refused } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/** How far a user is in a set, as the app sent it last */
interface Schedule {
  answerData: string
  errAnswer: string
  currIndex: number
}
const schedules = stored('schedules of sets', () => new Map<string, Schedule>())
/** Both the practices of the sets and their runs */
const practices = stored('practices of sets', () => new Map<number, string>())

/** The number of a set of related questions is this and that of its bank. */
export const FIRST_SET = 900_000
export const isSet = (id: unknown) => Number(id) > FIRST_SET && Number(id) < FIRST_SET + 10_000

const keyOf = (account: Account | undefined, set: unknown) => `${account?.id} ${set}`

export const scheduleOfSet = (account: Account | undefined, set: unknown) => schedules.get(keyOf(account, set))
export const forgetSet = (account: Account, set: unknown) => schedules.delete(keyOf(account, set))

export const practiceOfSet = (account: Account, set: unknown) =>
  [...practices].find(([, practice]) => practice === keyOf(account, set))?.[0]

function begin(what: string): number {
  const id = FIRST_SET + practices.size + 1
  practices.set(id, what)
  return id
}
export const practiseSet = (account: Account, set: unknown) => begin(keyOf(account, set))
/** Nothing where what is to be run is no practice of a set. */
export const runSet = (practice: unknown) => (practices.has(Number(practice)) ? begin(`run of ${practice}`) : undefined)

export function saveSet(account: Account, { contentsId, userExerciseId, ...sent }: Call['body']) {
  if (!practices.has(Number(userExerciseId))) return refused('练习记录不存在')
  const { answerData, errAnswer, currIndex } = sent
  schedules.set(keyOf(account, contentsId), { answerData, errAnswer, currIndex })
  return { code: 200, msg: '操作成功' }
}
