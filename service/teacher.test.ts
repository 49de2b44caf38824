import { afterEach, expect, it, vi } from 'vitest'
import { createService } from './index'
import { countingTask, createDataFilePath, signIn } from './testing'
import { addDays, formatTimestamp, getDateOfTimestamp, parseTimestamp } from './timestamps'

afterEach(() => void vi.useRealTimers())

interface NamedRecord { id: number, name: string }

it('a teacher moves a student from one class to another', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const getClasses = async (): Promise<NamedRecord[]> => (await teacher('GET /teacher/classes/index')).lists.data
  const getAccountNames = async (id: number) => (await teacher('GET /teacher/classes/detail', { id })).info.student.map((one: { account: string }) => one.account)

  await teacher('POST /teacher/classes/save', { name: '周末班' })
  const newClass = (await getClasses()).find(row => row.name === '周末班')!
  await expect(teacher('POST /teacher/classes/save', { name: '周末班' })).rejects.toThrow('已有同名班级')
  await teacher('PUT /teacher/classes/update', { id: `${newClass.id}`, name: '周日班' })

  const [oldClass] = await getClasses()
  const [student] = (await teacher('GET /teacher/classes/detail', { id: oldClass!.id })).info.student
  await expect(teacher('POST /teacher/student/save', { account: student.account, classes_id: `${newClass.id}` })).rejects.toThrow('该学生已在其他班级')
  await teacher('POST /teacher/student/delete', { id: [student.id] })
  await teacher('POST /teacher/student/save', { account: student.account, classes_id: `${newClass.id}` })
  await teacher('PUT /teacher/student/update', { id: `${student.id}`, nickname: '小满' })
  expect(await getAccountNames(newClass.id)).toEqual([student.account])
  expect(await getAccountNames(oldClass!.id)).not.toContain(student.account)
  const { list } = await teacher('GET /teacher/student/list', { page: 1, limit: 6, key: '周日' })
  expect(list.data).toMatchObject([{ id: student.id, nickname: '小满', classes_name: '周日班' }])

  await teacher('DELETE /teacher/classes/delete', { id: [newClass.id] })
  expect((await getClasses()).map(row => row.name)).not.toContain('周日班')
  // The student of the deleted class can join another class.
  await teacher('POST /teacher/student/save', { account: student.account, classes_id: `${oldClass!.id}` })
  expect(await getAccountNames(oldClass!.id)).toContain(student.account)
})

it('each row of a list is on exactly one page', async () => {
  const teacher = await signIn(createService({ dataFile: createDataFilePath() }), 'teacher1')
  const pages = await Promise.all([1, 2, 3, 4, 5].map(async page => (await teacher('GET /teacher/student/list', { page, limit: 6 })).list))
  expect(pages.map(({ data, total, per_page, current_page, last_page }) => [data.length, total, per_page, current_page, last_page]))
    .toEqual([[6, 21, 6, 1, 4], [6, 21, 6, 2, 4], [6, 21, 6, 3, 4], [3, 21, 6, 4, 4], [0, 21, 6, 5, 4]])
  expect(new Set(pages.flatMap(({ data }) => data.map((row: NamedRecord) => row.id))).size).toBe(21)
})

it('saves a teacher\'s phrases and tasks, and doesn\'t let other teachers change them', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const otherTeacher = await signIn(service, 'teacher2')

  await teacher('POST /teacher/studentHomework/saveCommonPhrases', { content: '真棒' })
  const getNewestPhrase = async (sendRequest: typeof teacher) => (await sendRequest('GET /teacher/studentHomework/getCommonPhrasesList', { page: 1, limit: 500 })).list.at(-1)
  const phrase = await getNewestPhrase(teacher)
  expect(phrase.content).toBe('真棒')
  expect((await getNewestPhrase(otherTeacher)).content).not.toBe('真棒')
  await expect(otherTeacher('DELETE /teacher/studentHomework/deleteCommonPhrases', { id: phrase.id })).rejects.toThrow('找不到该评语')
  await teacher('DELETE /teacher/studentHomework/deleteCommonPhrases', { id: phrase.id })

  const getNewestTask = async () => (await teacher('GET /teacher/userTask/list', { page: 1, limit: 25 })).list.data[0]
  await teacher('POST /teacher/userTask/save', { content: countingTask })
  const { id, content } = await getNewestTask()
  expect(content).toEqual(countingTask)
  await expect(otherTeacher('POST /teacher/userTask/lockTask', { id })).rejects.toThrow('找不到该记录')
  await teacher('POST /teacher/userTask/lockTask', { id })
  await teacher('POST /teacher/userTask/update', { id, title: '热身' })
  expect(await getNewestTask()).toMatchObject({ id, is_lock: 1, content: { ...countingTask, title: '热身' } })
  expect((await otherTeacher('GET /teacher/userTask/list')).list.data.map((task: { id: number }) => task.id)).not.toContain(id)
  await teacher('DELETE /teacher/userTask/delete', { id })
  expect((await getNewestTask()).id).not.toBe(id)
})

it('a student keeps a certificate after the teacher has deleted its template', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const teacher = await signIn(service, 'teacher1')
  const student = await signIn(service, 'student1')
  const classmate = await signIn(service, 'student2')
  const [{ id: classId }] = (await teacher('GET /teacher/classes/index')).lists.data
  const [myAccount] = (await teacher('GET /teacher/classes/detail', { id: classId })).info.student
  const certificate = { title: '口算之星', description: '在口算比赛中荣获', conclusion: '特颁此证' }

  await teacher('POST /teacher/user/createReward', certificate)
  const [{ id }] = (await teacher('GET /teacher/user/getRewardList', { page: 1, limit: 12 })).list.data
  const before = (await student('GET /student/user/awardList')).totalAwardCount
  await teacher('POST /teacher/student/awards', { student_ids: [myAccount.id, myAccount.id], reward_id: id })
  await teacher('DELETE /teacher/user/deleteReward', { id })
  const getNewestCertificate = async (sendRequest: typeof student) => (await sendRequest('GET /student/user/getUserData')).rewardList[0]
  expect(await getNewestCertificate(student)).toMatchObject(certificate)
  expect(await getNewestCertificate(classmate)).not.toMatchObject(certificate)
  expect((await student('GET /student/user/awardList')).totalAwardCount).toBe(before + 1)
})

it('a student gets a certificate for using the application on a certain number of days', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const student = await signIn(createService({ dataFile: createDataFilePath() }), 'student1')
  const getCertificates = () => student('GET /student/user/awardList')
  const { loginDays, awardList } = await getCertificates()
  const nextIndex = awardList.findIndex((award: { active: boolean }) => !award.active)
  for (let day = loginDays + 1; day <= awardList[nextIndex].condition_day; day++) {
    expect((await getCertificates()).awardList[nextIndex].active).toBe(false)
    vi.setSystemTime(parseTimestamp(addDays(formatTimestamp(), 1)))
    await student('GET /student/user/getInfo')
  }
  expect((await getCertificates()).awardList[nextIndex]).toMatchObject({ active: true, date: getDateOfTimestamp(formatTimestamp()) })
})
