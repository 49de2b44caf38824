import { expect, it } from 'vitest'
import { studentCalls } from '@/config/service'
import { getExerciseQa } from '@/utils/questions/exercise'
import { createService } from '../index'
import { createDataFilePath, signIn } from '../testing'

it('creates avatars, homework whose results match the stored answers, and stages with the right number of questions', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const student = await signIn(service, 'student1')
  const { userInfo } = await student(studentCalls.getUserInfo)
  expect((await service.request(`/api${userInfo.avatar}`)).headers.get('content-type')).toBe('image/svg+xml')

  for (const expired of [0, 1] as const) {
    const { list } = await student(studentCalls.getStudentHomeworks, { expired, page: 1, limit: 100 })
    expect(list.total).toBeGreaterThan(3)
    for (const { id } of list.data) {
      const { subHomework, studentSubHomework } = await student(studentCalls.getStudentHomework, { id })
      for (const attempt of studentSubHomework) {
        const { mode, exercise } = subHomework.find(task => task.id === attempt.sub_homework_id)!.homework_content
        const rightCount = exercise.answers.filter((answer, index) => answer === attempt.student_homework_content.userAnswers[index]).length
        expect([attempt.correct_count, attempt.incorrect_count]).toEqual(mode === 'kszy' ? [1, 0] : [rightCount, exercise.answers.length - rightCount])
      }
    }
  }

  const { list: stages } = await student(studentCalls.studentThrough)
  for (const { data } of stages.data.flatMap(stage => stage.subThrough.flatMap(subStage => subStage.taskitem)))
    expect(getExerciseQa(data).answers).toHaveLength(data.numberOfQuestion)
})
