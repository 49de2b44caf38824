/**
 * Measures the training service with one database, in a process of its own, so that its memory contains nothing else.
 * Prints the results as JSON. The arguments are the path of the database, and the numbers of students and teachers.
 */
import process from 'node:process'
import { createService } from '../../service'
import { createSubmission, getNewestHomework, signIn } from '../../service/testing'
import { studentCalls, teacherCalls } from '../../src/config/service'
import { getWeekUntilToday } from '../../src/utils/period'

export interface ServiceMeasurement {
  /** Duration of the start in ms. */
  start: number
  /** Median duration of each call in ms. */
  calls: Record<string, number>
  /** In MB. */
  memory: number
}

const [dataFile, studentCount, teacherCount] = process.argv.slice(2)
const repetitions = 15

const callTimes: Record<string, number[]> = {}
async function measure<Reply>(callName: string, sendCall: () => Promise<Reply>): Promise<Reply> {
  const startTime = performance.now()
  const reply = await sendCall()
  const times = callTimes[callName] ??= []
  times.push(performance.now() - startTime)
  return reply
}

const startTime = performance.now()
const service = createService({ dataFile })
const start = performance.now() - startTime

for (let repetition = 0; repetition < repetitions; repetition++) {
  // Accounts of different classes.
  const pickAccountNumber = (accountCount: number) => 1 + Math.floor(repetition * accountCount / repetitions)
  const student = await measure('signing in', () => signIn(service, `student${pickAccountNumber(Number(studentCount))}`))
  await measure('a child\'s homework list', () => student(studentCalls.getStudentHomeworks, { expired: 1, page: 1, limit: 3 }))
  const homework = await getNewestHomework(student)
  await measure('submitting a task', () => student(studentCalls.postStudentHomework, createSubmission(homework, 0)))
  const teacher = await signIn(service, `teacher${pickAccountNumber(Number(teacherCount))}`)
  await measure('a page of 查看学生', () => teacher(teacherCalls.viewStudents, { page: 1, limit: 6, ...getWeekUntilToday() }))
}

const calls = Object.fromEntries(Object.entries(callTimes).map(([callName, times]) => [callName, times.sort((a, b) => a - b)[repetitions >> 1]!]))
console.log(JSON.stringify({ start, calls, memory: process.memoryUsage().rss / 1e6 } satisfies ServiceMeasurement))
process.exit()
