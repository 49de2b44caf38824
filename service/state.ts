/** The data of the service: typed tables in one object. The data file contains the same tables. */
import type { TaskRow } from '@/config/exercise'
import type { AttemptMetadata, Reward, StudentSubHomework, StudentThrough, SubHomework, SubThrough, ThroughSubmission, User } from '@/config/service'
import { mapValues } from 'es-toolkit'
import { addDays, formatTimestamp, getDateOfTimestamp } from './timestamps'

export type Role = 'student' | 'teacher'

export interface Account extends Readonly<User> {
  readonly id: number
  readonly side: Role
  /** Salt and hash, separated by a dot. */
  readonly password: string
  /** Id of the student's class. 0 for a student without a class, and for teachers. */
  readonly classes_id: number
  /** Days on which the account was used, oldest first. */
  readonly days: readonly string[]
}

export type Session = Readonly<{ account_id: number, hash: string }>

/** A deleted class is only marked as `closed`, because its homework still shows the name of the class. */
type SchoolClass = Readonly<{ id: number, teacher_id: number, name: string, closed: boolean }>

export interface Homework {
  readonly id: number
  readonly teacher_id: number
  readonly classes_id: number
  readonly title: string
  readonly start_time: string
  readonly end_time: string
  /** Withdrawn homework is no longer shown, but its submissions still count for certificates. */
  readonly withdrawn: boolean
  readonly subHomework: SubHomework[]
  /** Identifies the request that published the homework, so that a repeated request doesn't publish it again. */
  readonly message_id?: string
}

/** The end time of an attempt, and the fields with which the device identifies the attempt. */
export interface Attempt extends Omit<AttemptMetadata, 'ended_ago'> { time: string }

export interface Submission extends StudentSubHomework, Attempt {}

/** One student's copy of a homework, with the student's submissions and the teacher's comment. */
export interface StudentHomework {
  readonly id: number
  readonly homework_id: number
  readonly student_id: number
  readonly comment: string
  readonly submissions: readonly Submission[]
}

export interface Stage { id: number, title: string, subThrough: SubThrough[] }

interface StageRun extends Readonly<StudentThrough>, Readonly<Attempt>, Readonly<Pick<ThroughSubmission, 'correct_count' | 'incorrect_count' | 'duration' | 'student_through_content'>> {
  readonly student_id: number
}

/**
 * A certificate that a student got. The texts are copied from the template, because teachers can delete the template.
 */
interface Award extends Readonly<Reward> { readonly student_id: number, readonly create_time: string }

/**
 * A change of the record at `index`. `fields` contains the changed values, or null if the record was deleted. For a new
 * record, `index` is the length of the table, and `fields` is the whole record.
 */
type Change = [table: TableName, index: number, fields: object | null]

type TableName = { [Name in keyof State]: State[Name] extends readonly object[] ? Name : never }[keyof State]

/** All tables of the service. Change them only with `add`, `change` and `remove`. Other changes aren't saved. */
export class State {
  /** The newest id. Ids are unique across all tables. */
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

  /** Changes that aren't in the data file yet, each with a function that undoes the change. */
  #unsavedChanges: { change: Change, undo: () => void }[] = []

  add<Table extends TableName>(table: Table, ...records: State[Table][number][]) {
    for (const record of records)
      this.#applyAndRecord([table, this[table].length, record])
  }

  /** Changes some fields of a record. Does nothing if the record was deleted in the meantime. */
  change<Table extends TableName, SomeRecord extends State[Table][number]>(table: Table, record: SomeRecord, fields: Partial<SomeRecord>) {
    const index = (this[table] as readonly object[]).indexOf(record)
    if (index >= 0)
      this.#applyAndRecord([table, index, fields])
  }

  remove<Table extends TableName>(table: Table, record: State[Table][number]) {
    const index = (this[table] as readonly object[]).indexOf(record)
    if (index >= 0)
      this.#applyAndRecord([table, index, null])
  }

  #applyAndRecord(change: Change) {
    this.#unsavedChanges.push({ change, undo: this.applyChange(change) })
  }

  /**
   * Applies a change to the tables, but doesn't mark the change as unsaved. Returns a function that undoes the change.
   */
  applyChange([table, index, fields]: Change): () => void {
    const records = this[table] as object[]
    const record = records[index] as Record<string, unknown> | undefined
    if (!record) {
      records.push(fields!)
      return () => records.pop()
    }
    if (!fields) {
      records.splice(index, 1)
      return () => records.splice(index, 0, record)
    }
    const oldValues = mapValues(fields, (_, name) => record[name])
    Object.assign(record, fields)
    return () => Object.assign(record, oldValues)
  }

  /** Returns all unsaved changes. Call `markAsSaved` after the changes are written to the file. */
  getUnsavedChanges(): { changes: Change[], markAsSaved: () => void } {
    const changesToSave = [...this.#unsavedChanges]
    return { changes: changesToSave.map(({ change }) => change), markAsSaved: () => this.#unsavedChanges.splice(0, changesToSave.length) }
  }

  undoUnsavedChanges(): void {
    for (const { undo } of this.#unsavedChanges.splice(0).reverse())
      undo()
  }
}

/** Default values of new records. Also used for fields that are missing in an older data file. */
export const defaultFields = {
  accounts: () => ({
    avatar: '',
    read_plus: 1,
    read_ten: 0,
    action_order: 1,
    action: '',
    expire_time: `${getDateOfTimestamp(addDays(formatTimestamp(), 3650))} 23:59:59`,
    classes_id: 0,
    days: [],
  }),
  classes: () => ({ closed: false }),
  homework: () => ({ withdrawn: false }),
  studentHomework: () => ({ comment: '', submissions: [] }),
  tasks: () => ({ is_lock: 0 }),
} satisfies { [Name in TableName]?: () => Partial<State[Name][number]> }

export const createId = (state: State): number => ++state.lastId
