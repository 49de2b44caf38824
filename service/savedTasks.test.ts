import { expect, it } from 'vitest'
import { teacherCalls } from '@/config/service'
import { createService } from './index'
import { countingTask, createDataFilePath, signIn } from './testing'

it('saves a teacher\'s tasks, and doesn\'t let other teachers see or change them', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const otherTeacher = await signIn(service, 'teacher2')
  const getTasks = async (user: typeof teacher) => (await user(teacherCalls.userTaskList, { page: 1, limit: 25 })).list.data

  await teacher(teacherCalls.userTaskSave, { content: countingTask })
  const { id, content } = (await getTasks(teacher))[0]!
  expect(content).toEqual(countingTask)
  await expect(otherTeacher(teacherCalls.lockTask, { id })).rejects.toThrow('找不到该记录')
  await teacher(teacherCalls.lockTask, { id })
  await teacher(teacherCalls.userTaskUpdate, { id, title: '热身' })
  expect((await getTasks(teacher))[0]).toMatchObject({ id, is_lock: 1, content: { ...countingTask, title: '热身' } })
  // The same call also unlocks a locked task.
  await teacher(teacherCalls.lockTask, { id })
  expect((await getTasks(teacher))[0]!.is_lock).toBe(0)
  expect((await getTasks(otherTeacher)).map(task => task.id)).not.toContain(id)
  await teacher(teacherCalls.userTaskDelete, { id })
  expect((await getTasks(teacher))[0]!.id).not.toBe(id)
})
