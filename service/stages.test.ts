import { expect, it } from 'vitest'
import { studentCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, signIn } from './testing'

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
