/** Creates the data that a large school has after one school year: one homework a day for each class. */
import type { Database } from '../../service/database'
import type { Role } from '../../service/schema'
import { createExpiryTime, hashPassword } from '../../service/accounts'
import { createAddSubtractTask, createBasicDrillTask } from '../../service/demo/drills'
import { publishHomework } from '../../service/homework'
import { createIds } from '../../service/ids'
import { addDays, formatTimestamp, getDateOfTimestamp } from '../../service/timestamps'

export const accountCounts = { student: 2000, teacher: 80 }
const schoolDays = 220
const questionsPerTask = 20

/** Adds accounts such as "student1", and returns their ids. */
function addAccounts(database: Database, role: Role): number[] {
  const password = hashPassword('123456')
  const ids = createIds(database, accountCounts[role])
  for (const [index, id] of ids.entries())
    database.insert('accounts', { id, side: role, account: `${role}${index + 1}`, password, name: `${index + 1}号`, expire_time: createExpiryTime() })
  return ids
}

/** Adds one class for each teacher. */
function addClasses(database: Database): { teacher_id: number, classes_id: number, students: number[] }[] {
  const studentIds = addAccounts(database, 'student')
  const teacherIds = addAccounts(database, 'teacher')
  const classIds = createIds(database, teacherIds.length)
  return teacherIds.map((teacher_id, index) => {
    const id = classIds[index]!
    const students = studentIds.filter((_, studentIndex) => studentIndex % teacherIds.length === index)
    database.insert('classes', { id, teacher_id, name: `${index + 1}班` })
    for (const student of students)
      database.update('accounts', student, { classes_id: id })
    return { teacher_id, classes_id: id, students }
  })
}

export function addSchoolYear(database: Database): void {
  const classes = addClasses(database)
  const tasks = [createAddSubtractTask('看心算', [5], questionsPerTask), createBasicDrillTask('timer', questionsPerTask), createBasicDrillTask('kanzhuxieshu', questionsPerTask)]
  const today = getDateOfTimestamp(formatTimestamp())
  const days = Array.from({ length: schoolDays }, (_, index) => getDateOfTimestamp(addDays(`${today} 00:00:00`, index + 1 - schoolDays)))
  for (const day of days) {
    for (const schoolClass of classes)
      publishHomework(database, { ...schoolClass, title: `${day} 练习`, start_time: `${day} 00:00:00`, end_time: `${day} 23:59:59`, tasks })
  }

  // Statements for many rows at once, because the year has more than a million submissions. The ids of the tasks follow
  // after the id of their homework (see `publishHomework`).
  database.run('INSERT INTO days SELECT accounts.id, value FROM accounts, json_each(:days)', { days })
  const answers = tasks.map(task => JSON.stringify({ userAnswers: task.exercise.answers, userAnswers1: [] }))
  database.run(`
    INSERT INTO submissions (student_homework_id, position, sub_homework_id, correct_count, incorrect_count, duration, time, student_homework_content)
    SELECT studentHomework.id, task.key, homework.id + 1 + task.key, :questionsPerTask - student_id % 4, student_id % 4, 90, start_time, task.value
    FROM homework JOIN studentHomework ON homework_id = homework.id JOIN json_each(:answers) AS task
    WHERE start_time < :today
  `, { questionsPerTask, answers, today })
  database.run('UPDATE studentHomework SET comment = \'继续保持！\' WHERE id % 3 = 0')
}
