/**
 * The tables of the database: the types of their rows, and the SQL that creates them. Ids are unique across all tables.
 */
import type { TaskRow } from '@/config/exercise'
import type { AttemptMetadata, Reward, StudentSubHomework, SubThrough, ThroughSubmission, User } from '@/config/service'

export type Role = 'student' | 'teacher'

export interface Account extends Required<User> {
  id: number
  side: Role
  /** Salt and hash, separated by a dot. */
  password: string
  /** Id of the student's class. 0 for a student without a class, and for teachers. */
  classes_id: number
}

export interface Session { account_id: number, hash: string }

export interface Homework {
  id: number
  teacher_id: number
  classes_id: number
  title: string
  start_time: string
  end_time: string
  /** Identifies the request that published the homework, so that a repeated request doesn't publish it again. */
  message_id?: string
}

/** One student's copy of a homework, with the teacher's comment. */
export interface StudentHomework { id: number, homework_id: number, student_id: number, comment: string }

/** The end time of an attempt, and the fields with which the device identifies the attempt. */
export interface Attempt extends Omit<AttemptMetadata, 'ended_ago'> { time: string }

export interface Submission extends StudentSubHomework, Attempt {}

export interface Stage { id: number, title: string, subThrough: SubThrough[] }

export interface StageRun extends Omit<ThroughSubmission, keyof AttemptMetadata>, Attempt { student_id: number }

/** A certificate that a student got. It contains the texts of the template, because the template can be deleted. */
export interface Award extends Reward { student_id: number, create_time: string }

/** The rows of each table. Columns with a default value are optional. Objects are in columns of the type JSON. */
export interface Tables {
  accounts: Pick<Account, 'id' | 'side' | 'account' | 'password' | 'name' | 'expire_time'> & Partial<Account>
  /** The days on which each account was used. */
  days: { account_id: number, day: string }
  sessions: Session
  /** A deleted class is only marked as closed, because its homework still shows the name of the class. */
  classes: { id: number, teacher_id: number, name: string, closed?: boolean }
  /** Withdrawn homework is no longer shown, but its submissions still count for certificates. */
  homework: Homework & { withdrawn?: boolean }
  /** The tasks of each homework. */
  subHomework: { id: number, homework_id: number, homework_content: TaskRow }
  studentHomework: Pick<StudentHomework, 'id' | 'homework_id' | 'student_id'> & Partial<StudentHomework>
  /** `position` is the place in the list of all submissions of this student's homework, from 0. */
  submissions: Submission & { student_homework_id: number, position: number }
  phrases: { id: number, teacher_id: number, content: string }
  /** Tasks that teachers have saved to use them again. */
  tasks: { id: number, teacher_id: number, is_lock?: 0 | 1, content: TaskRow }
  stages: Stage
  stageRuns: StageRun
  /** Templates for certificates. */
  rewards: Reward & { teacher_id: number }
  awards: Award
  reports: { account_id: number, selectText: string, reason: string, time: string }
}

/**
 * SQL that creates the tables. To change the tables later, append another text with the SQL that changes them. Existing
 * databases then run only the texts that they haven't run yet. Their tables have rows, so SQLite accepts a new column
 * with NOT NULL only if the column also has a default value.
 */
export const schemaVersions = [`
  CREATE TABLE lastId (id INTEGER NOT NULL);
  INSERT INTO lastId VALUES (0);

  CREATE TABLE accounts (
    id INTEGER PRIMARY KEY,
    side TEXT NOT NULL,
    account TEXT NOT NULL,
    password TEXT NOT NULL,
    name TEXT NOT NULL,
    avatar TEXT NOT NULL DEFAULT '',
    read_plus INTEGER NOT NULL DEFAULT 1,
    read_ten INTEGER NOT NULL DEFAULT 0,
    action_order INTEGER NOT NULL DEFAULT 1,
    action TEXT NOT NULL DEFAULT '',
    expire_time TEXT NOT NULL,
    classes_id INTEGER NOT NULL DEFAULT 0
  );
  CREATE INDEX accountsByAccount ON accounts (account);
  CREATE INDEX accountsByClass ON accounts (classes_id);

  CREATE TABLE days (
    account_id INTEGER NOT NULL,
    day TEXT NOT NULL,
    PRIMARY KEY (account_id, day)
  ) WITHOUT ROWID;

  CREATE TABLE sessions (
    account_id INTEGER NOT NULL,
    hash TEXT NOT NULL UNIQUE
  );
  CREATE INDEX sessionsByAccount ON sessions (account_id);

  CREATE TABLE classes (
    id INTEGER PRIMARY KEY,
    teacher_id INTEGER NOT NULL,
    name TEXT NOT NULL,
    closed INTEGER NOT NULL DEFAULT 0
  );
  CREATE INDEX classesByTeacher ON classes (teacher_id);

  CREATE TABLE homework (
    id INTEGER PRIMARY KEY,
    teacher_id INTEGER NOT NULL,
    classes_id INTEGER NOT NULL,
    title TEXT NOT NULL,
    start_time TEXT NOT NULL,
    end_time TEXT NOT NULL,
    withdrawn INTEGER NOT NULL DEFAULT 0,
    message_id TEXT
  );
  CREATE INDEX homeworkByTeacher ON homework (teacher_id);

  CREATE TABLE subHomework (
    id INTEGER PRIMARY KEY,
    homework_id INTEGER NOT NULL,
    homework_content JSON NOT NULL
  );
  CREATE INDEX subHomeworkByHomework ON subHomework (homework_id);

  CREATE TABLE studentHomework (
    id INTEGER PRIMARY KEY,
    homework_id INTEGER NOT NULL,
    student_id INTEGER NOT NULL,
    comment TEXT NOT NULL DEFAULT ''
  );
  CREATE INDEX studentHomeworkByHomework ON studentHomework (homework_id);
  CREATE INDEX studentHomeworkByStudent ON studentHomework (student_id, id, homework_id);

  CREATE TABLE submissions (
    student_homework_id INTEGER NOT NULL,
    position INTEGER NOT NULL,
    sub_homework_id INTEGER NOT NULL,
    correct_count INTEGER NOT NULL,
    incorrect_count INTEGER NOT NULL,
    duration REAL NOT NULL,
    time TEXT NOT NULL,
    run_id TEXT,
    run_device TEXT,
    run_number INTEGER,
    student_homework_content JSON NOT NULL
  );
  -- Contains all columns that the statistics need, so that they are calculated without reading the answers.
  CREATE INDEX submissionResults ON submissions
    (student_homework_id, position, sub_homework_id, correct_count, incorrect_count, duration, time);

  CREATE TABLE phrases (id INTEGER PRIMARY KEY, teacher_id INTEGER NOT NULL, content TEXT NOT NULL);
  CREATE INDEX phrasesByTeacher ON phrases (teacher_id);

  CREATE TABLE tasks (
    id INTEGER PRIMARY KEY,
    teacher_id INTEGER NOT NULL,
    is_lock INTEGER NOT NULL DEFAULT 0,
    content JSON NOT NULL
  );
  CREATE INDEX tasksByTeacher ON tasks (teacher_id);

  CREATE TABLE stages (id INTEGER PRIMARY KEY, title TEXT NOT NULL, subThrough JSON NOT NULL);

  CREATE TABLE stageRuns (
    student_id INTEGER NOT NULL,
    through_id INTEGER NOT NULL,
    sub_through_id INTEGER NOT NULL,
    star INTEGER NOT NULL,
    correct_count INTEGER NOT NULL,
    incorrect_count INTEGER NOT NULL,
    duration REAL NOT NULL,
    time TEXT NOT NULL,
    run_id TEXT,
    run_device TEXT,
    run_number INTEGER,
    student_through_content JSON NOT NULL
  );
  CREATE INDEX stageRunsByStudent ON stageRuns (student_id);
  CREATE INDEX stageRunsByRunId ON stageRuns (run_id);
  CREATE INDEX stageRunsByDevice ON stageRuns (run_device);

  CREATE TABLE rewards (
    id INTEGER PRIMARY KEY,
    teacher_id INTEGER NOT NULL,
    title TEXT NOT NULL,
    description TEXT NOT NULL,
    conclusion TEXT NOT NULL
  );
  CREATE INDEX rewardsByTeacher ON rewards (teacher_id);

  CREATE TABLE awards (
    id INTEGER PRIMARY KEY,
    student_id INTEGER NOT NULL,
    title TEXT NOT NULL,
    description TEXT NOT NULL,
    conclusion TEXT NOT NULL,
    create_time TEXT NOT NULL
  );
  CREATE INDEX awardsByStudent ON awards (student_id);

  CREATE TABLE reports (
    account_id INTEGER NOT NULL,
    selectText TEXT NOT NULL,
    reason TEXT NOT NULL,
    time TEXT NOT NULL
  );
`]
