/** Everything the service knows: typed tables in one object, the same in memory and in the file. */
import type { TaskRow } from '@/config/exercise'
import type { Reward, RunMark, StudentSubHomework, StudentThrough, SubHomework, SubThrough, ThroughSubmission, User } from '@/config/service'
import { mapValues } from 'es-toolkit'
import { dayOf, later, stamp } from './dates'

export type Side = 'student' | 'teacher'

export interface Account extends Readonly<User> {
  readonly id: number
  readonly side: Side
  /** Salt and hash. */
  readonly password: string
  /** The class of a student, or 0. */
  readonly classes_id: number
  /** The days on which the account was used, oldest first. */
  readonly days: readonly string[]
}

export type Session = Readonly<{ account_id: number, hash: string }>

/** `closed` classes are gone for everybody, but their homework still names them. */
type SchoolClass = Readonly<{ id: number, teacher_id: number, name: string, closed: boolean }>

export interface Homework {
  readonly id: number
  readonly teacher_id: number
  readonly classes_id: number
  readonly title: string
  readonly start_time: string
  readonly end_time: string
  /** Nobody sees a withdrawn homework any more; what was practised in it still counts. */
  readonly withdrawn: boolean
  readonly subHomework: SubHomework[]
  /** Of the message that it came with. */
  readonly message_id?: string
}

/** When a run ended, and what its device has said of it. */
export interface Run extends Omit<RunMark, 'ended_ago'> { time: string }

export interface Submission extends StudentSubHomework, Run {}

/** One student's copy of a homework. */
export interface StudentHomework {
  readonly id: number
  readonly homework_id: number
  readonly student_id: number
  readonly comment: string
  readonly submissions: readonly Submission[]
}

export interface Stage { id: number, title: string, subThrough: SubThrough[] }

interface StageRun extends Readonly<StudentThrough>, Readonly<Run>, Readonly<Pick<ThroughSubmission, 'correct_count' | 'incorrect_count' | 'duration' | 'student_through_content'>> {
  readonly student_id: number
}

/** What was awarded stays as it was, also when its template is deleted. */
interface Award extends Readonly<Reward> { readonly student_id: number, readonly create_time: string }

/** What happened to one place of a table: its record has new fields, or is gone (null). The place behind the last takes a new record. */
type Change = [table: Table, at: number, fields: object | null]

type Table = { [Name in keyof State]: State[Name] extends readonly object[] ? Name : never }[keyof State]

/** Everybody reads the tables as they stand. They are changed by `add`, `change` and `remove`, so that the file learns what is new. */
export class State {
  /** Ids are never used twice, whatever the table. */
  lastId = 0
  readonly accounts: readonly Account[] = []
  readonly sessions: readonly Session[] = []
  readonly classes: readonly SchoolClass[] = []
  readonly homework: readonly Homework[] = []
  readonly studentHomework: readonly StudentHomework[] = []
  readonly phrases: readonly Readonly<{ id: number, teacher_id: number, content: string }>[] = []
  readonly tasks: readonly Readonly<{ id: number, teacher_id: number, is_lock: 0 | 1, content: TaskRow }>[] = []
  readonly stages: readonly Stage[] = []
  readonly stageRuns: readonly StageRun[] = []
  readonly rewards: readonly Readonly<Reward & { teacher_id: number }>[] = []
  readonly awards: readonly Award[] = []
  readonly reports: readonly Readonly<{ account_id: number, selectText: string, reason: string, time: string }>[] = []

  /** What isn't in the file yet, and how each of it is taken back. */
  #news: { change: Change, undo: () => void }[] = []

  add<Name extends Table>(table: Name, ...records: State[Name][number][]) {
    for (const record of records)
      this.#note([table, this[table].length, record])
  }

  /** One that has gone meanwhile stays gone. */
  change<Name extends Table, Row extends State[Name][number]>(table: Name, record: Row, fields: Partial<Row>) {
    const at = (this[table] as readonly object[]).indexOf(record)
    if (at >= 0)
      this.#note([table, at, fields])
  }

  remove<Name extends Table>(table: Name, record: State[Name][number]) {
    const at = (this[table] as readonly object[]).indexOf(record)
    if (at >= 0)
      this.#note([table, at, null])
  }

  #note(change: Change) {
    this.#news.push({ change, undo: this.apply(change) })
  }

  /** Gives the way back. */
  apply([table, at, fields]: Change): () => void {
    const records = this[table] as object[]
    const record = records[at] as Record<string, unknown> | undefined
    if (!record) {
      records.push(fields!)
      return () => records.pop()
    }
    if (!fields) {
      records.splice(at, 1)
      return () => records.splice(at, 0, record)
    }
    const before = mapValues(fields, (_, name) => record[name])
    Object.assign(record, fields)
    return () => Object.assign(record, before)
  }

  /** What is new, for the file; `kept` once it is there. */
  news() {
    const news = [...this.#news]
    return { changes: news.map(({ change }) => change), kept: () => this.#news.splice(0, news.length) }
  }

  /** Takes back everything that isn't in the file. */
  undo() {
    for (const { undo } of this.#news.splice(0).reverse())
      undo()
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
} satisfies { [Name in Table]?: () => Partial<State[Name][number]> }

export const newId = (state: State) => ++state.lastId
