/*
 * Calls the handlers of classes and exams directly, with no server between, and checks who may see
 * and do what as students apply, are admitted and take papers. Most steps go through the same
 * routes the app uses: a class is made, students apply by its code, the teacher decides, a paper
 * is set and begun. The tests share one set of records and the sample teacher, so each registers
 * students under phone numbers of its own. Newly made classes and papers are picked as the first
 * of their list, which counts on the newest coming first.
 */
import { expect, test, vi } from 'vitest'
import { sampleQuestions } from '../banks/questions.ts'
import { exams } from '../exams/index.ts'
import { type Account, addAccount, deleteAccount, findAccount } from '../shared/accounts.ts'
import type { Routes } from '../shared/server.ts'
import { timeText } from './classRecords.ts'
import { classes } from './index.ts'

const env = { VITE_TITLE_KEY: 'SampleTitleKey16' }
const routes: Routes = Object.assign({}, ...classes(env), ...exams(env))

/** Calls an address as the app does. */
// biome-ignore lint/suspicious/noExplicitAny: replies of every kind
function call(account: Account, route: string, sent: object = {}, params: Record<string, string> = {}): any {
  // What is sent becomes the query of a GET and the body of any other method; the other one stays
  // empty.
  const [query, body] = route.startsWith('GET') ? [sent, {}] : [{}, sent]
  // An address carries text alone, so a status of 0 reaches the handler as '0', which a filter
  // doesn't take for missing.
  const texts = Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String(value)]))
  return routes[route]?.({ account, params, query: texts, body, origin: '' })
}

const CREATE_PAPER = 'POST /services/admin/teachers/create_test_teacher_paper_question/'
const PAPERS = 'GET /services/admin/teachers/teacher_paper_readonly/'
const PAPER = 'GET /services/admin/teachers/teacher_paper_readonly/:id/'
const BEGIN = 'POST /services/api/create_teacher_test/'
const STUDENTS = 'GET /services/api/teachers/student_readonly/'

const teacher = findAccount('13700000000') as Account
const certified = {
  name: '何静',
  phone: '15300000000',
  school: '长江口海事培训中心',
  subject: '航海学',
  subject_leader_card: '310101198003071234',
}

const HOUR = 60 * 60 * 1000
/**
 * Hours counted from now: -1 to 1 is open at this moment, 1 to 2 has yet to begin.
 */
const window = (from: number, to: number) => ({
  start_time: timeText(Date.now() + from * HOUR),
  end_time: timeText(Date.now() + to * HOUR),
})

/** A class of the sample teacher, with these students in it. */
function newClass(name: string, students: Account[]): number {
  // With is_verify on, those who apply below stay waiting until the teacher decides.
  call(teacher, 'POST /services/admin/teachers/create_classes/', { data: { name, is_verify: true } })
  // Classes are listed newest first, so the first is the one just made; its code is what students
  // apply with.
  const { id, no } = call(teacher, 'GET /services/api/teachers/classes_readonly/').results[0]
  for (const student of students) {
    expect(call(student, 'POST /services/api/teachers/create_student/', { data: { classes_no: no } }).code).toBe(0)
  }
  return id
}
/**
 * Gives back the code of the reply, 0 when the decision was taken. Status 1 admits, 2 refuses.
 */
const decide = (by: Account, ids: number[], status: number) =>
  call(by, 'POST /services/admin/teachers/batch_verify_student/', { ids, status }).code

test('only whom the teacher has admitted sees the class, its students and its papers', () => {
  const [student, colleague, other] = ['15300000001', '15300000002', '15300000003'].map((phone) =>
    addAccount(phone, { studentNo: phone.slice(-4) }),
  ) as [Account, Account, Account]
  // This account is certified as a teacher too, so the refusals it gets below come from not owning
  // the class, not from missing certification.
  expect(call(other, 'POST /services/api/teachers/create_teacher/', { data: certified }).code).toBe(0)
  const id = newClass('驾驶一班', [student, colleague])
  const paper = { title: '测验', scope: `,${id},`, duration: '30', questions: [{ question_id: 210_001, score: '100' }] }
  expect(call(teacher, CREATE_PAPER, { data: { ...paper, ...window(-1, 1) } }).code).toBe(0)
  const paper_id = call(teacher, PAPERS).results[0].id
  // Members come newest first, so whoever applied last stands in front.
  const [second, first] = call(teacher, STUDENTS, { classes: id, status: 0 }).results

  // An applicant who is still waiting can't begin the paper.
  expect(call(student, BEGIN, { paper_id }).code).not.toBe(0)
  expect(decide(other, [first.id], 1)).not.toBe(0)
  expect([decide(teacher, [first.id], 1), decide(teacher, [second.id], 2)]).toEqual([0, 0])

  // The refused colleague isn't listed for the admitted student, who finds just their own record.
  const mine = call(student, STUDENTS, { classes: id })
  expect(mine.count).toBe(1)
  // The colleague does see their own record, but it is refused and the filter asks for joined
  // ones.
  expect(call(colleague, STUDENTS, { classes: id, status: 1 }).count).toBe(0)
  expect(call(student, 'GET /services/api/teachers/teacher_readonly/', { classes_id: id }).results[0]).toEqual(
    expect.not.objectContaining({ subject_leader_card: expect.anything() }),
  )
  expect(call(other, PAPER, {}, { id: String(paper_id) })).toBeUndefined()
  // A certified teacher can't set a paper for somebody else's class.
  expect(call(other, CREATE_PAPER, { data: { ...paper, ...window(-1, 1) } }).code).not.toBe(0)
  const listed = (of: Account) => call(of, 'POST /services/api/teachers/get_student_paper_list/').data.count
  expect([listed(student), listed(colleague)]).toEqual([1, 0])
  expect([call(student, BEGIN, { paper_id }).code, call(colleague, BEGIN, { paper_id }).code]).toEqual([0, 500])
})

test('whoever deletes the account leaves the class, a teacher dissolves it; it counts its own papers', () => {
  const [student, other, leaving] = ['15300000005', '15300000006', '15300000007'].map((phone) =>
    addAccount(phone, { studentNo: phone.slice(-4) }),
  ) as [Account, Account, Account]
  const id = newClass('驾驶四班', [student, other])
  const ids = call(teacher, STUDENTS, { classes: id, status: 0 }).results.map((member: { id: number }) => member.id)
  decide(teacher, ids, 1)
  const TEACHER = 'GET /services/api/teachers/teacher_readonly/'
  // Ids start at 11, which is the sample teacher here. That teacher has sample papers for another
  // class, yet none for this new one, so the count is 0.
  expect(call(student, TEACHER, { id: 11, classes_id: id }).results[0].paper_count).toBe(0)
  deleteAccount(other)
  expect(call(teacher, STUDENTS, { classes: id }).results).toMatchObject([{ user: student.id }])

  call(leaving, 'POST /services/api/teachers/create_teacher/', { data: certified })
  // Made without is_verify, so the student who applies below is in at once and can see this
  // teacher.
  call(leaving, 'POST /services/admin/teachers/create_classes/', { data: { name: '轮机一班' } })
  const { no } = call(leaving, 'GET /services/api/teachers/classes_readonly/').results[0]
  call(student, 'POST /services/api/teachers/create_student/', { data: { classes_no: no } })
  const teachersOf = () => call(student, TEACHER).count
  // Compared before and after, because the student sees the sample teacher as well.
  const before = teachersOf()
  deleteAccount(leaving)
  expect(teachersOf()).toBe(before - 1)
})

test('a section is drawn anew for each student, once; an edit of the paper keeps what it holds', () => {
  const students = ['15300000011', '15300000012'].map((phone) => addAccount(phone, { studentNo: phone.slice(-4) }))
  const id = newClass('驾驶二班', students)
  const waiting = call(teacher, STUDENTS, { classes: id, status: 0 }).results
  decide(
    teacher,
    waiting.map((member: { id: number }) => member.id),
    1,
  )
  const chapters = call(teacher, 'GET /services/admin/teachers/teacher_chapter_readonly/', { subject: 41 }).results
  const chapter = chapters[1].id
  const [, section] = call(teacher, 'GET /services/admin/teachers/teacher_section/', { chapter }).results
  const rule = [{ subjectId: 41, chapterId: chapter, nodeId: section.id, count: '5', score: '20' }]
  const paper = { title: '千人千卷', scope: `,${id},`, duration: '30', paper_type: 1, subjectId: 41, questions: [] }
  // One question more than the section holds has to be refused.
  const tooMany = [{ ...rule[0], count: String(section.qnum + 1) }]
  expect(call(teacher, CREATE_PAPER, { data: { ...paper, rule: tooMany, ...window(1, 2) } }).code).not.toBe(0)
  expect(call(teacher, CREATE_PAPER, { data: { ...paper, rule, ...window(1, 2) } }).code).toBe(0)
  const { id: paper_id } = call(teacher, PAPERS).results[0]
  // The student is admitted, but the window opens an hour from now.
  expect(call(students[0] as Account, BEGIN, { paper_id }).code).not.toBe(0)

  // The edit moves the window to the present and sends empty questions and rule; the paper must
  // still hold its old rule and 5 questions afterwards.
  const changes = { id: paper_id, title: '第二节测验', questions: [], rule: [], ...window(-1, 1) }
  expect(call(teacher, CREATE_PAPER, { data: changes }).code).toBe(0)
  expect(call(teacher, PAPER, {}, { id: String(paper_id) })).toMatchObject({ title: '第二节测验', rule, qnum: 5 })

  const idsFor = (student: Account): number[] => JSON.parse(call(student, BEGIN, { paper_id }).data.questionBankIds)
  // the section has no more than are drawn, and by chance both could get them in the same order
  const random = vi.spyOn(Math, 'random')
  const [first, second] = students.map((student, at) => {
    // Gives 0 for the first student and 0.99 for the second, so the two draws are sure to differ.
    random.mockReturnValue(at && 0.99)
    return idsFor(student)
  }) as [number[], number[]]
  // The mock still returns 0.99 here, so a new draw would not follow the first one; the same ids
  // show that the first draw was kept.
  expect(idsFor(students[0] as Account)).toEqual(first)
  random.mockRestore()
  expect(new Set(first).size).toBe(5)
  const questions = sampleQuestions(env.VITE_TITLE_KEY)
  expect([...first, ...second].every((one) => questions.find(one)?.record.node === section.id)).toBe(true)
  expect(first).not.toEqual(second)
  // The very change that was accepted above is refused once students have begun the paper.
  expect(call(teacher, CREATE_PAPER, { data: changes }).code).not.toBe(0)
})

test('shuffled options are judged and reviewed as the student saw them', () => {
  const student = addAccount('15300000021', { studentNo: '21' })
  const id = newClass('驾驶三班', [student])
  const [member] = call(teacher, STUDENTS, { classes: id, status: 0 }).results
  decide(teacher, [member.id], 1)
  const bank = sampleQuestions(env.VITE_TITLE_KEY).ofBank(21)
  // Eight questions at 12.5 points each make the 100 expected below.
  const asked = bank.filter(({ type }) => type === 1).slice(0, 8)
  const data = {
    title: '选项随机',
    scope: `,${id},`,
    duration: '30',
    is_option_random: true,
    questions: asked.map((question) => ({ question_id: question.id, score: 12.5 })),
    ...window(-1, 1),
  }
  expect(call(teacher, CREATE_PAPER, { data }).code).toBe(0)
  const attempt = call(student, BEGIN, { paper_id: call(teacher, PAPERS).results[0].id }).data.id
  const seen = call(
    student,
    'GET /services/api/select_extracting_question/:content/:part/1/:attempt/:offset',
    {},
    {
      attempt: String(attempt),
      offset: '0',
    },
  ).data as { id: number; option: string; rightkey: string }[]
  // It is enough that one of the eight questions shows its options in another order.
  expect(seen.map(({ option }) => option)).not.toEqual(asked.map(({ record }) => record.option))
  for (const [at, { id: questionId, option }] of seen.entries()) {
    // Finds the text of the right option in the bank, then the letter under which the student sees
    // that text. If B is right and its text is shown as D, the answer sent is D.
    const text = asked[at]?.options['ABCD'.indexOf(asked[at].right)]
    const answer = Object.entries(JSON.parse(option)).find(([, shown]) => shown === text)?.[0]
    call(student, 'POST /services/api/function/save_answer/', { userExamId: attempt, questionId, answer })
  }
  expect(call(student, 'POST /services/api/submit_answer/', { user_exam_id: attempt }).data.total_points).toBe(100)
  const review = call(student, 'POST /services/api/get_review_question_list/', { id: attempt }).data
  // The key in the review must use the shown letters too, or right answers would look wrong there.
  expect(review.every((one: { answer: string; rightkey: string }) => one.answer === one.rightkey)).toBe(true)
})
