/** Teachers, their classes and who is in them: what both sides of the classes stand on. */
import { randomInt } from 'node:crypto'
import { type Account, whenDeleted } from '../shared/accounts.ts'
import { type Call, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

export interface Teacher {
  id: number
  user: number
  name: string
  phone: string
  school: string
  subject: string
  /** The number of the identity card */
  subject_leader_card: string
}

export interface SchoolClass {
  id: number
  teacher: Teacher
  name: string
  /** By which students find the class */
  no: string
  is_verify: boolean
  school: string
  major: string
  subject: string
  creation: string
}

export const WAITING = 0
export const JOINED = 1
export const REFUSED = 2

export interface Membership {
  id: number
  user: number
  class: SchoolClass
  /** As the student is called in this class */
  name: string
  no: string
  phone: string
  status: typeof WAITING | typeof JOINED | typeof REFUSED
  creation: string
}

export const teachers = stored('teachers', () => new Map<number, Teacher>())
export const classes = stored('classes', () => new Map<number, SchoolClass>())
export const memberships = stored('memberships', () => new Map<number, Membership>())

/** A teacher who leaves takes the classes along. */
whenDeleted(({ id: user }) => {
  for (const [id, { user: student, class: joined }] of memberships)
    if (student === user || joined.teacher.user === user) memberships.delete(id)
  for (const [id, { teacher }] of classes) if (teacher.user === user) classes.delete(id)
  for (const [id, teacher] of teachers) if (teacher.user === user) teachers.delete(id)
})

/** Adds a record under the next id; ids of deleted ones aren't given again. */
const lastIds = stored('last ids of the classes', () => new Map<string, number>())
export function add<Row extends { id: number }>(kind: string, rows: Map<number, Row>, row: Omit<Row, 'id'>): Row {
  const id = (lastIds.get(kind) ?? 10) + 1
  lastIds.set(kind, id)
  const added = { ...row, id } as Row
  rows.set(id, added)
  return added
}

export const timeText = (time = Date.now()) => new Date(time).toLocaleString('sv-SE')

export function freshCode(): string {
  const code = String(randomInt(100_000, 1_000_000))
  return [...classes.values()].some(({ no }) => no === code) ? freshCode() : code
}

export const teacherOf = (account: Account) => [...teachers.values()].find(({ user }) => user === account.id)
export const classesOf = (teacher?: Teacher) => [...classes.values()].filter((one) => one.teacher === teacher)
export const isOwner = (account: Account, { teacher }: SchoolClass) => teacher.user === account.id

export const membersOf = (id: number) =>
  [...memberships.values()].filter((member) => member.class.id === id && member.status === JOINED)

/** Whether the user has been admitted to one of these classes. */
export const isIn = (account: Account, ids: readonly number[]) =>
  ids.some((id) => membersOf(id).some(({ user }) => user === account.id))

/** A refusal that the app shows as it is. */
export const no = (msg: string) => refused(msg, 99999)

/** A handler for teachers alone. */
export const asTeacher = (handler: (call: Call & { account: Account; teacher: Teacher }) => unknown) =>
  signedIn((call) => {
    const teacher = teacherOf(call.account)
    return teacher ? handler({ ...call, teacher }) : no('请先完成老师认证')
  })
