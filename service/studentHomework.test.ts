import type { AttemptMetadata } from '@/config/service'
import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { Database } from './database'
import { getSubmissions } from './homework'
import { createService } from './index'
import { countingTask, createDataFilePath, createHomeworkRequest, createSubmission, getFirstClass, getNewestHomework, oralTask, signIn } from './testing'
import { parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

it('a student gets the homework that the teacher publishes, submits the answers, and corrects a mistake after the deadline', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: parseTimestamp('2030-03-01 12:00:00') })
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const { id: classId, students } = await getFirstClass(teacher)
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [students[0]]))

  const { id, ...listItem } = (await student(studentCalls.getStudentHomeworks, { expired: 0, page: 1, limit: 3 })).list.data[0]!
  expect(listItem).toMatchObject({ title: '今天的作业', done: 0, correctRate: '-', done_time: '' })
  const { totalCount: daysBefore } = await student(studentCalls.getUserData)
  const homework = await student(studentCalls.getStudentHomework, { id })
  expect(homework.subHomework.map(task => task.homework_content)).toEqual([countingTask, oralTask])

  const secondAnswers = ['9']
  const submitCounting = (duration: number, correct_count: string, incorrect_count: string, userAnswers: string[]) =>
    student(studentCalls.postStudentHomework, createSubmission(homework, 0, { duration, correct_count, incorrect_count, student_homework_content: { userAnswers, userAnswers1: secondAnswers } }))
  for (const invalidAnswers of [['3', '8', '9'], ['3', '8'.repeat(1000)]])
    await expect(submitCounting(20, '1', '1', invalidAnswers)).rejects.toThrow('答案有误')
  expect(await submitCounting(20, '1', '1', ['3', '8'])).toEqual({ done: 0 })
  vi.setSystemTime(parseTimestamp('2030-03-01 14:00:00'))
  // The child finished this task an hour ago, when the device was offline.
  expect(await student(studentCalls.postStudentHomework, createSubmission(homework, 1, { duration: 0, ended_ago: 3600 }))).toEqual({ done: 1 })

  vi.setSystemTime(parseTimestamp('2030-03-05 12:00:00'))
  expect(await submitCounting(10, '2', '0', ['3', '7'])).toEqual({ done: 1 })
  const result = { id, done: 1, correctRate: '100%', done_time: '2030-03-01 13:00:00' }
  expect((await student(studentCalls.getStudentHomeworks, { expired: 1, page: 1, limit: 3 })).list.data[0]).toMatchObject(result)
  expect(await student(studentCalls.getStudentHomework, { id })).toMatchObject({
    ...result,
    totalTime: 30,
    studentSubHomework: [
      { correct_count: 1, student_homework_content: { userAnswers: ['3', '8'], userAnswers1: secondAnswers } },
      { correct_count: 1, student_homework_content: { userAnswers: [] } },
      { correct_count: 2, student_homework_content: { userAnswers: ['3', '7'], userAnswers1: secondAnswers } },
    ],
  })
  // Only one of the two days is new: on the first day, the child had already practised.
  expect((await student(studentCalls.getUserData)).totalCount).toBe(daysBefore + 1)

  const classmate = await signIn(service, 'student2')
  await expect(classmate(studentCalls.getStudentHomework, { id })).rejects.toThrow('找不到该作业')
})

it('sorts attempts by the time when they were made, even if they arrive late or twice, or if the device\'s clock is wrong', async () => {
  const dataFile = createDataFilePath()
  const service = createService({ dataFile })
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const homework = await getNewestHomework(student)
  const { postStudentHomework } = studentCalls
  const submit = (correct_count: string, query: string) => student({ ...postStudentHomework, path: `${postStudentHomework.path}?${query}` }, createSubmission(homework, 0, { correct_count }))
  const submitFromOldPage = (correct_count: string, attempt: AttemptMetadata) => student(postStudentHomework, createSubmission(homework, 0, { correct_count, ...attempt }))
  const getRightCounts = async () => {
    const { studentSubHomework } = await student(studentCalls.getStudentHomework, { id: homework.id })
    return studentSubHomework.slice(homework.studentSubHomework.length).map(attempt => attempt.correct_count)
  }
  await submit('3', 'run_id=c&ended_ago=60')
  // A classmate's attempt doesn't change the order of the student's attempts.
  await classmate(studentCalls.postStudentHomework, createSubmission(await getNewestHomework(classmate), 0))
  await submit('4', '')
  await submitFromOldPage('1', { run_id: 'a', ended_ago: 3600 })
  await submit('1', 'run_id=a&ended_ago=3600')
  await submit('2', 'run_id=b&ended_ago=1800')
  expect(await getRightCounts()).toEqual([1, 2, 3, 4])

  // Attempts 5, 6 and 7 were made on device "x" in this order, but attempt 5 arrives last. Before attempt 7, the
  // device's clock was set back.
  await submitFromOldPage('6', { run_id: 'e', run_device: 'x', run_number: 2, ended_ago: 7200 })
  await submit('7', 'run_id=f&run_device=x&run_number=3&ended_ago=9000')
  await submit('5', 'run_id=d&run_device=x&run_number=1')
  await submit('8', 'run_id=g&run_device=y&run_number=1')
  expect(await getRightCounts()).toEqual([5, 6, 7, 1, 2, 3, 4, 8])
  const storedTimes = getSubmissions(new Database(dataFile), homework.id).map(({ time }) => time)
  expect(storedTimes).toEqual([...storedTimes].sort())
})

it('accepts the answers of the largest task', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const { id: classId, students } = await getFirstClass(teacher)
  const repeat = <Value>(value: Value, count: number) => Array.from({ length: count }, () => value)
  const questions = repeat(repeat('9999999999', 1000), 100)
  const largestTask = { ...countingTask, exercise: { ...countingTask.exercise, questions, answers: repeat('9999999999000', 100) } }
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [students[0]], { selected_task_list: [largestTask] }))
  // In 画珠训练, the child sets the result after each number.
  const userAnswers = repeat(repeat('t_9999999999000', 1000).join('__'), 100)
  const submission = createSubmission(await getNewestHomework(student), 0, { student_homework_content: { userAnswers, userAnswers1: [] } })
  expect(await student(studentCalls.postStudentHomework, submission)).toEqual({ done: 1 })
})
