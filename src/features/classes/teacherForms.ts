/** The five forms of a teacher, told apart by their titles: their rows, and what becomes of them. */
import type { ApiResponse } from '@/common/ajax'
import { dayText, parseTime, timeText } from '@/common/dates'
import type { FormRow } from '@/components/form/rows'
import { goBack, openPage, switchTab } from '@/platform/pageStack'
import { certify, type PaperFields, saveClass, savePaper, teacherId } from './api'
import { idsOf, kindOf, type PaperForm, readyQuestions, scopeOf } from './paper'
import { changeDraft, readDraft, removeDraft } from './paperDraft'
import { subjectList } from './subjectList'
import { type ClassName, loadSchools, teacherSchool } from './teacher'
import type { PaperDetail, SchoolClass } from './types'

export interface TeacherFields {
  name: string
  phone: string
  school: string
  subject: string
  subject_leader_card: string
  is_verify_label: string
  /** What a class is about */
  major: string
  title: string
  scope: number[]
  start_time: string
  end_time: string
  duration: string
  customs_score: string
  sub_title: string
  is_option_random: boolean
}

type Row = FormRow<TeacherFields>

export interface TeacherForm {
  /** Of the record that is edited, or what is usual */
  values: (record: unknown) => Partial<TeacherFields>
  rows: (context: { classes: ClassName[]; initial: TeacherFields }) => Row[]
  button: () => string
  send: (fields: TeacherFields, record: unknown) => Promise<ApiResponse>
  success?: string
  leave: () => void
  /** It only leads on to the next page, where the rest is decided */
  isStep?: () => boolean
}

const LONGEST = 20
const DAY = 24 * 60 * 60 * 1000
const VERIFIED = '需要审核'
const UNVERIFIED = '不需要审核'

const row = (field: keyof TeacherFields & string, label: string, more: object = {}): Row =>
  ({ field, label, starred: true, need: `${label}未填`, max: LONGEST, placeholder: `请输入${label}`, ...more }) as Row

const subjects = subjectList.map(({ label, children }) => ({
  heading: label,
  options: children.map((subject) => subject.label),
}))

const className = row('name', '班级/组织名称', { placeholder: '请输入班级/组织名称（20字以内）' })
const verifies = row('is_verify_label', '加入是否需审核 ', {
  kind: 'picker',
  question: { options: [VERIFIED, UNVERIFIED] },
})
const major: Row = {
  field: 'major',
  label: '班级/组织描述',
  kind: 'textarea',
  placeholder: '请输入班级/组织描述（50字以内）',
}
/** The teacher's school can't be changed here; a class without one could otherwise never be saved. */
const classSchool = (school: string) => row('school', '学校名称', { disabled: Boolean(school) })

/** It begins with the name of the bank, which may be longer: what is taken out of it can be typed again */
const paperTitle = ({ title }: TeacherFields) => row('title', '试卷名称', { max: Math.max(LONGEST, title.length) })
const classesOf = (classes: ClassName[], more: object = {}) =>
  row('scope', '考试班级', {
    kind: 'picker',
    question: {
      title: '选择班级（可多选）',
      options: classes.map(({ id, name }) => ({ text: name, value: id })),
      many: true,
    },
    placeholder: '请选择考试班级',
    ...more,
  })
const examTime = row('start_time', '考试时间', {
  check({ start_time, end_time }: TeacherFields) {
    if (!end_time) return '结束时间未填'
    const [start, end] = [parseTime(start_time), parseTime(end_time)]
    return start && end && end <= start && '结束时间应晚于开始时间'
  },
})
const duration = row('duration', '考试时长', {
  kind: 'number',
  check: (fields: TeacherFields) => Number(fields.duration) === 0 && '考试时长应大于0分钟',
})
const passMark = row('customs_score', '及格分数', { kind: 'number' })
const description: Row = {
  field: 'sub_title',
  label: '试卷说明',
  kind: 'textarea',
  max: 50,
  placeholder: '请输入试卷描述(50字以内)',
}

/** The sheet answers to the minute. */
const withSeconds = (text: string) => (/\d:\d+:\d/.test(text) ? text : `${text}:00`)

const paperFields = (fields: TeacherFields): PaperForm => ({
  title: fields.title,
  scope: scopeOf(fields.scope),
  sub_title: fields.sub_title,
  start_time: withSeconds(fields.start_time),
  end_time: withSeconds(fields.end_time),
  customs_score: fields.customs_score,
  duration: fields.duration,
})

const classFields = ({ name, is_verify_label, school, major, subject }: TeacherFields) => ({
  name,
  is_verify: is_verify_label === VERIFIED,
  school,
  major,
  subject,
})

const bankOfDraft = () => readDraft()?.bank
/** Such a bank is a paper already: there is nothing left to choose */
const isReady = () => {
  const bank = bankOfDraft()
  return bank !== undefined && kindOf(bank)?.name === '冲刺'
}

export const teacherForms: Record<string, TeacherForm> = {
  认证申请: {
    values: () => ({}),
    rows: () => [
      row('name', '教师姓名'),
      row('phone', '联系方式', { kind: 'phone' }),
      row('school', '学校名称', {
        kind: 'picker',
        question: { title: '选择学校', options: loadSchools },
        placeholder: '请选择学校名称',
      }),
      row('subject', '任职科目', {
        kind: 'picker',
        question: { title: '选择任职科目', options: subjects },
        placeholder: '请选择任职科目',
      }),
      row('subject_leader_card', '教师身份证号', { kind: 'idCard', placeholder: '请输入您的身份证号' }),
    ],
    button: () => '确认提交',
    send: ({ name, phone, school, subject, subject_leader_card }) =>
      certify({ name, phone, school, subject, subject_leader_card }),
    success: '认证申请提交成功，工作人员将在1-3个工作日内联系您',
    leave: goBack,
  },

  创建班级: {
    values: () => ({ school: teacherSchool() }),
    rows: ({ initial }) => [
      classSchool(initial.school),
      className,
      row('subject', '班级所教科目', { placeholder: '请输入班级所教科目（20字以内）' }),
      verifies,
      major,
    ],
    button: () => '确认创建',
    send: (fields) => saveClass({ ...classFields(fields), major: fields.major || undefined, teacher_id: teacherId() }),
    leave: goBack,
  },

  编辑班级: {
    values(record) {
      const { name, school, subject, major, is_verify } = record as SchoolClass
      return { name, school, subject, major, is_verify_label: is_verify ? VERIFIED : UNVERIFIED }
    },
    rows: ({ initial }) => [classSchool(initial.school), className, verifies, major],
    button: () => '保存',
    send: (fields, record) => saveClass({ ...classFields(fields), id: (record as SchoolClass).id }),
    leave: goBack,
  },

  立即组卷: {
    values() {
      const now = Date.now()
      return {
        title: `${dayText(now)} ${bankOfDraft()?.name ?? ''}模拟试卷`,
        start_time: timeText(now),
        end_time: timeText(now + DAY),
      }
    },
    rows: ({ classes, initial }) => [
      paperTitle(initial),
      classesOf(classes),
      examTime,
      duration,
      passMark,
      description,
      ...(isReady() ? [{ field: 'is_option_random', label: '打乱选项顺序', kind: 'switch' } as const] : []),
    ],
    button: () => (isReady() ? '完成' : '下一步'),
    send: async (fields) => {
      const bank = bankOfDraft()
      if (!bank) return { code: 99999, msg: '请选择题库' }
      if (isReady()) {
        const { is_option_random } = fields
        return savePaper({ ...paperFields(fields), questions: readyQuestions(bank), is_option_random })
      }
      changeDraft({ form: paperFields(fields) })
      return {}
    },
    isStep: () => !isReady(),
    leave() {
      if (!isReady()) {
        openPage('/pages/classes/zjSecond')
        return
      }
      removeDraft()
      switchTab('/pages/classes/index')
    },
  },

  编辑: {
    values(record) {
      const paper = record as PaperDetail
      const { title, sub_title, start_time, end_time, duration, customs_score } = paper
      return { title, sub_title, start_time, end_time, duration, customs_score, scope: idsOf(paper.scope) }
    },
    rows: ({ classes, initial }) => [
      paperTitle(initial),
      classesOf(
        // one that was dissolved since has no name any more
        initial.scope.map((id) => ({ id, name: classes.find((one) => one.id === id)?.name ?? '' })),
        // a paper that has lost its classes gets no other ones here
        { disabled: true, need: undefined, placeholder: '' },
      ),
      examTime,
      passMark,
      description,
    ],
    button: () => '保存',
    send(fields, record) {
      const { id, questions, rule } = record as PaperDetail
      const changed: PaperFields = { ...paperFields(fields), id, questions, rule }
      return savePaper(changed)
    },
    leave: goBack,
  },
}
