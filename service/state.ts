/** Everything the service knows: typed tables in one plain object, the same in memory and in the file. */
import type { TaskRow } from '@/config/exercise'
import type { Reward, StudentSubHomework, StudentThrough, SubHomework, SubThrough, ThroughSubmission, User } from '@/config/service'
import { dayOf, later, stamp } from './dates'

export type Side = 'student' | 'teacher'

export interface Account extends User {
  id: number
  side: Side
  /** Salt and hash. */
  password: string
  /** The class of a student, or 0. */
  classes_id: number
  /** The days on which the account was used, oldest first. */
  days: string[]
}

export interface Session { account_id: number, hash: string }

/** `closed` classes are gone for everybody, but their homework still names them. */
interface SchoolClass { id: number, teacher_id: number, name: string, closed: boolean }

export interface Homework {
  id: number
  teacher_id: number
  classes_id: number
  title: string
  start_time: string
  end_time: string
  /** Nobody sees a withdrawn homework any more; what was practised in it still counts. */
  withdrawn: boolean
  subHomework: SubHomework[]
}

/** When a run ended, and what tells it from every other, where its device has said so. */
export interface Run { time: string, run_id?: string }

export interface Submission extends StudentSubHomework, Run {}

/** One student's copy of a homework. */
export interface StudentHomework {
  id: number
  homework_id: number
  student_id: number
  comment: string
  submissions: Submission[]
}

export interface Stage { id: number, title: string, subThrough: SubThrough[] }

interface StageRun extends StudentThrough, Run, Pick<ThroughSubmission, 'correct_count' | 'incorrect_count' | 'duration' | 'student_through_content'> {
  student_id: number
}

/** What was awarded stays as it was, also when its template is deleted. */
export interface Award extends Reward { student_id: number, create_time: string }

export interface State {
  /** Ids are never used twice, whatever the table. */
  lastId: number
  accounts: Account[]
  sessions: Session[]
  classes: SchoolClass[]
  homework: Homework[]
  studentHomework: StudentHomework[]
  phrases: { id: number, teacher_id: number, content: string }[]
  tasks: { id: number, teacher_id: number, is_lock: 0 | 1, content: TaskRow }[]
  stages: Stage[]
  stageRuns: StageRun[]
  rewards: (Reward & { teacher_id: number })[]
  awards: Award[]
  reports: { account_id: number, selectText: string, reason: string, time: string }[]
}

export function emptyState(): State {
  return {
    lastId: 0,
    accounts: [],
    sessions: [],
    classes: [],
    homework: [],
    studentHomework: [],
    phrases: [],
    tasks: [],
    stages: [],
    stageRuns: [],
    rewards: [],
    awards: [],
    reports: [],
  }
}

/** What a new record begins with. One that was kept before a field was added gets it from here too. */
export const fresh = {
  accounts: () => ({
    avatar: '',
    read_plus: 1,
    read_ten: 0,
    action_order: 1,
    action: '',
    expire_time: `${dayOf(later(stamp(), 3650))} 23:59:59`,
    classes_id: 0,
    days: [],
  }),
  classes: () => ({ closed: false }),
  homework: () => ({ withdrawn: false }),
  studentHomework: () => ({ comment: '', submissions: [] }),
  tasks: () => ({ is_lock: 0 }),
} satisfies { [Table in keyof State]?: () => State[Table] extends (infer Row)[] ? Partial<Row> : never }

export const newId = (state: State) => ++state.lastId
