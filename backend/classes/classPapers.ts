/** The teachers' side of the class papers, and the lists in which students find them. */

import type { SampleQuestions } from '../banks/questions.ts'
import { list, type Routes, signedIn } from '../shared/server.ts'
import { type Attempt, attempts, attemptsOf, judging, type Paper, type PaperQuestion, papers } from './attempts.ts'
import { add, asTeacher, classes, isIn, memberships, membersOf, no, type Teacher, timeText } from './classRecords.ts'
import { banksOfTeachers, type DrawRule, type Place } from './teacherBanks.ts'

/** What a teacher's paper has besides what is needed to sit it. */
export interface TeacherPaper extends Paper {
  /**
   * Optional in Paper, required here. The guard isOfTeacher looks at teacher alone, so whoever
   * stores a paper with a teacher must fill in the classes and the window too: the code below
   * reads them unchecked.
   */
  teacher: number
  classes: number[]
  window: { from: number; to: number }
  sub_title: string
  customs_score: string
  content_name: string
  /** 0 by type, 1 by chapter, 2 by hand */
  paper_type: number
  key: Place
  creation: string
}

const isOfTeacher = (paper: Paper): paper is TeacherPaper => paper.teacher !== undefined
export const teacherPapers = () => [...papers.values()].filter(isOfTeacher)

/**
 * With slashes the text is read as local time; a bare date with dashes would count as UTC. A
 * missing time gives NaN, which read refuses.
 */
const timeOf = (text: unknown) => new Date(String(text).replaceAll('-', '/')).getTime()
const isOpen = ({ window }: TeacherPaper) => Date.now() >= window.from && Date.now() <= window.to
/**
 * Compares the object itself, not its id. An attempt holds the very paper it was begun with, so a
 * paper has to be changed in place: a copy put into the map would lose its attempts here.
 */
const attemptsAt = (paper: Paper) => [...attempts.values()].filter((attempt) => attempt.paper === paper)
const done = (paper: Paper) => attemptsAt(paper).filter(({ result }) => result)
/** Those who have left the class since they handed it in count on. */
const studentsOf = (paper: TeacherPaper) =>
  new Set([...paper.classes.flatMap(membersOf), ...done(paper)].map(({ user }) => user)).size

/** How many papers of a class one of its students has handed in. */
export const papersDone = (user: number, inClass: number) =>
  [...attempts.values()].filter(
    ({ user: by, paper, result }) => by === user && result && paper.classes?.includes(inClass),
  ).length

/**
 * A paper with rules has an empty question list, so its size is the sum of the counts. These come
 * from the request and may be text: without Number, "10" and "5" would be joined instead of making
 * 15.
 */
const countOf = ({ rule, questions }: Paper) =>
  rule ? rule.reduce((sum, { count }) => sum + Number(count), 0) : questions.length
const pointsOf = ({ rule, questions }: Paper) => {
  const points = rule
    ? rule.map(({ count, score }) => Number(count) * Number(score))
    : questions.map((question) => question.points)
  // Three decimals remove what binary fractions leave behind: 3 questions of 0.1 points add up to
  // 0.30000000000000004 and come out as 0.3.
  return Math.round(points.reduce((sum, value) => sum + value, 0) * 1000) / 1000
}

/**
 * The scope of classes 3 and 12 is ",3,12,", which read takes apart again. The counts at the end
 * are worked out from the attempts at each call, not kept with the paper.
 */
const recordOf = (paper: TeacherPaper) => ({
  id: paper.id,
  title: paper.name,
  sub_title: paper.sub_title,
  scope: `,${paper.classes.join()},`,
  start_time: timeText(paper.window.from),
  end_time: timeText(paper.window.to),
  duration: String(paper.duration),
  customs_score: paper.customs_score,
  total_score: pointsOf(paper),
  qnum: countOf(paper),
  content_name: paper.content_name,
  paper_type: paper.paper_type,
  is_question_random: paper.rule ? 1 : 0,
  is_option_random: paper.is_option_random ?? false,
  ...paper.key,
  status: paper.isHidden ? 0 : 1,
  creation: paper.creation,
  done_count: done(paper).length,
  student_count: studentsOf(paper),
})

/**
 * Sorts a copy. Equal rows stay in their order in both directions, because a comparison of 0
 * remains 0 when it is turned round.
 */
const ordered = <Row>(rows: Row[], by: (row: Row) => number | string, descends: boolean) =>
  [...rows].sort((a, b) => (by(a) < by(b) ? -1 : by(a) > by(b) ? 1 : 0) * (descends ? -1 : 1))

export function classPapers(questions: SampleQuestions): Routes {
  const banks = banksOfTeachers(questions)
  const { marksOf } = judging(questions)

  // Another teacher's paper gives undefined just as an unknown id does, so callers answer both
  // alike.
  const ownPaper = (teacher: Teacher, id: unknown) => {
    const paper = papers.get(Number(id))
    return paper && isOfTeacher(paper) && paper.teacher === teacher.id ? paper : undefined
  }

  /** The fields of a paper that came, read and checked; or why they can't be taken. */
  function read(sent: Record<string, unknown>, teacher: Teacher): Partial<TeacherPaper> | string {
    // Holds just what was sent, so that edit can lay it over the stored paper without emptying the
    // rest. Whether a new paper has all it needs is for create to check.
    const fields: Partial<TeacherPaper> = {}
    const came = (name: string) => sent[name] !== undefined
    if (came('title')) fields.name = String(sent.title).trim()
    if (fields.name === '') return '请输入试卷名称'
    for (const name of ['sub_title', 'customs_score', 'content_name'] as const)
      if (came(name)) fields[name] = String(sent[name] ?? '')
    if (came('scope')) {
      // an older paper may name a class that has been dissolved
      fields.classes = String(sent.scope)
        .split(',')
        .map(Number)
        .filter((id) => classes.has(id))
      // An empty list passes this test, so the next line asks for its length: a new paper needs a
      // class, while an edited one may be left with none.
      const areOwn = fields.classes.every((id) => classes.get(id)?.teacher === teacher)
      if (!areOwn || (!fields.classes.length && !sent.id)) return '考试班级有误'
    }
    if (came('duration')) fields.duration = Number(sent.duration)
    // Written as a negation so that NaN, from a text that is no number, is refused along with 0
    // and less.
    if (came('duration') && !((fields.duration ?? 0) > 0)) return '考试时长有误'
    if (came('start_time') || came('end_time')) {
      // Either time sets both, and a missing one makes the comparison below fail. That is why edit
      // puts the stored times under the sent ones.
      fields.window = { from: timeOf(sent.start_time), to: timeOf(sent.end_time) }
      if (!(fields.window.from < fields.window.to)) return '结束时间应晚于开始时间'
    }
    if (came('is_option_random')) fields.is_option_random = Boolean(sent.is_option_random)
    // readQuestions gives undefined when all is well, and only then are the fields put together;
    // otherwise its text goes back as the reason.
    return readQuestions(sent) ?? { ...fields, ...contentOf(sent) }
  }

  // Checks only that it is a list, not what its rows hold; hence the Number calls wherever a row
  // is read.
  const listed = <Row>(value: unknown) => (Array.isArray(value) ? (value as Row[]) : [])

  function readQuestions({ questions: given, rule }: Record<string, unknown>): string | undefined {
    const ids = listed<{ question_id: number }>(given).map(({ question_id }) => Number(question_id))
    // An attempt keeps one answer per question id, so a question that stood twice in a paper would
    // share a single answer.
    if (new Set(ids).size < ids.length) return '试题重复，请重新选题'
    if (ids.some((id) => !questions.find(id))) return '试题不存在'
    const rules = listed<DrawRule>(rule)
    const wanted = rules.reduce((sum, { count }) => sum + Number(count), 0)
    // A trial draw whose questions are thrown away: if 30 are wanted and 24 come, the paper is
    // refused. Each student's own are drawn when the attempt begins.
    return banks.drawBy(rules).length < wanted ? '题库中的试题不足，请重新选题' : undefined
  }

  /** Fixed questions, or the rules by which each student's are drawn; an empty list changes neither. */
  function contentOf({ questions: given, rule }: Record<string, unknown>): Partial<TeacherPaper> {
    const rules = listed<DrawRule>(rule).filter(({ count }) => Number(count) > 0)
    // Rules win where both came, as an attempt draws by them whenever the paper has any.
    if (rules.length) return { rule: rules, questions: [] }
    const asked = listed<{ question_id: number; score: unknown }>(given)
    if (!asked.length) return {}
    const fixed: PaperQuestion[] = asked.map(({ question_id, score }) => ({
      id: Number(question_id),
      points: Number(score) || 0,
    }))
    // The undefined has to be named: Object.assign in edit then overwrites an old rule, by which
    // students' questions would otherwise still be drawn.
    return { rule: undefined, questions: fixed }
  }

  function create(sent: Record<string, unknown>, teacher: Teacher) {
    const fields = read(sent, teacher)
    if (typeof fields === 'string') return no(fields)
    if (!fields.name || !fields.classes || !fields.window || !fields.duration) return no('试卷信息不完整')
    if (!fields.rule && !fields.questions) return no('试题为空，请重新选题')
    const { subjectId, contentsId, simplifyId } = sent
    const first = questions.find(fields.questions?.[0]?.id)
    const bank = banks.bankOf({ subjectId, contentsId, simplifyId })
    // The bank of the chosen place, or else that of the first fixed question: 210005 belongs to
    // bank 21. A paper with rules has no first question.
    const source = bank?.source ?? first?.record.contentsId ?? 0
    add('paper', papers as Map<number, TeacherPaper>, {
      name: fields.name,
      classes: fields.classes,
      window: fields.window,
      duration: fields.duration,
      sub_title: fields.sub_title ?? '',
      customs_score: fields.customs_score || '60',
      is_option_random: fields.is_option_random ?? false,
      questions: fields.questions ?? [],
      rule: fields.rule,
      bank: source,
      teacher: teacher.id,
      // a ready paper comes without them
      content_name: fields.content_name || (first?.subject ?? ''),
      paper_type: Number(sent.paper_type ?? 0),
      key: { subjectId, contentsId, simplifyId },
      creation: timeText(),
    })
    return { code: 0, msg: '操作成功' }
  }

  function edit(sent: Record<string, unknown>, teacher: Teacher) {
    const paper = ownPaper(teacher, sent.id)
    if (!paper) return no('试卷不存在')
    // Before and after its window a paper can be changed. Attempts already begun keep their list
    // of questions, but see a new name or duration, since they point to this same paper.
    if (isOpen(paper)) return no('考试进行中，不能修改试卷')
    const fields = read(
      { start_time: timeText(paper.window.from), end_time: timeText(paper.window.to), ...sent },
      teacher,
    )
    if (typeof fields === 'string') return no(fields)
    Object.assign(paper, fields)
    return { code: 0, msg: '操作成功' }
  }

  const examOf = (attempt: Attempt) => {
    const { result } = attempt
    if (!result) return null
    // Only full marks count: a case with 3 of 4 parts right earns points but isn't a correct
    // answer here.
    const right = marksOf(attempt).filter(({ share }) => share === 1).length
    return { id: attempt.id, correct_count: right, ...result }
  }

  /** 0 to be done, 1 done, 2 missed */
  const stateOf = (paper: TeacherPaper, attempt?: Attempt) => {
    // Comes first, so that a paper handed in stays done after its window. One begun but never
    // handed in turns from 0 to 2.
    if (attempt?.result) return 1
    return Date.now() > paper.window.to ? 2 : 0
  }

  return {
    'POST /services/admin/teachers/create_test_teacher_paper_question/': asTeacher(({ body, teacher }) => {
      const sent = body.data ?? {}
      return sent.id ? edit(sent, teacher) : create(sent, teacher)
    }),
    'GET /services/admin/teachers/teacher_paper_readonly/': asTeacher(({ query, teacher }) => {
      // Query values are text, so "0" is truthy and does filter; a missing or empty one lets all
      // through.
      const fits = (name: 'paper_type' | 'status', value: number) => !query[name] || query[name] === String(value)
      const rows = teacherPapers()
        .filter((paper) => paper.teacher === teacher.id && (!query.teacher || query.teacher === String(teacher.id)))
        .map(recordOf)
        .filter(({ paper_type, status }) => fits('paper_type', paper_type) && fits('status', status))
      return list(
        ordered(rows, ({ id }) => id, true),
        query,
      )
    }),
    'GET /services/admin/teachers/teacher_paper_readonly/:id/': asTeacher(({ params, teacher }) => {
      const paper = ownPaper(teacher, params.id)
      const asked = paper?.questions.map(({ id, points }) => ({ question_id: id, score: points }))
      return paper && { ...recordOf(paper), questions: asked, rule: paper.rule ?? [] }
    }),
    'PATCH /services/admin/teachers/teacher_paper/:id/': asTeacher(({ params, body, teacher }) => {
      const paper = ownPaper(teacher, params.id)
      if (!paper) return no('试卷不存在')
      if (isOpen(paper)) return no('考试进行中，不能更改试卷状态')
      paper.isHidden = Number(body.status) === 0
      return recordOf(paper)
    }),

    'POST /services/admin/teachers/test_paper_analysis/': asTeacher(({ body, teacher }) => {
      const paper = ownPaper(teacher, body.paper_id)
      if (!paper) return no('试卷不存在')
      const results = done(paper).flatMap(({ result }) => result ?? [])
      const points = results.map(({ total_points }) => total_points)
      // One decimal, and 0 where nobody has handed in, as dividing by no results would give NaN.
      const mean = (values: number[]) =>
        values.length ? Math.round((values.reduce((sum, value) => sum + value, 0) / values.length) * 10) / 10 : 0
      const passed = points.filter((value) => value >= Number(paper.customs_score)).length
      return {
        code: 0,
        data: {
          count: attemptsAt(paper).length,
          pass_count: passed,
          consum_time_avg: mean(results.map(({ consum_time }) => consum_time)),
          total_points_avg: mean(points),
          total_points_max: Math.max(0, ...points),
          total_points_min: points.length ? Math.min(...points) : 0,
          pass_rate: points.length ? Math.round((passed / points.length) * 1000) / 10 : 0,
          id_count: results.length,
          no_submit_count: Math.max(0, studentsOf(paper) - results.length),
        },
      }
    }),
    'GET /services/admin/user_exam/': asTeacher(({ query, teacher }) => {
      const paper = ownPaper(teacher, query.teacher_paper_id)
      const rows = (paper ? done(paper) : []).flatMap(({ id, user, result, end = 0 }) => {
        // A student in several of the paper's classes appears under the first membership found;
        // one who has left them all keeps the row, with the substitute name below.
        const member = [...memberships.values()].find(
          (one) => one.user === user && paper?.classes.includes(one.class.id),
        )
        const info = {
          name: member?.name ?? '已移出班级的学员',
          student_no: member?.no ?? '',
          customs_score: paper?.customs_score,
        }
        return result ? [{ id, ...result, end_date: timeText(end), content_name: paper?.content_name, info }] : []
      })
      // "-end_date" sorts by the end, latest first. Anything but these two fields, with or without
      // the minus, falls back to the points, lowest first.
      const [, descends, field] = /^(-?)(total_points|end_date)$/.exec(query.ordering ?? '') ?? []
      const by = field === 'end_date' ? 'end_date' : 'total_points'
      return list(
        ordered(rows, (row) => row[by], Boolean(descends)),
        query,
      )
    }),

    'POST /services/api/teachers/get_student_paper_list/': signedIn(({ account, body }) => {
      const own = new Map(attemptsOf(account).map((attempt) => [attempt.paper.id, attempt]))
      // The first three values stand for no filter. The comparison is strict, so a state has to
      // come as a number. With a class named, the paper must be set for it, while the filter below
      // checks that the student belongs to it.
      const wanted = (paper: TeacherPaper) =>
        [undefined, null, '', stateOf(paper, own.get(paper.id))].includes(body.status) &&
        (!body.classes_id || paper.classes.includes(Number(body.classes_id)))
      const rows = teacherPapers()
        .filter(
          (paper) => !paper.isHidden && isIn(account, body.classes_id ? [Number(body.classes_id)] : paper.classes),
        )
        .filter(wanted)
        .map((paper) => {
          const attempt = own.get(paper.id)
          // Names only those of the paper's classes that this student is in.
          const names = paper.classes.filter((id) => isIn(account, [id])).map((id) => classes.get(id)?.name ?? '')
          return { ...recordOf(paper), scope_str: names, exam: attempt ? examOf(attempt) : null }
        })
      return {
        code: 0,
        data: list(
          ordered(rows, ({ id }) => id, true),
          body,
        ),
      }
    }),
  }
}
