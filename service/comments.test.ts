/*
 * Runs the comment handlers through a whole service, with signed-in users making the same calls as
 * the editions' configuration names. Each test creates its own service and then acts as two
 * teachers, to check that one can't touch what belongs to the other.
 */
import { expect, it } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, signIn } from './testing'

it('saves phrases for a teacher\'s comments, and doesn\'t let other teachers see or delete them', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const otherTeacher = await signIn(service, 'teacher2')
  // The handler sorts phrases by ID, so the last one counts as the newest. The list must not be
  // empty, so teacher2 needs phrases too.
  const getNewestPhrase = async (user: typeof teacher) => (await user(teacherCalls.getPhrasesList, { page: 1, limit: 500 })).list.at(-1)!

  await teacher(teacherCalls.savePhrases, { content: '真棒' })
  const { id, content } = await getNewestPhrase(teacher)
  expect(content).toBe('真棒')
  expect((await getNewestPhrase(otherTeacher)).content).not.toBe('真棒')
  await expect(otherTeacher(teacherCalls.delPhrases, { id })).rejects.toThrow('找不到该评语')
  // Succeeds only if the rejected call above left the phrase in place.
  await teacher(teacherCalls.delPhrases, { id })
  expect((await getNewestPhrase(teacher)).content).not.toBe('真棒')
})

it('shows a teacher\'s comment to the student, in the list of homework and in the homework itself', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const otherTeacher = await signIn(service, 'teacher2')
  const student = await signIn(service, 'student1')
  const getNewestHomework = async () => (await student(studentCalls.getStudentHomeworks, { expired: 0, page: 1, limit: 1 })).list.data[0]!
  const { id } = await getNewestHomework()

  await expect(otherTeacher(teacherCalls.submitComment, { id, evaluate: '好' })).rejects.toThrow('找不到该作业')
  // The spaces around the text check that it is trimmed before it is stored.
  await teacher(teacherCalls.submitComment, { id, evaluate: ' 很好 ' })
  expect(await getNewestHomework()).toMatchObject({ id, comment: '很好' })
  expect((await student(studentCalls.getStudentHomework, { id })).comment).toBe('很好')
})
