/**
 * Creates the demonstration data for the first start, so that every screen has something to show. All dates are
 * relative to the day on which the data is created. The random numbers are the same each time. The results of the
 * homework are calculated from the stored answers, so that all statistics agree.
 *
 * The functions of this file add records to the database. The other files of this folder only create the data for them.
 */
import type { Database } from '../database'
import type { PublishedHomework } from '../homework'
import type { Role, Stage, Submission } from '../schema'
import type { DemoClass } from './people'
import type { TaskRow } from '@/config/exercise'
import { createSeededRandom, pickRandom, pickRandomItems, randomInt, setRandomSource } from '@/utils/random'
import { createExpiryTime, hashPassword } from '../accounts'
import { publishHomework } from '../homework'
import { createId } from '../ids'
import { calculateHomeworkStatistics } from '../statistics'
import { addDays, formatTimestamp, getDateOfTimestamp } from '../timestamps'
import { avatarFileNames } from './avatars'
import { planClassHomework } from './homework'
import { demoClasses, teacherNames } from './people'
import { createAppUsageDates, createStageResults } from './practiceHistory'
import { createStages } from './stages'
import { createSubmissions } from './submissions'

const password = '123456'

const praise = ['做得又快又准，继续保持！', '进步很大，老师为你高兴。', '做得很棒，还可以再快一点。']
const advice = ['这次有些粗心，把错题再做一遍吧。', '坚持每天练习，你会越来越棒！', '看清题目再动手哦。']

const certificateTemplates = [
  ['明日之星', '在本月练习中荣获', '特颁此证'],
  ['心算小能手', '在心算练习中荣获', '以资鼓励'],
  ['全勤之星', '坚持每日练习，荣获', '特颁此证'],
  ['进步之星', '在本学期进步显著，荣获', '再接再厉'],
  ['听算达人', '在听算比赛中荣获', '以资鼓励'],
] as const

export function addDemoData(database: Database): void {
  setRandomSource(createSeededRandom(2024))
  try {
    addAllRecords(database)
  }
  finally {
    setRandomSource()
  }
}

/**
 * The steps share one sequence of ids and random numbers. So a change of one step also changes the ids and the random
 * data of all later steps.
 */
function addAllRecords(database: Database) {
  const now = formatTimestamp()
  const teacherIds = teacherNames.map(name => addAccount(database, 'teacher', name))
  for (const teacherId of teacherIds)
    addTextTemplates(database, teacherId)
  const stages = createStages(() => createId(database))
  for (const stage of stages)
    database.insert('stages', stage)
  for (const demoClass of demoClasses)
    addClass(database, demoClass, teacherIds[demoClass.teacherIndex]!, stages, now)
  addSavedTasks(database)
  // All accounts share one hash, because hashing is slow on purpose.
  database.run('UPDATE accounts SET password = :password', { password: hashPassword(password) })
}

/** Adds an account such as "student3". The accounts of each role are numbered from 1. Returns the id of the account. */
function addAccount(database: Database, role: Role, name: string, otherFields: { classes_id?: number, avatar?: string } = {}): number {
  const id = createId(database)
  const { accountNumber } = database.selectFirst<{ accountNumber: number }>('SELECT count(*) + 1 AS accountNumber FROM accounts WHERE side = :role', { role })!
  database.insert('accounts', {
    id,
    side: role,
    account: `${role}${accountNumber}`,
    password: '',
    name,
    expire_time: createExpiryTime(),
    ...otherFields,
  })
  return id
}

/** Adds a teacher's templates for comments and certificates. */
function addTextTemplates(database: Database, teacher_id: number) {
  for (const content of [...praise, ...advice])
    database.insert('phrases', { id: createId(database), teacher_id, content })
  for (const [title, description, conclusion] of certificateTemplates)
    database.insert('rewards', { id: createId(database), teacher_id, title, description, conclusion })
}

/** Adds a class with its students, their homework and what they have practised. */
function addClass(database: Database, { name, students }: DemoClass, teacher_id: number, stages: Stage[], now: string) {
  const classes_id = createId(database)
  database.insert('classes', { id: classes_id, teacher_id, name })
  const studentIds = students.map(([studentName, avatarNumber]) =>
    addAccount(database, 'student', studentName, { classes_id, avatar: `/pictures/${avatarFileNames[avatarNumber - 1]}` }))
  addClassHomework(database, { teacher_id, classes_id, students: studentIds }, now)
  for (const [index, studentId] of studentIds.entries())
    addPracticeHistory(database, studentId, index, stages, now)
}

/** Publishes all homework of a class. If it has already started, adds submissions, and if it is over, also comments. */
function addClassHomework(database: Database, target: { teacher_id: number, classes_id: number, students: number[] }, now: string) {
  const today = `${getDateOfTimestamp(now)} 00:00:00`
  const oneSecondInDays = 1 / 86_400
  for (const [weekIndex, plan] of planClassHomework().entries()) {
    const homework = publishHomework(database, {
      ...target,
      title: plan.title,
      start_time: addDays(today, plan.firstDay),
      end_time: addDays(today, plan.lastDay + 1 - oneSecondInDays),
      tasks: plan.tasks,
    })
    if (plan.firstDay > 0)
      continue
    for (const [studentIndex, { id: student_homework_id }] of homework.copies.entries()) {
      const submissions = createSubmissions(homework, plan, studentIndex, weekIndex, now)
      for (const [position, submission] of submissions.entries())
        database.insert('submissions', { ...submission, student_homework_id, position })
      if (plan.lastDay < 0)
        database.update('studentHomework', student_homework_id, { comment: chooseComment(homework, submissions) })
    }
  }
}

/** Returns the teacher's comment. It is empty for homework that isn't completed, and for some of the completed homework. */
function chooseComment({ subHomework }: PublishedHomework, submissions: Submission[]): string {
  const { done, last } = calculateHomeworkStatistics(subHomework.map(task => task.id), submissions)
  const hasComment = done && randomInt(1, 4) > 1
  if (!hasComment)
    return ''
  return pickRandom(last.correct > 2 * last.wrong ? praise : advice)
}

/** Adds a student's stage results, certificates and days of use. */
function addPracticeHistory(database: Database, student_id: number, studentIndex: number, stages: Stage[], now: string) {
  const subStageCount = 3 + studentIndex * 5 % 14
  const stageResults = createStageResults(stages, student_id, subStageCount, now)
  for (const stageResult of stageResults)
    database.insert('stageRuns', stageResult)

  const certificateCount = [4, 1, 0][studentIndex % 3]!
  for (const [title, description, conclusion] of pickRandomItems(certificateTemplates, certificateCount)) {
    const create_time = addDays(now, -randomInt(1, 20))
    database.insert('awards', { id: createId(database), student_id, title, description, conclusion, create_time })
  }

  const submissions = database.selectAll<{ time: string }>(`
    SELECT time FROM submissions JOIN studentHomework ON studentHomework.id = student_homework_id WHERE student_id = :student_id
  `, { student_id })
  const days = createAppUsageDates([...submissions, ...stageResults], now)
  database.run('INSERT INTO days SELECT :student_id, value FROM json_each(:days)', { student_id, days })
}

/** Saves some tasks of the published homework in the teachers' lists of saved tasks. */
function addSavedTasks(database: Database) {
  const publishedTasks = database.selectAll<{ teacher_id: number, content: TaskRow }>(`
    SELECT teacher_id, homework_content AS content FROM subHomework JOIN homework ON homework.id = homework_id ORDER BY subHomework.id
  `)
  for (const [index, task] of pickRandomItems(publishedTasks, 40).entries())
    database.insert('tasks', { id: createId(database), is_lock: index % 6 ? 0 : 1, ...task })
}
