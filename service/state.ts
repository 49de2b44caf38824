/** All data of the service in one object. Browser tests read this object. Older versions stored it in a JSON file. */
import type { Database } from './database'
import type { Account, Award, Homework, Session, Stage, StageRun, StudentHomework, Submission, Tables } from './schema'
import type { SubHomework } from '@/config/service'
import { groupBy } from 'es-toolkit'

export interface State {
  /** The newest id. Ids are unique across all tables. */
  lastId: number
  accounts: (Account & { days: string[] })[]
  sessions: Session[]
  classes: Required<Tables['classes']>[]
  homework: (Homework & { withdrawn: boolean, subHomework: SubHomework[] })[]
  studentHomework: (StudentHomework & { submissions: Submission[] })[]
  phrases: Tables['phrases'][]
  tasks: Required<Tables['tasks']>[]
  stages: Stage[]
  stageRuns: StageRun[]
  rewards: Tables['rewards'][]
  awards: Award[]
  reports: Tables['reports'][]
}

/** Reads all tables. Only for tests, because the data of a school is too large for the memory. */
export function readState(database: Database): State {
  const selectTable = <Row>(table: keyof Tables, order = 'rowid') => database.selectAll<Row>(`SELECT * FROM ${table} ORDER BY ${order}`)
  const days = groupBy(selectTable<Tables['days']>('days', 'day'), row => row.account_id)
  const tasks = groupBy(selectTable<Tables['subHomework']>('subHomework'), task => task.homework_id)
  const submissions = groupBy(selectTable<Tables['submissions']>('submissions', 'position'), submission => submission.student_homework_id)
  return {
    lastId: database.selectFirst<{ id: number }>('SELECT id FROM lastId')!.id,
    accounts: selectTable<Account>('accounts').map(account => ({ ...account, days: (days[account.id] ?? []).map(({ day }) => day) })),
    sessions: selectTable('sessions'),
    classes: selectTable<Required<Tables['classes']>>('classes').map(row => ({ ...row, closed: !!row.closed })),
    homework: selectTable<Tables['homework']>('homework').map(row => ({
      ...row,
      withdrawn: !!row.withdrawn,
      subHomework: (tasks[row.id] ?? []).map(({ id, homework_content }) => ({ id, homework_content })),
    })),
    studentHomework: selectTable<StudentHomework>('studentHomework').map(copy => ({
      ...copy,
      submissions: (submissions[copy.id] ?? []).map(({ student_homework_id, position, ...submission }) => submission),
    })),
    phrases: selectTable('phrases'),
    tasks: selectTable('tasks'),
    stages: selectTable('stages'),
    stageRuns: selectTable('stageRuns'),
    rewards: selectTable('rewards'),
    awards: selectTable('awards'),
    reports: selectTable('reports'),
  }
}
