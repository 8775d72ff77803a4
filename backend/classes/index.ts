/** Teachers, classes and their students: who may see, open and change what is decided here, whatever a phone sends. */

import { sampleQuestions } from '../banks/questions.ts'
import { type Account, findAccount } from '../shared/accounts.ts'
import { list, type Routes, signedIn } from '../shared/server.ts'
import { classTests } from './attempts.ts'
import { classPapers, papersDone, teacherPapers } from './classPapers.ts'
import {
  add,
  asTeacher,
  classesOf,
  freshCode,
  isIn,
  isOwner,
  JOINED,
  type Membership,
  memberships,
  membersOf,
  no,
  REFUSED,
  type SchoolClass,
  classes as schoolClasses,
  type Teacher,
  teacherOf,
  teachers,
  timeText,
  WAITING,
} from './classRecords.ts'
import { addSampleClasses } from './classSamples.ts'
import { teacherBankRoutes } from './teacherBanks.ts'

/**
 * A school's id is its place here plus one, so a new name belongs at the end if the others are to
 * keep theirs.
 */
const schools = ['东海航海培训中心', '胶州湾船员培训学校', '长江口海事培训中心', '北部湾海事职业学院']

/**
 * Null and undefined become an empty text, so a missing field and one of mere spaces are treated
 * alike; 0 becomes '0' and counts as sent.
 */
const text = (value: unknown) => String(value ?? '').trim()
const newest = <Row extends { id: number }>(rows: Iterable<Row>) => [...rows].sort((a, b) => b.id - a.id)
/** A filter that wasn't sent lets everything pass. */
const fits = (wanted: unknown, value: unknown) => !text(wanted) || text(wanted) === String(value)

/**
 * Puts the teacher's id and name in place of the whole record, which keeps phone and identity card
 * out of every class sent. Applicants and refused students aren't counted.
 */
const classRecord = ({ teacher, ...one }: SchoolClass) => ({
  ...one,
  teacher: teacher.id,
  teacher_name: teacher.name,
  student_count: membersOf(one.id).length,
})

/**
 * Students learn how to reach their teachers, nobody else learns the identity card's number. Asked about one class, it
 * counts the papers of that one.
 */
function teacherRecord(teacher: Teacher, account: Account, ofClass?: string) {
  // Whatever isn't taken out by name here goes to everyone who gets the record, so a new private
  // field of a teacher has to be added to this list.
  const { subject, subject_leader_card, user, phone, ...shown } = teacher
  const own = classesOf(teacher)
  // Having applied isn't enough: the phone is shown to admitted students and to the teacher.
  const isTaught = isIn(
    account,
    own.map(({ id }) => id),
  )
  const papers = teacherPapers().filter((paper) => paper.teacher === teacher.id && !paper.isHidden)
  return {
    ...shown,
    ...((user === account.id || isTaught) && { phone }),
    ...(user === account.id && { subject, subject_leader_card }),
    classes_count: own.length,
    paper_count: papers.filter((paper) => !ofClass || paper.classes.includes(Number(ofClass))).length,
  }
}

/**
 * Takes the phone out and puts it back for the class's teacher and the student concerned;
 * classmates get the record without it.
 */
const memberRecord = ({ class: joined, phone, ...member }: Membership, account: Account) => ({
  ...member,
  ...((isOwner(account, joined) || member.user === account.id) && { phone }),
  classes: classRecord(joined),
  teacher: { id: joined.teacher.id, name: joined.teacher.name },
  teacher_paper_count: papersDone(member.user, joined.id),
})

/** Teachers see their students and applicants, students themselves and those they learn with. */
const maySee = (account: Account, { user, class: joined, status }: Membership) =>
  user === account.id || isOwner(account, joined) || (status === JOINED && isIn(account, [joined.id]))

/**
 * Finds a membership of any status, a refused one too. Classes are compared as objects, which
 * holds because edits change a class in place.
 */
const find = (user: number, inClass: SchoolClass) =>
  [...memberships.values()].find((member) => member.user === user && member.class === inClass)

/** Adds a student to a class, or decides anew on one who has applied before. */
function admit(student: Account, inClass: SchoolClass, status: Membership['status']) {
  // Keeps one membership per student and class: a known one gets the new status and time but keeps
  // its id, and the name and number used in this class.
  const known = find(student.id, inClass)
  if (known) Object.assign(known, { status, creation: timeText() })
  else
    add('membership', memberships, {
      user: student.id,
      class: inClass,
      name: student.name,
      no: student.studentNo ?? '',
      phone: student.phone,
      status,
      creation: timeText(),
    })
  return { code: 0, msg: '操作成功' }
}

const classPeople = (): Routes => ({
  'GET /services/api/teachers/teacher_readonly/': signedIn(({ account, query }) => {
    // A membership of any status will do, so applicants already see the teacher they applied to,
    // though without the phone.
    const isTeacherOf = (teacher: Teacher) =>
      [...memberships.values()].some((member) => member.user === account.id && member.class.teacher === teacher)
    const rows = [...teachers.values()]
      .filter((teacher) => fits(query.user, teacher.user) && fits(query.id, teacher.id))
      .filter((teacher) => teacher.user === account.id || isTeacherOf(teacher))
    return list(
      rows.map((teacher) => teacherRecord(teacher, account, query.classes_id)),
      query,
    )
  }),
  'POST /services/api/teachers/create_teacher/': signedIn(({ account, body }) => {
    // Teachers are looked up by their account and the first match is taken, so an account may have
    // just one.
    if (teacherOf(account)) return no('您已通过老师认证')
    const [name, phone, school, subject, subject_leader_card] = [
      'name',
      'phone',
      'school',
      'subject',
      'subject_leader_card',
    ].map((field) => text(body.data?.[field]))
    if (!name || !phone || !school || !subject || !subject_leader_card) return no('认证信息不完整')
    add('teacher', teachers, { user: account.id, name, phone, school, subject, subject_leader_card })
    account.teacher = true
    return { code: 0, msg: '操作成功' }
  }),
  'GET /services/admin/school_readonly/': ({ query }) =>
    list(
      schools.map((name, at) => ({ id: at + 1, name })),
      query,
    ),

  'GET /services/api/teachers/classes/': asTeacher(({ teacher, query }) =>
    list(newest(classesOf(teacher)).map(classRecord), query),
  ),
  // whoever knows its code finds a class; a list of classes is for their teacher alone
  'GET /services/api/teachers/classes_readonly/': signedIn(({ account, query }) => {
    const code = text(query.no)
    // With no code sent, the list falls back to the caller's own classes, which is empty for a
    // student.
    const rows = [...schoolClasses.values()].filter((one) => (code ? one.no === code : isOwner(account, one)))
    return list(newest(rows).map(classRecord), query)
  }),
  'GET /services/api/teachers/classes_readonly/:id/': signedIn(({ account, params }) => {
    const one = schoolClasses.get(Number(params.id))
    // A class that exists but isn't open to the caller gets the same reply as one that doesn't
    // exist.
    return one && (isOwner(account, one) || isIn(account, [one.id])) ? classRecord(one) : no('班级不存在')
  }),
  'POST /services/admin/teachers/create_classes/': asTeacher(({ teacher, body }) => {
    const { id, name, is_verify, school, major, subject } = body.data ?? {}
    if (!text(name)) return no('请输入班级名称')
    // An edit replaces all of these fields: a school left out becomes the teacher's own, a major
    // or subject left out becomes empty. Code and creation time stay.
    const fields = {
      name: text(name),
      is_verify: Boolean(is_verify),
      school: text(school) || teacher.school,
      major: text(major),
      subject: text(subject),
    }
    const known = schoolClasses.get(Number(id))
    // With an id, the class must exist and belong to this teacher; without one, nothing is found
    // and a new class is added.
    if (id && known?.teacher !== teacher) return no('班级不存在')
    if (known) Object.assign(known, fields)
    else add('class', schoolClasses, { ...fields, teacher, no: freshCode(), creation: timeText() })
    return { code: 0, msg: '操作成功' }
  }),
  'DELETE /services/api/teachers/classes/:id/': asTeacher(({ teacher, params }) => {
    const one = schoolClasses.get(Number(params.id))
    if (one?.teacher !== teacher) return no('班级不存在')
    // Admitted students block the deletion. Applications that are waiting or refused don't, and
    // are removed with the class so that no membership points to a deleted one.
    if (membersOf(one.id).length) return no('班级内有学员，暂不能删除')
    for (const member of memberships.values()) if (member.class === one) memberships.delete(member.id)
    schoolClasses.delete(one.id)
    return { code: 0, msg: '删除成功' }
  }),

  'GET /services/api/teachers/student_readonly/': signedIn(({ account, query }) => {
    // What the caller may see is settled first; the filters can narrow that but never widen it.
    // Status '0' is a real filter and picks those waiting.
    const rows = [...memberships.values()].filter(
      (member) =>
        maySee(account, member) &&
        fits(query.status, member.status) &&
        fits(query.classes, member.class.id) &&
        fits(query.teacher, member.class.teacher.id) &&
        fits(query.user, member.user),
    )
    return list(
      newest(rows).map((member) => memberRecord(member, account)),
      query,
    )
  }),
  'POST /services/admin/teachers/create_student/': asTeacher(({ teacher, body }) => {
    const { phone, classes_id } = body.data ?? {}
    const inClass = schoolClasses.get(Number(classes_id))
    if (inClass?.teacher !== teacher) return no('班级不存在')
    const student = findAccount(text(phone))
    if (!student) return no('该手机号未注册')
    if (find(student.id, inClass)?.status === JOINED) return no('该学员已在班级中')
    // The teacher's word needs no approval: a waiting or refused application of this student turns
    // into a joined one.
    return admit(student, inClass, JOINED)
  }),
  'DELETE /services/admin/teachers/student/:id/': asTeacher(({ teacher, params }) => {
    const member = memberships.get(Number(params.id))
    if (member?.class.teacher !== teacher) return no('学员不存在')
    // Removes the record itself, whatever its status, so the student can apply again from the
    // start.
    memberships.delete(member.id)
    return { code: 0, msg: '删除成功' }
  }),
  'POST /services/admin/teachers/batch_verify_student/': asTeacher(({ teacher, body }) => {
    const ids: unknown[] = Array.isArray(body.ids) ? body.ids : []
    // Unknown ids drop out here, which leaves fewer rows than ids. The check below then refuses
    // the whole batch, so either all applications are decided or none.
    const rows = ids.flatMap((id) => memberships.get(Number(id)) ?? [])
    const areOwn = rows.every(({ class: { teacher: owner }, status }) => owner === teacher && status === WAITING)
    if (!rows.length || rows.length < ids.length || !areOwn) return no('申请已处理或不存在，请刷新')
    // The status must be the number 1 or 2; '1' as text is refused.
    if (![JOINED, REFUSED].includes(body.status)) return no('操作有误')
    for (const member of rows) member.status = body.status
    return { code: 0, msg: '操作成功' }
  }),

  'POST /services/api/teachers/create_student/': signedIn(({ account, body }) => {
    const code = text(body.data?.classes_no)
    const inClass = [...schoolClasses.values()].find(({ no: known }) => known === code)
    if (!inClass) return no('无此班级')
    if (!account.studentNo) return no('请先完善个人信息')
    // A student refused earlier passes both checks and may apply again, which renews the old
    // record.
    const status = find(account.id, inClass)?.status
    if (status === JOINED) return no('您已加入该班级')
    if (status === WAITING) return no('您已申请，请等待老师审核')
    return admit(account, inClass, inClass.is_verify ? WAITING : JOINED)
  }),
  'POST /services/api/teachers/get_student_classes_subject/': signedIn(({ account }) => {
    // Classes still waiting for a decision are included, refused ones are not.
    const own = [...memberships.values()].filter(({ user, status }) => user === account.id && status !== REFUSED)
    return { code: 0, data: { classes: own.map(({ class: { id } }) => ({ classes: id })) } }
  }),
  'GET /services/api/teachers/student/': signedIn(({ account, query }) => {
    const own = [...memberships.values()].filter(
      (member) => member.user === account.id && fits(query.classes, member.class.id),
    )
    return list(
      own.map(({ id, name, no }) => ({ id, name, no })),
      query,
    )
  }),
  'PUT /services/api/teachers/student/:id/': signedIn(({ account, params, body }) => {
    const member = memberships.get(Number(params.id))
    if (member?.user !== account.id) return no('学员不存在')
    if (!text(body.name) || !text(body.no)) return no('信息不完整！')
    // Changes what the student is called in this class; the account and other memberships keep
    // their own name and number.
    Object.assign(member, { name: text(body.name), no: text(body.no) })
    return { id: member.id, name: member.name, no: member.no }
  }),
})

/**
 * The samples are added before the routes are handed out, and all of them work on the same
 * questions.
 */
export function classes(env: Record<string, string>): Routes[] {
  const questions = sampleQuestions(env.VITE_TITLE_KEY ?? '')
  addSampleClasses(questions)
  return [classPeople(), classPapers(questions), classTests(questions), teacherBankRoutes(questions)]
}
