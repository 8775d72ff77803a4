/** What the sample teacher has done so far: two classes with students, and papers in every state. */

import { CASE } from '../banks/parseBank.ts'
import type { SampleQuestions } from '../banks/questions.ts'
import { addAccount, findAccount } from '../shared/accounts.ts'
import { type Attempt, attempts, judging, nextAttempt, papers } from './attempts.ts'
import type { TeacherPaper } from './classPapers.ts'
import { add, classes, JOINED, memberships, teachers, timeText, WAITING } from './classRecords.ts'

const DAY = 24 * 60 * 60 * 1000

const students = ['周建国', '林浩', '王志强', '黄海涛', '吴晓峰', '赵磊']
const applicant = '孙立群'

/**
 * Does nothing when the account isn't found or any teacher already exists, so a second call
 * doesn't double the sample records.
 */
export function addSampleClasses(questions: SampleQuestions): void {
  const account = findAccount('13700000000')
  if (!account || teachers.size) return
  const now = Date.now()
  const teacher = add('teacher', teachers, {
    user: account.id,
    name: account.name,
    phone: account.phone,
    school: '东海航海培训中心',
    subject: '船舶操纵与避碰',
    subject_leader_card: '310101198003074512',
  })
  const open = { teacher, school: teacher.school, subject: teacher.subject }
  const mates = add('class', classes, {
    ...open,
    name: '大副适任考试班',
    no: '628401',
    is_verify: false,
    major: '操纵与避碰、船舶管理，每周三晚答疑',
    creation: timeText(now - 40 * DAY),
  })
  const deck = add('class', classes, {
    ...open,
    name: '值班水手业务提高班',
    no: '517263',
    is_verify: true,
    major: '',
    creation: timeText(now - 12 * DAY),
  })

  // The position in the list makes each student's data: position 0 gets a phone ending in 1001,
  // student number 20260031 and a joining time 30 days back, position 1 gets 1002, 20260032 and 29
  // days. An account that already has the phone is used again.
  const join = (name: string, at: number, inClass: typeof mates, status: typeof JOINED | typeof WAITING) => {
    const phone = `1990000${String(1001 + at)}`
    const studentNo = `2026${String(31 + at).padStart(4, '0')}`
    const student = findAccount(phone) ?? addAccount(phone, { name, studentNo })
    const creation = timeText(now - (30 - at) * DAY)
    add('membership', memberships, { user: student.id, class: inClass, name, no: studentNo, phone, status, creation })
    return student
  }
  const joined = students.map((name, at) => join(name, at, mates, JOINED))
  join(applicant, students.length, deck, WAITING)

  const ofBank = questions.ofBank(21).filter(({ type }) => type !== CASE)
  // The remainder picks every ninth question of the bank, so papers with different remainders
  // share none; 25 questions at 4 points make 100. As the given fields are spread last, they
  // replace the defaults above them. A paper that opens later is dated yesterday, one already
  // opened a day before its opening.
  const setPaper = (name: string, fields: Partial<TeacherPaper> & { window: TeacherPaper['window'] }, from: number) =>
    add('paper', papers as Map<number, TeacherPaper>, {
      name,
      bank: 21,
      duration: 40,
      questions: ofBank
        .filter((_, at) => at % 9 === from)
        .slice(0, 25)
        .map(({ id }) => ({ id, points: 4 })),
      teacher: teacher.id,
      classes: [mates.id],
      sub_title: '',
      customs_score: '80',
      content_name: '操纵与避碰课堂题库',
      paper_type: 0,
      key: { subjectId: 41 },
      creation: timeText(Math.min(fields.window.from, now) - DAY),
      ...fields,
    })
  const past = setPaper('避碰规则第一次测验', { window: { from: now - 9 * DAY, to: now - 8 * DAY } }, 2)
  setPaper('结业模拟考试', { window: { from: now + 20 * DAY, to: now + 21 * DAY }, isHidden: true }, 4)
  setPaper(
    '避碰规则第二次测验',
    { window: { from: now - DAY, to: now + 14 * DAY }, sub_title: '范围：号灯号型、声号，可查阅规则原文' },
    6,
  )

  const { handIn } = judging(questions)
  // the last one missed it
  for (const [place, student] of joined.slice(0, -1).entries()) {
    // The first student takes 1100 seconds and the fifth 1860, both within the 40 minutes of the
    // paper.
    const seconds = 1100 + place * 190
    const start = past.window.from + place * 3 * 60 * 60 * 1000
    const answers: Attempt['answers'] = new Map(
      past.questions.map(({ id }, at) => {
        const right = questions.find(id)?.right ?? 'A'
        // Steps of 7 pass through all twelve remainders, so the student at a place misses place +
        // 1 of every 12 questions: with 25 questions the first has 3 wrong and the fifth 11. A
        // wrong answer is A, or B where A is right.
        const answer = (at * 7 + place) % 12 <= place ? (right === 'A' ? 'B' : 'A') : right
        return [id, { questionId: id, answer, consumTime: 0 }]
      }),
    )
    const attempt: Attempt = {
      id: nextAttempt(),
      paper: past,
      questions: past.questions,
      user: student.id,
      start,
      end: start + seconds * 1000,
      answers,
    }
    // Judged while it already holds its answers, and stored together with its result.
    attempt.result = handIn(attempt, seconds)
    attempts.set(attempt.id, attempt)
  }
}
