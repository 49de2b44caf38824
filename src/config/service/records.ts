/** Data types of the training service, with the field names of the service. */
import type { CalcCfg, ExerciseQa, TaskRow } from '../exercise'

/** Profile of a student or a teacher. */
export interface User {
  name: string
  account: string
  /** Path of the picture below the API address, or empty. */
  avatar: string
  /** 1: the voice also says the plus signs when it reads numbers aloud. */
  read_plus: 0 | 1
  /** 1: the voice reads 12 as 一十二. 0: as 十二. */
  read_ten: 0 | 1
  /** Position of the user's teaching order in the list of teaching orders, from 1. */
  action_order: number | string
  /** Name of the teaching order. Only for a teacher who selected one. */
  action?: string
  expire_time: string
}

export interface UserInfo { userInfo: User, setting: { qrcode: string, contact_mobile: string } }

/** A student in the list of a class. */
export interface Student extends Pick<User, 'account' | 'avatar'> { id: number, nickname: string }

export interface Institution {
  name: string
  personal_name: string
  personal_contact: string
}

/** Published version for each platform. A platform without a published version is missing. */
export type VersionInfo = Partial<Record<'android' | 'ios', { version: string, url: string }>>

export interface PasswordChange { old_password: string, password: string, repassword: string }

export interface SubHomework { id: number, homework_content: TaskRow }

export type Answers = Pick<ExerciseQa, 'userAnswers' | 'userAnswers1'>

/** One submission of a homework task by a student. */
export interface StudentSubHomework {
  sub_homework_id: number
  /** In seconds. */
  duration: number
  /** Number of right answers. An oral task has no questions, but counts as one right answer. */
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

/** One homework as the student sees it. The oldest submission is first in `studentSubHomework`. */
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
 * Id and time of an attempt, so that the service counts the attempt only once if it is sent twice. If it is sent late,
 * the service can still save the correct time. Not every service supports these fields.
 */
export interface AttemptMetadata {
  run_id?: string
  /** Seconds from the end of the attempt to this request. The service calculates the end time and stores only that. */
  ended_ago?: number
  /** Identifies the device. Its attempts are sorted by `run_number`, because the clock of the device can be wrong. */
  run_device?: string
  run_number?: number
}

export interface HomeworkSubmission extends AttemptMetadata {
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

/** One stage of the stage challenge (闯关). */
export interface ThroughStage {
  id: number
  title: string
  subThroughCount: number
  subThrough: SubThrough[]
  studentThrough: StudentThrough[]
}

/** Number of stars for a minimum percentage of right answers (`rate`). The list is sorted from low to high. */
export interface ThroughStar { rate: number, star: number }

export interface ThroughSubmission extends AttemptMetadata {
  through_id: number
  sub_through_id: number
  correct_count: number
  incorrect_count: number
  duration: number
  star: number
  student_through_content: Answers[]
}

export interface Reward { id: number, title: string, description: string, conclusion: string }

/** Request that publishes a homework for a class, or for some students of the class. */
export interface HomeworkPublishBody {
  /** Prevents a second homework if the same request is sent again. Not every service supports this field. */
  message_id?: string
  title: string
  target_student: { classId: number, student: number[] }
  start_time: string
  end_time: string
  ruls: 'once'
  /** Days of the week. 0 is Sunday. */
  arrange_week: number[]
  selected_task_list: TaskRow[]
}
