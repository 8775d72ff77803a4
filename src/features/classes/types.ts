/** The records of the classes, as the back end sends them. */
import type { ListReply } from '@/common/listReply'

export type List<Row> = Extract<ListReply<Row>, { code?: unknown }>

export interface TeacherRecord {
  id: number
  name: string
  school: string
  classes_count: number
  /** Papers that students can see */
  paper_count: number
  /** To the teacher's own students, and to the teacher */
  phone?: string
  /** To the teacher alone */
  subject?: string
  subject_leader_card?: string
}

export interface SchoolClass {
  id: number
  name: string
  /** The code by which students find it */
  no: string
  /** Joining waits for the teacher */
  is_verify: boolean
  school: string
  major: string
  subject: string
  teacher_name: string
  student_count: number
  creation: string
}

export const MembershipStatus = { waiting: 0, joined: 1, refused: 2 } as const

/** One user in one class; an application while it waits. */
export interface Membership {
  id: number
  user: number
  name: string
  /** Student number */
  no: string
  status: (typeof MembershipStatus)[keyof typeof MembershipStatus]
  creation: string
  /** Papers of the class that the student has handed in */
  teacher_paper_count: number
  classes: SchoolClass
  teacher: { id: number; name: string }
  /** To the teacher alone */
  phone?: string
}

/** Where a bank or a part of it is named: one bank key, and the chapter and section where only those are meant. */
export interface Place {
  /** An own bank */
  subjectId?: number
  /** An official one; in a draw, its chapter */
  contentsId?: number
  /** Selected questions */
  simplifyId?: number
  chapterId?: number
  nodeId?: number | null
}

export interface DrawRule extends Place {
  /** "1", "2", "7", or "!7" for all but the composite ones */
  questionType?: string
  count: string
  score: string
}

export interface PaperQuestion {
  question_id: number
  score: number | string
}

export interface TeacherPaper extends Place {
  id: number
  title: string
  sub_title: string
  /** The ids of its classes between commas: ",12,15," */
  scope: string | null
  /** "2027-01-09 08:30:00", as the end */
  start_time: string
  end_time: string
  /** Minutes */
  duration: string
  customs_score: string
  total_score: number
  qnum: number
  content_name: string
  /** 0 by type, 1 by chapter, 2 by hand on a computer */
  paper_type: number
  /** 1: every student gets a paper of their own */
  is_question_random: number
  is_option_random: boolean
  /** 1: students can see it */
  status: number
  creation: string
  done_count?: number
  student_count?: number
}

/** A paper as it is read by itself. */
export interface PaperDetail extends TeacherPaper {
  questions: PaperQuestion[]
  rule: DrawRule[]
}

/** A bank in one of the teacher's folders. */
export interface TeacherBank {
  id: number
  name: string
  sub_name: string
  subject_id: number | null
  subject_type: number
  content_id: number | null
  paper?: { qnum: number; questions: number[] }
}

export interface ChapterRecord {
  id: number
  name: string
  qnum: number
  /** 99: composite questions */
  type?: number | string
  /** The chapter of a section, under one name or the other */
  chapter_id?: number
  content?: number
}

export interface PaperAnalysis {
  count: number
  pass_count: number
  /** Seconds */
  consum_time_avg: number
  total_points_avg: number
  total_points_max: number
  total_points_min: number
  /** Percent */
  pass_rate: number
  id_count: number
  no_submit_count: number
}

/** A student's attempt, as the teacher sees it. */
export interface ExamResult {
  id: number
  total_points: number
  /** Seconds */
  consum_time: number
  end_date: string
  exam_err_num: number
  content_name: string
  info?: { name: string; student_no: string; customs_score: number | string }
}

/** A paper as a student sees it, with the attempt once it is handed in. */
export interface StudentPaper extends TeacherPaper {
  scope_str: string[]
  exam?: { id: number; consum_time: number; total_points: number; correct_count: number; exam_err_num: number } | null
}
