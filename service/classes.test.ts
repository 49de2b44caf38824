import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, createHomeworkRequest, createSubmission, getFirstClass, getNewestHomework, signIn } from './testing'
import { parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

const anyTime = { start_time: '', end_time: '' }

it('a teacher moves a student from one class to another', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const getClasses = async () => (await teacher(teacherCalls.getClassLists)).lists.data
  const getAccountNames = async (id: number) => (await teacher(teacherCalls.classDetail, { id: `${id}` })).info.student.map(({ account }) => account)
  // The second student, because a search that ignores the account would find the first.
  const { id: oldClassId, students: [, { id, account }] } = await getFirstClass(teacher)

  await teacher(teacherCalls.addClass, { name: '周末班' })
  const { id: newClassId } = (await getClasses()).find(({ name }) => name === '周末班')!
  await expect(teacher(teacherCalls.addClass, { name: '周末班' })).rejects.toThrow('已有同名班级')
  await expect(teacher(teacherCalls.addClass, { name: '班'.repeat(31) })).rejects.toThrow('最多30个字')
  await teacher(teacherCalls.editClass, { id: `${newClassId}`, name: '班'.repeat(30) })
  await teacher(teacherCalls.editClass, { id: `${newClassId}`, name: '周日班' })

  await expect(teacher(teacherCalls.addStudent, { account, classes_id: `${newClassId}` })).rejects.toThrow('该学生已在其他班级')
  await teacher(teacherCalls.delStudent, { id: [id] })
  await teacher(teacherCalls.addStudent, { account, classes_id: `${newClassId}` })
  await teacher(teacherCalls.editStudent, { id: `${id}`, nickname: 'Tom王' })
  expect(await getAccountNames(newClassId)).toEqual([account])
  expect(await getAccountNames(oldClassId)).not.toContain(account)
  for (const key of ['周日', 'tom']) {
    const { list } = await teacher(teacherCalls.viewStudents, { page: 1, limit: 6, key, ...anyTime })
    expect(list.data).toMatchObject([{ id, nickname: 'Tom王', classes_name: '周日班' }])
  }

  await teacher(teacherCalls.addTask, createHomeworkRequest(newClassId, [{ id }]))
  await teacher(teacherCalls.delClass, { id: [newClassId] })
  expect((await getClasses()).map(({ name }) => name)).not.toContain('周日班')
  // The other classes keep their students.
  expect((await getClasses()).map(({ studentCount }) => studentCount)).toEqual([11, 9])
  const homework = (await teacher(teacherCalls.homeworkList, { page: 1, limit: 3 })).list.data[0]!
  expect(homework.classes?.classes_name).toBe('周日班')
  expect((await teacher(teacherCalls.homeworkDetail, { id: `${homework.id}` })).classes).toEqual(homework.classes)
  // The name of a deleted class can be used again.
  await teacher(teacherCalls.addClass, { name: '周日班' })

  // The student of the deleted class can join the class of another teacher, who doesn't see the student's old homework.
  const otherTeacher = await signIn(service, 'teacher2')
  const otherClass = await getFirstClass(otherTeacher)
  await otherTeacher(teacherCalls.addStudent, { account, classes_id: `${otherClass.id}` })
  expect((await otherTeacher(teacherCalls.viewStudents, { page: 1, limit: 6, key: 'Tom王', ...anyTime })).list.data).toMatchObject([{ id, totalCount: 0 }])
  expect((await otherTeacher(teacherCalls.viewStudentSituation, { student_id: id, page: 1, limit: 4, is_comment: '', ...anyTime })).list.data).toEqual([])
})

it('each row of a list is on exactly one page', async () => {
  const teacher = await signIn(createService({ dataFile: createDataFilePath() }), 'teacher1')
  const pages = await Promise.all([1, 2, 3, 4, 5].map(async page => (await teacher(teacherCalls.viewStudents, { page, limit: 6, ...anyTime })).list))
  expect(pages.map(({ data, total, per_page, current_page, last_page }) => [data.length, total, per_page, current_page, last_page]))
    .toEqual([[6, 21, 6, 1, 4], [6, 21, 6, 2, 4], [6, 21, 6, 3, 4], [3, 21, 6, 4, 4], [0, 21, 6, 5, 4]])
  expect(new Set(pages.flatMap(({ data }) => data.map(({ id }) => id))).size).toBe(21)
})

it('shows a teacher the results of the students for the homework of a period', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: parseTimestamp('2030-01-01 12:00:00') })
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const { id: classId, students: [myAccount, classmate] } = await getFirstClass(teacher)
  // Later than all homework of the demonstration data, so that the results of these days contain nothing else.
  await teacher(teacherCalls.addTask, createHomeworkRequest(classId, [myAccount, classmate], { start_time: '2030-06-03 08:00:00', end_time: '2030-06-05 00:00:00' }))
  vi.setSystemTime(parseTimestamp('2030-06-04 12:00:00'))
  const homework = await getNewestHomework(student)
  await student(studentCalls.postStudentHomework, createSubmission(homework, 0, { duration: 20, correct_count: '1', incorrect_count: '1' }))
  await student(studentCalls.postStudentHomework, createSubmission(homework, 1, { duration: 0 }))
  await student(studentCalls.postStudentHomework, createSubmission(homework, 0, { duration: 10, correct_count: '2' }))

  const firstDay = { start_time: '2030-06-03', end_time: '2030-06-03' }
  const myResults = { totalCount: 1, notCount: 0, totalSmallCount: 3, correctRate: '100%', firstCorrectRate: '67%' }
  expect(await teacher(teacherCalls.viewStudentStatistical, { id: myAccount.id, ...firstDay })).toMatchObject(myResults)
  expect((await teacher(teacherCalls.viewStudents, { page: 1, limit: 2, ...firstDay })).list.data)
    .toMatchObject([myResults, { totalCount: 1, notCount: 1, totalSmallCount: 0, correctRate: '-' }])
  expect((await teacher(teacherCalls.viewStudentSituation, { student_id: myAccount.id, page: 1, limit: 4, is_comment: '0', ...firstDay })).list.data)
    .toMatchObject([{ id: homework.id, totalSmallCount: 3, incorrectTotalCount: 0, firstCorrectRate: '67%', totalTime: '00:00:30', firstTotalTime: '00:00:20' }])

  // The homework ends at 00:00, so June 4th is its last day.
  for (const [day, homeworkCount] of [['2030-06-02', 0], ['2030-06-03', 1], ['2030-06-04', 1], ['2030-06-05', 0]] as const) {
    const query = { page: 1, limit: 6, start_time: day, end_time: day }
    const { list: { data: students } } = await teacher(teacherCalls.viewStudents, query)
    const { list: { total } } = await teacher(teacherCalls.viewStudentSituation, { student_id: classmate.id, is_comment: '', ...query })
    expect([day, students[1]!.notCount, total]).toEqual([day, homeworkCount, homeworkCount])
  }

  // A withdrawn homework no longer counts as unfinished.
  const { id } = (await teacher(teacherCalls.homeworkList, { page: 1, limit: 1 })).list.data[0]!
  await teacher(teacherCalls.homeworkCancel, { id })
  expect(await teacher(teacherCalls.viewStudentStatistical, { id: classmate.id, ...firstDay })).toMatchObject({ totalCount: 0, notCount: 0 })
})
