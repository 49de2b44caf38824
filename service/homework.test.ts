import type { TaskRow } from '@/config/exercise'
import { afterEach, expect, it, vi } from 'vitest'
import { createService } from './index'
import { countingTask, createDataFilePath, createHomeworkRequest, oralTask, signIn } from './testing'
import { addDays, formatTimestamp, parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

it('a student gets the homework that a teacher publishes, and the teacher gets the student\'s answers', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const otherStudent = await signIn(service, 'student2')

  const { lists } = await teacher('GET /teacher/classes/index')
  const classId: number = lists.data[0].id
  const { info } = await teacher('GET /teacher/classes/detail', { id: `${classId}` })
  const [myAccount, classmate, secondClassmate, notSelectedStudent] = info.student
  // Ends after all homework of the demonstration data, so that the statistics of its last day contain nothing else.
  const end_time = addDays(formatTimestamp(), 400)
  const homeworkRequest = { ...createHomeworkRequest(classId, [myAccount.id, classmate.id, secondClassmate.id]), end_time }
  await expect(teacher('POST /teacher/homework/save', { ...homeworkRequest, start_time: addDays(end_time, 1) })).rejects.toThrow('结束时间不能早于开始时间')
  await teacher('POST /teacher/homework/save', homeworkRequest)

  const [given] = (await student('GET /student/homework/list', { expired: 0, page: 1, limit: 3 })).list.data
  expect(given).toMatchObject({ title: '今天的作业', done: 0, correctRate: '-', done_time: '' })
  const { subHomework } = await student('GET /student/homework/detail', { id: given.id })
  expect(subHomework.map((task: { homework_content: TaskRow }) => task.homework_content)).toEqual([countingTask, oralTask])

  const submit = (task: number, duration: number, correct: number, wrong: number, userAnswers: string[]) => student('POST /student/homework/save', {
    duration,
    correct_count: `${correct}`,
    incorrect_count: `${wrong}`,
    sub_homework_id: `${subHomework[task].id}`,
    student_homework_id: `${given.id}`,
    student_homework_content: { userAnswers, userAnswers1: [] },
  })
  for (const invalidAnswers of [['3', '8', '9'], ['3', '8'.repeat(1000)]])
    await expect(submit(0, 20, 1, 1, invalidAnswers)).rejects.toThrow('答案有误')
  expect(await submit(0, 20, 1, 1, ['3', '8'])).toEqual({ done: 0 })
  expect(await submit(1, 0, 1, 0, [])).toEqual({ done: 1 })
  expect(await submit(0, 10, 2, 0, ['3', '7'])).toEqual({ done: 1 })

  const myHomework = await student('GET /student/homework/detail', { id: given.id })
  expect(myHomework).toMatchObject({ done: 1, totalTime: 30, correctRate: '100%' })
  expect(myHomework.studentSubHomework.map((run: { correct_count: number }) => run.correct_count)).toEqual([1, 1, 2])

  const [published] = (await teacher('GET /teacher/homework/list', { page: 1, limit: 3 })).list.data
  expect(published).toMatchObject({ title: '今天的作业', notCount: 2, notCommentCount: 1, classes: { studen_count: 3 } })
  const isFoundBy = async (key: string) => (await teacher('GET /teacher/homework/list', { key, page: 1, limit: 3 })).list.data[0]?.id === published.id
  expect([await isFoundBy(classmate.nickname), await isFoundBy(published.classes.classes_name), await isFoundBy(notSelectedStudent.nickname)]).toEqual([true, true, false])
  const { list: { data: rows } } = await teacher('GET /teacher/homework/getStudentList', { homework_id: published.id, page: 1, limit: 6 })
  expect(rows).toMatchObject([{ id: given.id, student_id: myAccount.id, incorrectTotalCount: 0, correctRate: '100%' }, { student_id: classmate.id, done_time: '', correctRate: '-' }, { student_id: secondClassmate.id }])
  const reviewedHomework = await teacher('GET /teacher/studentHomework/detail', { id: given.id, student_id: myAccount.id })
  expect(reviewedHomework.studentSubHomework).toEqual(myHomework.studentSubHomework)
  const today = formatTimestamp().slice(0, 10)
  const situation = await teacher('GET /teacher/studentHomework/list', { student_id: myAccount.id, page: 1, limit: 4, start_time: today, end_time: today, is_comment: '0' })
  expect(situation.list.data.find((row: { id: number }) => row.id === given.id))
    .toMatchObject({ totalSmallCount: 3, incorrectTotalCount: 0, firstCorrectRate: '67%', totalTime: '00:00:30', firstTotalTime: '00:00:20' })
  const lastDay = { start_time: end_time.slice(0, 10), end_time: end_time.slice(0, 10) }
  const myStatistics = { totalCount: 1, notCount: 0, totalSmallCount: 3, correctRate: '100%', firstCorrectRate: '67%' }
  expect(await teacher('GET /teacher/student/detail', { id: myAccount.id, ...lastDay })).toMatchObject(myStatistics)
  expect((await teacher('GET /teacher/student/list', { page: 1, limit: 6, ...lastDay })).list.data.slice(0, 2))
    .toMatchObject([myStatistics, { totalCount: 1, notCount: 1, totalSmallCount: 0, correctRate: '-' }])
  const tomorrow = addDays(formatTimestamp(), 1).slice(0, 10)
  await teacher('POST /teacher/homework/save', { ...createHomeworkRequest(classId, [myAccount.id]), title: '只在今天', start_time: `${today} 00:00:00`, end_time: `${tomorrow} 00:00:00` })
  const getTitles = async (day: string) => (await teacher('GET /teacher/studentHomework/list', { student_id: myAccount.id, page: 1, limit: 100, start_time: day, end_time: day })).list.data.map((row: { title: string }) => row.title)
  expect(await getTitles(today)).toContain('只在今天')
  expect(await getTitles(tomorrow)).not.toContain('只在今天')

  await teacher('POST /teacher/studentHomework/submitComment', { id: given.id, evaluate: ' 很好 ' })
  expect((await student('GET /student/homework/detail', { id: given.id })).comment).toBe('很好')
  expect((await student('GET /student/homework/list', { expired: 0, page: 1, limit: 100 })).list.data.find((row: { id: number }) => row.id === given.id).comment).toBe('很好')

  await expect(otherStudent('GET /student/homework/detail', { id: given.id })).rejects.toThrow('找不到该作业')
  const otherTeacher = await signIn(service, 'teacher2')
  await expect(otherTeacher('GET /teacher/homework/detail', { id: published.id })).rejects.toThrow('找不到该作业')
  await expect(otherTeacher('POST /teacher/studentHomework/submitComment', { id: given.id, evaluate: '好' })).rejects.toThrow('找不到该作业')
  await expect(otherTeacher('POST /teacher/homework/save', createHomeworkRequest(classId, [myAccount.id]))).rejects.toThrow('找不到该班级')

  await teacher('POST /teacher/homework/cancel', { id: published.id })
  await expect(student('GET /student/homework/detail', { id: given.id })).rejects.toThrow('找不到该作业')
})

it('lists homework by its start and end time, and publishes it again only for students who are still in the class', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: parseTimestamp('2030-02-25 12:00:00') })
  const service = createService({ dataFile: createDataFilePath() })
  const [teacher, student, removedStudent] = await Promise.all(['teacher1', 'student1', 'student2'].map(name => signIn(service, name)))
  const [{ id: classId }] = (await teacher!('GET /teacher/classes/index')).lists.data
  const [myAccount, classmate] = (await teacher!('GET /teacher/classes/detail', { id: classId })).info.student
  const title = '假期作业'
  await teacher!('POST /teacher/homework/save', { ...createHomeworkRequest(classId, [myAccount.id, classmate.id]), title, start_time: '2030-03-01 08:00:00', end_time: '2030-03-02 18:00:00' })

  const getHomeworkIds = async (sendRequest: typeof teacher, path: string, query: object): Promise<number[]> =>
    (await sendRequest!(`GET ${path}`, { ...query, page: 1, limit: 500 })).list.data.filter((row: { title: string }) => row.title === title).map((row: { id: number }) => row.id)
  const countHomeworkInLists = async () => [
    ...await Promise.all([1, 2, 3].map(async status => (await getHomeworkIds(teacher, '/teacher/homework/list', { status })).length)),
    ...await Promise.all([0, 1].map(async expired => (await getHomeworkIds(student, '/student/homework/list', { expired })).length)),
  ]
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
  await expect(teacher!('POST /teacher/homework/save', { ...createHomeworkRequest(classId, [myAccount.id]), start_time: '2030-03-01 08:00:00', end_time: '2030-03-02 18:00:00' })).rejects.toThrow('结束时间已过')

  vi.setSystemTime(parseTimestamp('2030-03-10 12:00:00'))
  const [id] = await getHomeworkIds(teacher, '/teacher/homework/list', {})
  await teacher!('POST /teacher/student/delete', { id: [classmate.id] })
  await teacher!('POST /teacher/homework/redoHomework', { id })
  expect(await countHomeworkInLists()).toEqual([1, 0, 1, 1, 1])
  expect(await getHomeworkIds(removedStudent, '/student/homework/list', { expired: 0 })).toEqual([])
  const [newId] = await getHomeworkIds(teacher, '/teacher/homework/list', { status: 1 })
  expect(await teacher!('GET /teacher/homework/detail', { id: newId })).toMatchObject({ start_time: '2030-03-10 08:00:00', end_time: '2030-03-11 18:00:00' })

  await teacher!('POST /teacher/student/delete', { id: [myAccount.id] })
  await expect(teacher!('POST /teacher/homework/redoHomework', { id })).rejects.toThrow('这些学生都已不在该班级')
})

it('publishes a homework only once if the request is repeated, but again after the homework was withdrawn', async () => {
  const teacher = await signIn(createService({ dataFile: createDataFilePath() }), 'teacher1')
  const classId: number = (await teacher('GET /teacher/classes/index')).lists.data[0].id
  const [{ id }] = (await teacher('GET /teacher/classes/detail', { id: `${classId}` })).info.student
  const send = () => teacher('POST /teacher/homework/save', { ...createHomeworkRequest(classId, [id]), message_id: 'a' })
  const getHomeworkList = async () => (await teacher('GET /teacher/homework/list', { page: 1, limit: 100 })).list
  const { total } = await getHomeworkList()
  await send()
  await send()
  const { data: [latest], total: newTotal } = await getHomeworkList()
  expect(newTotal).toBe(total + 1)
  await teacher('POST /teacher/homework/cancel', { id: latest.id })
  await send()
  expect((await getHomeworkList()).total).toBe(total + 1)
})

it('sorts attempts by the time when they were made, even if they arrive late or twice, or if the device\'s clock is wrong', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const student = await signIn(service, 'student1')
  const [{ id }] = (await student('GET /student/homework/list', { expired: 0, page: 1, limit: 1 })).list.data
  const getDetail = () => student('GET /student/homework/detail', { id })
  const { subHomework: [task], studentSubHomework: before } = await getDetail()
  const submit = (correct_count: string, attemptFields: object) => student('POST /student/homework/save', {
    duration: 5,
    correct_count,
    incorrect_count: '0',
    sub_homework_id: `${task.id}`,
    student_homework_id: `${id}`,
    student_homework_content: { userAnswers: [], userAnswers1: [] },
    ...attemptFields,
  })
  await submit('3', { run_id: 'c', ended_ago: 60 })
  await submit('4', {})
  for (const _ of [1, 2])
    await submit('1', { run_id: 'a', ended_ago: 3600 })
  await submit('2', { run_id: 'b', ended_ago: 1800 })
  const getRightCounts = async () => (await getDetail()).studentSubHomework.slice(before.length).map((run: { correct_count: number }) => run.correct_count)
  expect(await getRightCounts()).toEqual([1, 2, 3, 4])

  // Attempts 5, 6 and 7 were made on device "x" in this order, but attempt 5 arrives last. Before attempt 7, the
  // device's clock was set back.
  await submit('6', { run_id: 'e', run_device: 'x', run_number: 2, ended_ago: 7200 })
  await submit('7', { run_id: 'f', run_device: 'x', run_number: 3, ended_ago: 9000 })
  await submit('5', { run_id: 'd', run_device: 'x', run_number: 1 })
  await submit('8', { run_id: 'g', run_device: 'y', run_number: 1 })
  expect(await getRightCounts()).toEqual([5, 6, 7, 1, 2, 3, 4, 8])
})

it('counts all answered questions, but not those of tasks that are only submitted again when a child corrects other tasks', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const [{ id: classId }] = (await teacher('GET /teacher/classes/index')).lists.data
  const [myAccount] = (await teacher('GET /teacher/classes/detail', { id: classId })).info.student
  await teacher('POST /teacher/homework/save', { ...createHomeworkRequest(classId, [myAccount.id]), selected_task_list: [countingTask, countingTask, oralTask] })
  const [{ id }] = (await student('GET /student/homework/list', { expired: 0, page: 1, limit: 1 })).list.data
  const { subHomework } = await student('GET /student/homework/detail', { id })
  const getStatistics = () => student('GET /student/user/awardList')
  const before = await getStatistics()
  for (const [description, task, duration, rightCount, userAnswers, count] of [
    ['with a mistake', 0, 20, 1, ['3', '8'], 2],
    ['all right', 1, 20, 2, ['3', '7'], 4],
    ['oral', 2, 0, 1, [], 5],
    ['the mistake once more', 0, 5, 2, ['3', '7'], 7],
    ['left out meanwhile', 1, 0, 2, ['3', '7'], 7],
    ['all once more', 1, 9, 2, ['3', '7'], 9],
    ['oral once more', 2, 0, 1, [], 10],
  ] as const) {
    await student('POST /student/homework/save', {
      duration,
      correct_count: `${rightCount}`,
      incorrect_count: `${Math.max(0, userAnswers.length - rightCount)}`,
      sub_homework_id: `${subHomework[task].id}`,
      student_homework_id: `${id}`,
      student_homework_content: { userAnswers, userAnswers1: [] },
    })
    expect([description, (await getStatistics()).totalCount - before.totalCount]).toEqual([description, count])
  }
  expect((await getStatistics()).totalTime - before.totalTime).toBe(54)
})
