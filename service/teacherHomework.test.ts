import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, createHomeworkRequest, createSubmission, getFirstClass, getNewestHomework, signIn } from './testing'
import { parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

it('a teacher finds a homework, sees the students\' answers, and withdraws the homework', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const { id: classId, students: [myAccount, classmate, secondClassmate, notSelectedStudent] } = await getFirstClass(teacher)
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount, classmate, secondClassmate]))
  const homework = await getNewestHomework(student)
  for (const [taskIndex, incorrect_count] of [[0, '1'], [1, '0'], [0, '0']] as const)
    await student(studentCalls.postStudentHomework, createSubmission(homework, taskIndex, { incorrect_count }))

  const findHomework = async (key: string) => (await teacher(teacherCalls.homeworkList, { key, page: 1, limit: 3 })).list.data[0]
  const published = (await findHomework(''))!
  expect(published).toMatchObject({ title: '今天的作业', notCount: 2, notCommentCount: 1, classes: { studen_count: 3 } })
  expect(await findHomework(classmate.nickname)).toEqual(published)
  await teacher(teacherCalls.editStudent, { id: `${classmate.id}`, nickname: 'Tom王' })
  expect(await findHomework('tom')).toEqual(published)
  expect(await findHomework(published.classes!.classes_name)).toEqual(published)
  expect(await findHomework(notSelectedStudent.nickname)).not.toEqual(published)
  expect((await teacher(teacherCalls.getStudentList, { homework_id: `${published.id}`, page: 1, limit: 6 })).list.data).toMatchObject([
    { id: homework.id, student_id: myAccount.id, incorrectTotalCount: 0, correctRate: '100%' },
    { student_id: classmate.id, done_time: '', correctRate: '-' },
    { student_id: secondClassmate.id },
  ])
  const { studentSubHomework } = await teacher(teacherCalls.viewStudentDetail, { id: `${homework.id}`, student_id: `${myAccount.id}` })
  expect(studentSubHomework).toHaveLength(3)
  expect(studentSubHomework).toEqual((await student(studentCalls.getStudentHomework, { id: homework.id })).studentSubHomework)

  const otherTeacher = await signIn(service, 'teacher2')
  expect((await otherTeacher(teacherCalls.homeworkList, { page: 1, limit: 1 })).list.data[0]!.id).not.toBe(published.id)
  await expect(otherTeacher(teacherCalls.homeworkDetail, { id: `${published.id}` })).rejects.toThrow('找不到该作业')
  await expect(otherTeacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount]))).rejects.toThrow('找不到该班级')

  await teacher(teacherCalls.homeworkCancel, { id: published.id })
  await expect(student(studentCalls.getStudentHomework, { id: homework.id })).rejects.toThrow('找不到该作业')
  // Another device of the teacher may still show the homework and offer to publish it again.
  await expect(teacher(teacherCalls.redoHomework, { id: published.id })).rejects.toThrow('找不到该作业')
})

it('lists homework by its start and end time, and publishes it again only for students who are still in the class', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: parseTimestamp('2030-02-25 12:00:00') })
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const removedStudent = await signIn(service, 'student2')
  const { id: classId, students: [myAccount, classmate] } = await getFirstClass(teacher)
  const period = { start_time: '2030-03-01 08:00:00', end_time: '2030-03-02 18:00:00' }
  await expect(teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount], { start_time: period.end_time, end_time: period.start_time }))).rejects.toThrow('结束时间不能早于开始时间')
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount, classmate], { title: '假期作业', ...period }))

  const getIds = (homeworkList: { id: number, title: string }[]) => homeworkList.filter(({ title }) => title === '假期作业').map(({ id }) => id)
  const getIdsForTeacher = async (status: number) => getIds((await teacher(teacherCalls.homeworkList, { status, page: 1, limit: 500 })).list.data)
  const getIdsForStudent = async (user: typeof student, expired: 0 | 1) => getIds((await user(studentCalls.getStudentHomeworks, { expired, page: 1, limit: 500 })).list.data)
  const countHomeworkInLists = async () => {
    const lists = await Promise.all([getIdsForTeacher(1), getIdsForTeacher(2), getIdsForTeacher(3), getIdsForStudent(student, 0), getIdsForStudent(student, 1)])
    return lists.map(ids => ids.length)
  }
  for (const [now, ...expected] of [
    // Number of homework assignments in each list. Teacher: running, not started, expired. Student: current, past.
    ['2030-03-01 07:59:59', 0, 1, 0, 0, 0],
    ['2030-03-01 08:00:00', 1, 0, 0, 1, 0],
    ['2030-03-02 18:00:00', 1, 0, 0, 1, 0],
    ['2030-03-02 18:00:01', 0, 0, 1, 0, 1],
  ] as const) {
    vi.setSystemTime(parseTimestamp(now))
    expect([now, ...await countHomeworkInLists()]).toEqual([now, ...expected])
  }

  // If the clock of the teacher's tablet is days behind, the tablet offers an end time that has already passed.
  await expect(teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount], period))).rejects.toThrow('结束时间已过')

  vi.setSystemTime(parseTimestamp('2030-03-10 12:00:00'))
  const [id] = await getIdsForTeacher(0)
  await teacher(teacherCalls.delStudent, { id: [classmate.id] })
  await teacher(teacherCalls.redoHomework, { id })
  expect(await countHomeworkInLists()).toEqual([1, 0, 1, 1, 1])
  expect(await getIdsForStudent(removedStudent, 0)).toEqual([])
  const [newId] = await getIdsForTeacher(1)
  expect(await teacher(teacherCalls.homeworkDetail, { id: `${newId}` })).toMatchObject({ start_time: '2030-03-10 08:00:00', end_time: '2030-03-11 18:00:00' })

  // A homework for one afternoon is published again in the evening, so it ends at midnight instead of 18:00.
  const afternoon = { start_time: '2030-03-10 13:00:00', end_time: '2030-03-10 18:00:00' }
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount], { title: '假期作业', ...afternoon }))
  vi.setSystemTime(parseTimestamp('2030-03-10 20:00:00'))
  const [expiredId] = await getIdsForTeacher(3)
  await teacher(teacherCalls.redoHomework, { id: expiredId })
  const [latestId] = await getIdsForTeacher(0)
  expect(await teacher(teacherCalls.homeworkDetail, { id: `${latestId}` })).toMatchObject({ start_time: afternoon.start_time, end_time: '2030-03-10 23:59:59' })

  await teacher(teacherCalls.delStudent, { id: [myAccount.id] })
  await expect(teacher(teacherCalls.redoHomework, { id })).rejects.toThrow('这些学生都已不在该班级')
})

it('publishes a homework only once if the request is repeated, but again after the homework was withdrawn', async () => {
  const teacher = await signIn(createService({ dataFile: createDataFilePath() }), 'teacher1')
  const { id: classId, students } = await getFirstClass(teacher)
  const publish = () => teacher(teacherCalls.addTask, createHomeworkRequest(classId, [students[0]], { message_id: 'a' }))
  const getHomeworkList = async () => (await teacher(teacherCalls.homeworkList, { page: 1, limit: 100 })).list
  const { total } = await getHomeworkList()
  await publish()
  await publish()
  const { data: [latest], total: newTotal } = await getHomeworkList()
  expect(newTotal).toBe(total + 1)
  await teacher(teacherCalls.homeworkCancel, { id: latest!.id })
  await publish()
  expect((await getHomeworkList()).total).toBe(total + 1)
})
