/** The records that the training service keeps. Its field names stand as it sends them. */
import type { CalcCfg, ExerciseQa, TaskRow } from '../exercise'

/** What a child or a teacher has as a person. */
export interface User {
  name: string
  account: string
  /** A path below the API base, or empty. */
  avatar: string
  /** 1 speaks the plus sign when numbers are read aloud. */
  read_plus: 0 | 1
  /** 1 reads 12 as 一十二, 0 as 十二. */
  read_ten: 0 | 1
  /** Position of the formula teaching order in its list, from 1. */
  action_order: number | string
  /** Name of the teaching order that a teacher chose. */
  action?: string
  expire_time: string
}

export interface UserInfo { userInfo: User, setting: { qrcode: string, contact_mobile: string } }

/** A child on the list of its class. */
export interface Student extends Pick<User, 'account' | 'avatar'> { id: number, nickname: string }

export interface Institution {
  name: string
  personal_name: string
  personal_contact: string
}

/** The published version for each platform; one that has none is absent. */
export type VersionInfo = Partial<Record<'android' | 'ios', { version: string, url: string }>>

export interface PasswordChange { old_password: string, password: string, repassword: string }

export interface SubHomework { id: number, homework_content: TaskRow }

export type Answers = Pick<ExerciseQa, 'userAnswers' | 'userAnswers1'>

/** One submission of one task. */
export interface StudentSubHomework {
  sub_homework_id: number
  /** Seconds. */
  duration: number
  correct_count: number
  incorrect_count: number
  student_homework_content: Answers
}

export interface HomeworkListItem {
  id: number
  title: string
  start_time: string
  end_time: string
  done: 0 | 1
  correctRate: string
  done_time: string
  comment: string
}

/** One homework as its student reads it; submissions stand oldest first. */
export interface HomeworkDetail {
  id: number
  homework: { title: string, end_time: string }
  subHomework: SubHomework[]
  studentSubHomework: StudentSubHomework[]
  done: 0 | 1
  comment: string
  totalTime: number
  correctRate: string
  done_time: string
}

/**
 * Marks a run, so that one which was sent twice counts once, and one which had to wait stands where it was done. A
 * service may know neither.
 */
export interface RunMark {
  run_id?: string
  /** Seconds since the run ended. */
  ended_ago?: number
  /** Of the runs of one device the one with the higher number was done later, whatever its clock says. */
  run_device?: string
  run_number?: number
}

export interface HomeworkSubmission extends RunMark {
  duration: number
  correct_count: string
  incorrect_count: string
  sub_homework_id: string
  student_homework_id: string
  student_homework_content: Answers
}

export interface SubThrough {
  id: number
  through_id: number
  title: string
  taskitem: { mode: string, data: CalcCfg }[]
}

export interface StudentThrough { through_id: number, sub_through_id: number, star: number }

/** One stage of the stage challenge. */
export interface ThroughStage {
  id: number
  title: string
  subThroughCount: number
  subThrough: SubThrough[]
  studentThrough: StudentThrough[]
}

/** A percentage of right answers and the stars that it earns; the table rises. */
export interface ThroughStar { rate: number, star: number }

export interface ThroughSubmission extends RunMark {
  through_id: number
  sub_through_id: number
  correct_count: number
  incorrect_count: number
  duration: number
  star: number
  student_through_content: Answers[]
}

export interface Reward { id: number, title: string, description: string, conclusion: string }

/** What a teacher publishes: one homework for a class, or for some of its students. */
export interface HomeworkPublishBody {
  /** However often a message is sent, it gives one homework. A service may not know it. */
  message_id?: string
  title: string
  target_student: { classId: number, student: number[] }
  start_time: string
  end_time: string
  ruls: 'once'
  /** Week days, 0 for Sunday. */
  arrange_week: number[]
  selected_task_list: TaskRow[]
}
