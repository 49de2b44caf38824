import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { createService } from './index'
import { countingTask, createDataFilePath, createHomeworkRequest, createSubmission, getFirstClass, getNewestHomework, oralTask, signIn } from './testing'
import { addDays, formatTimestamp, getDateOfTimestamp, parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

it('a student keeps a certificate after the teacher has deleted its template, which other teachers can\'t see or delete', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const otherTeacher = await signIn(service, 'teacher2')
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const { students: [{ id: studentId }] } = await getFirstClass(teacher)
  const certificate = { title: '口算之星', description: '在口算比赛中荣获', conclusion: '特颁此证' }

  const getTemplates = async (user: typeof teacher) => (await user(teacherCalls.getRewardList, { page: 1, limit: 12 })).list.data
  const oldTemplates = await getTemplates(teacher)
  await teacher(teacherCalls.createReward, certificate)
  const { id } = (await getTemplates(teacher))[0]!
  expect((await getTemplates(otherTeacher)).map(template => template.id)).not.toContain(id)
  await expect(otherTeacher(teacherCalls.deleteReward, { id })).rejects.toThrow('找不到该奖状')
  const before = await student(studentCalls.awardList)
  await teacher(teacherCalls.awardsReward, { student_ids: [studentId, studentId], reward_id: id })
  await teacher(teacherCalls.deleteReward, { id })
  expect(await getTemplates(teacher)).toEqual(oldTemplates)
  const getNewestCertificate = async (user: typeof student) => (await user(studentCalls.getUserData)).rewardList[0]
  expect(await getNewestCertificate(student)).toMatchObject(certificate)
  expect(await getNewestCertificate(classmate)).not.toMatchObject(certificate)
  expect((await student(studentCalls.awardList)).totalAwardCount).toBe(before.totalAwardCount + 1)
})

it('a student gets a certificate for using the application on a certain number of days', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const student = await signIn(createService({ dataFile: createDataFilePath() }), 'student1')
  const { loginDays, awardList } = await student(studentCalls.awardList)
  const nextIndex = awardList.findIndex(award => !award.active)
  const getNextCertificate = async () => (await student(studentCalls.awardList)).awardList[nextIndex]!
  for (let day = loginDays + 1; day <= awardList[nextIndex]!.condition_day; day++) {
    expect((await getNextCertificate()).active).toBe(false)
    vi.setSystemTime(parseTimestamp(addDays(formatTimestamp(), 1)))
    await student(studentCalls.getUserInfo)
  }
  expect(await getNextCertificate()).toMatchObject({ active: true, date: getDateOfTimestamp(formatTimestamp()) })
})

it('counts all answered questions, but not those of tasks that are only submitted again when a child corrects other tasks', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const { id: classId, students } = await getFirstClass(teacher)
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [students[0]], { selected_task_list: [countingTask, countingTask, oralTask] }))
  const homework = await getNewestHomework(student)
  const before = await student(studentCalls.awardList)
  const classmateBefore = await classmate(studentCalls.awardList)
  for (const [description, taskIndex, duration, rightCount, userAnswers, expectedCount] of [
    ['with a mistake', 0, 20, 1, ['3', '8'], 2],
    ['all right', 1, 20, 2, ['3', '7'], 4],
    ['oral', 2, 0, 1, [], 5],
    ['the mistake once more', 0, 5, 2, ['3', '7'], 7],
    ['left out meanwhile', 1, 0, 2, ['3', '7'], 7],
    ['all once more', 1, 9, 2, ['3', '7'], 9],
    ['oral once more', 2, 0, 1, [], 10],
  ] as const) {
    await student(studentCalls.postStudentHomework, createSubmission(homework, taskIndex, {
      duration,
      correct_count: `${rightCount}`,
      incorrect_count: `${Math.max(0, userAnswers.length - rightCount)}`,
      student_homework_content: { userAnswers: [...userAnswers], userAnswers1: [] },
    }))
    expect([description, (await student(studentCalls.awardList)).totalCount - before.totalCount]).toEqual([description, expectedCount])
  }
  expect((await student(studentCalls.awardList)).totalTime - before.totalTime).toBe(54)
  expect(await classmate(studentCalls.awardList)).toEqual(classmateBefore)
})
