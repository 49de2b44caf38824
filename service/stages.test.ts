import type { StageRun } from './schema'
import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls } from '@/config/service'
import { Database } from './database'
import { createService } from './index'
import { createDataFilePath, signIn } from './testing'
import { parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

it('returns all stages, each with the student\'s own attempts', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const { list } = await student(studentCalls.studentThrough)
  const stage = list.data[0]!
  expect(list.data.length).toBe(list.total)
  expect(stage.studentThrough.every(attempt => attempt.through_id === stage.id && attempt.star >= 0)).toBe(true)

  // The student's attempt changes neither the stars nor the totals of a classmate.
  const getClassmateResults = () => Promise.all([classmate(studentCalls.studentThrough), classmate(studentCalls.awardList)])
  const classmateResults = await getClassmateResults()
  const newAttempt = { through_id: stage.id, sub_through_id: stage.subThrough[0]!.id, star: 3 }
  await student(studentCalls.sumbitStudentThrough, { ...newAttempt, correct_count: 5, incorrect_count: 0, duration: 12.5, student_through_content: [] })
  expect((await student(studentCalls.studentThrough)).list.data[0]!.studentThrough).toEqual([...stage.studentThrough, newAttempt])
  expect(await getClassmateResults()).toEqual(classmateResults)
})

it('compares a student\'s attempt only with the student\'s own attempts, because several children can share a tablet', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: parseTimestamp('2030-03-01 12:00:00') })
  const dataFile = createDataFilePath()
  const service = createService({ dataFile })
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const stage = (await student(studentCalls.studentThrough)).list.data[0]!
  const attempt = { through_id: stage.id, sub_through_id: stage.subThrough[0]!.id, star: 3, correct_count: 5, incorrect_count: 0, duration: 9, student_through_content: [], run_device: 'tablet' }

  await classmate(studentCalls.sumbitStudentThrough, { ...attempt, run_id: 'a', run_number: 999_999, ended_ago: 3600 })
  await student(studentCalls.sumbitStudentThrough, { ...attempt, run_id: 'a', run_number: 1, ended_ago: 60 })
  // Before this attempt, the tablet's clock was set back.
  await student(studentCalls.sumbitStudentThrough, { ...attempt, run_id: 'b', run_number: 2, ended_ago: 7200 })
  const storedAttempts = new Database(dataFile).selectAll<StageRun>('SELECT * FROM stageRuns WHERE run_device = :run_device ORDER BY rowid', attempt)
  expect(storedAttempts.map(({ time }) => time)).toEqual(['2030-03-01 11:00:00', '2030-03-01 11:59:00', '2030-03-01 11:59:00'])
})
