import type { TaskRow } from '@/config/exercise'
import type { StudentThrough, ThroughStage, UserInfo } from '@/config/service'
import { spawn } from 'node:child_process'
import { appendFileSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import process from 'node:process'
import { createInterface } from 'node:readline'
import { expect, it } from 'vitest'
import { generationCalls, studentCalls, teacherCalls } from '@/config/service'
import { getExerciseQa } from '@/utils/questions/exercise'
import { createDemoState } from './demo'
import { createService } from './index'
import { createId, defaultFields, State } from './state'
import { Store } from './store'
import { countingTask, createDataFilePath, createHomeworkRequest, sendRequest, signIn } from './testing'

it('students and teachers can use only the service calls of their own edition, after signing in', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const getToken = async (side: string, field: string) => (await sendRequest(service, `POST /${side}/login/login`, { account: `${side}1`, password: '123456' })).data[field]
  const tokens = { student: await getToken('student', 'Student-Token'), teacher: await getToken('teacher', 'Teacher-Token') }
  const callsWithoutSignIn = ['login', 'getVersion', 'getPrivacy']
  const generation = Object.values(generationCalls).flatMap(({ path }) => ['student', 'teacher'].map(side => [path, { method: 'POST', path: `/${side}/${path}` }] as const))

  for (const [name, { method, path }] of [...Object.entries(studentCalls), ...Object.entries(teacherCalls), ...generation]) {
    const getStatus = async (token?: string) => (await sendRequest(service, `${method} ${path}`, undefined, token)).status
    expect([name, await getStatus()]).toEqual([name, callsWithoutSignIn.includes(name) ? 200 : 401])
    expect([name, await getStatus('unknown')]).toEqual([name, callsWithoutSignIn.includes(name) ? 200 : 401])
    const tokenOfOtherRole = path.startsWith('/student') ? tokens.teacher : tokens.student
    expect([name, await getStatus(tokenOfOtherRole)]).toEqual([name, callsWithoutSignIn.includes(name) || name === 'saveReport' ? 200 : 403])
  }

  expect(await sendRequest(service, 'POST /student/login/login', { account: 'student1', password: '1234567' })).toMatchObject({ status: 200, code: 1, msg: '账号或密码错误' })
  expect(await sendRequest(service, 'POST /teacher/login/login', { account: 'student1', password: '123456' })).toMatchObject({ status: 200, code: 1 })
})

it('rejects invalid requests with a Chinese message, and changes no data', async () => {
  const service = createService({ dataFile: createDataFilePath(), testing: true })
  const getServiceData = async () => (await service.request('/api/_state')).text()
  const { data } = await sendRequest(service, 'POST /teacher/login/login', { account: 'teacher1', password: '123456' })
  const student = await sendRequest(service, 'POST /student/login/login', { account: 'student1', password: '123456' })
  const tokens = { teacher: data['Teacher-Token'], student: student.data['Student-Token'] }
  const before = await getServiceData()

  const { accounts, classes } = JSON.parse(before)
  const body = createHomeworkRequest(classes[0].id, [accounts.find((one: { classes_id: number }) => one.classes_id === classes[0].id).id])
  const invalidRequests: [call: string, sent?: unknown][] = [
    ['POST /student/login/login', {}],
    ['POST /student/login/login', { account: ['student1'], password: { length: 6 } }],
    ['PUT /student/user/save', {}],
    ['POST /student/file/put', { file: 'a.png' }],
    ['PUT /student/user/save', { name: '小明', read_plus: 1 }],
    ['PUT /student/user/save', { password: 'x' }],
    ['PUT /student/user/save', { __proto__: null, constructor: 'x' }],
    ['PUT /student/user/save', { avatar: 'https://elsewhere.example/a.png' }],
    ['PUT /student/user/save', { avatar: '/uploads/../service.json' }],
    ['PUT /student/user/resetPassword', { old_password: '123456', password: 'a', repassword: 'b' }],
    ['PUT /student/user/resetPassword', { old_password: 'wrong', password: 'a', repassword: 'a' }],
    ['GET /student/homework/list', { expired: 2, page: 1, limit: 3 }],
    ['GET /student/homework/list', { expired: 0, page: -1, limit: 3 }],
    ['GET /student/homework/detail', { id: 'x' }],
    ['GET /student/homework/detail', {}],
    ['POST /student/homework/save', { student_homework_id: '999999' }],
    ['POST /student/studentThrough/save', { through_id: 1, sub_through_id: 2 }],
    ['POST /student/addSubtract/comprehensive', { number: 0 }],
    ['POST /student/addSubtract/comprehensive', { number: 1e9, several: [5] }],
    ['POST /teacher/classes/save', { name: '  ' }],
    ['PUT /teacher/classes/update', { id: '999999', name: '三班' }],
    ['DELETE /teacher/classes/delete', { id: classes[0].id }],
    ['DELETE /teacher/classes/delete', { id: [999999] }],
    ['POST /teacher/student/save', { account: 'nobody', classes_id: `${classes[0].id}` }],
    ['POST /teacher/student/save', { account: 'student30', classes_id: `${classes[0].id}` }],
    ['GET /teacher/student/list', { page: 1, limit: 6, start_time: 'yesterday', end_time: 'today' }],
    ['GET /teacher/studentHomework/list', { student_id: body.target_student.student[0], is_comment: 'yes' }],
    ['POST /teacher/homework/save', { ...body, target_student: null }],
    ['POST /teacher/homework/save', { ...body, target_student: { ...body.target_student, student: [999999] } }],
    ['POST /teacher/homework/save', { ...body, start_time: '2024-02-31 00:00:00' }],
    ['POST /teacher/homework/save', { ...body, start_time: body.end_time, end_time: body.start_time }],
    ['POST /teacher/homework/save', { ...body, selected_task_list: [] }],
    ['POST /teacher/homework/save', { ...body, selected_task_list: [{ ...countingTask, mode: 'unknown' }] }],
    ['POST /teacher/homework/save', { ...body, selected_task_list: [{ ...countingTask, exercise: { questions: [['1']], answers: [] } }] }],
    ['POST /teacher/user/createReward', { title: '七个字的奖状名', description: '好', conclusion: '好' }],
    ['POST /teacher/student/awards', { student_ids: [], reward_id: 1 }],
  ]
  for (const [call, sent] of invalidRequests) {
    const reply = await sendRequest(service, call, sent as object, tokens[call.includes('/student/') && !call.includes('/teacher/') ? 'student' : 'teacher'])
    expect([call, sent, reply.status, reply.code]).toEqual([call, sent, 200, 1])
    expect(reply.msg).toMatch(/^[\u4E00-\u9FFF]/)
    expect(reply.msg).not.toContain('服务出错')
  }
  const deeplyNestedBody = `{"content":${JSON.stringify(countingTask).slice(0, -1)},"more":${'['.repeat(50_000)}${']'.repeat(50_000)}}}`
  for (const text of ['{', '[]', '1', 'null', '"text"', deeplyNestedBody]) {
    const response = await service.request(text === deeplyNestedBody ? '/api/teacher/userTask/save' : '/api/teacher/classes/save', { method: 'POST', body: text, headers: { Authorization: `Bearer ${tokens.teacher}` } })
    expect([text, await response.json()]).toMatchObject([text, { code: 1, msg: '请求的内容有误' }])
  }
  expect(await getServiceData()).toBe(before)
})

it('keeps every confirmed change when the service is killed while it writes', async () => {
  const dataFile = createDataFilePath()
  const killedService = spawn(process.execPath, ['--import', 'tsx', '--input-type', 'module', '--eval', `
    import { createService } from './service/index.ts'
    import { signIn } from './service/testing.ts'
    const teacher = await signIn(createService({ dataFile: ${JSON.stringify(dataFile)} }), 'teacher1')
    for (let at = 0; ; at++) {
      await teacher('POST /teacher/classes/save', { name: '新班' + at })
      console.log('新班' + at)
    }
  `], { stdio: ['ignore', 'pipe', 'inherit'] })
  const confirmedNames: string[] = []
  for await (const name of createInterface(killedService.stdout)) {
    if (confirmedNames.push(name) === 20)
      killedService.kill('SIGKILL')
  }
  expect(confirmedNames.length).toBeGreaterThanOrEqual(20)

  const teacher = await signIn(createService({ dataFile }), 'teacher1')
  const { lists } = await teacher('GET /teacher/classes/index')
  expect(lists.data.map((row: { name: string }) => row.name)).toEqual(expect.arrayContaining(confirmedNames))

  const fresh = await signIn(createService({ dataFile, fresh: true }), 'teacher1')
  expect((await fresh('GET /teacher/classes/index')).lists.total).toBe(2)
})

it('undoes changes that can\'t be saved, and still saves later changes', async () => {
  const dataFile = createDataFilePath()
  const store = new Store(dataFile, () => new State(), true)
  const { state } = store
  const addClass = (name: string) => state.add('classes', { ...defaultFields.classes(), id: createId(state), teacher_id: 1, name })
  const getClassNames = () => state.classes.map(row => row.name)
  addClass('一班')
  addClass('二班')
  await store.save()

  const circularList: unknown[] = []
  circularList.push(circularList)
  state.remove('classes', state.classes[0]!)
  state.change('classes', state.classes[0]!, { name: '三班', ...{ endless: circularList } })
  const failingSave = store.save()
  addClass('四班')
  const outcomes = await Promise.allSettled([failingSave, store.save()])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(getClassNames()).toEqual(['一班', '二班'])

  addClass('五班')
  await store.save()
  expect(getClassNames()).toEqual(['一班', '二班', '五班'])
  expect(new Store(dataFile, () => new State(), false).state).toEqual(state)
})

it('appends only the changes to the data file, and loads the same data again', async () => {
  const dataFile = createDataFilePath()
  const store = new Store(dataFile, createDemoState, true)
  const { state } = store
  await store.save()
  const initialFileSize = statSync(dataFile).size

  const [first, second] = state.rewards
  state.remove('rewards', first!)
  state.change('rewards', second!, { title: '新星' })
  await store.save()
  state.remove('rewards', first!)
  state.add('reports', { account_id: 1, selectText: '', reason: '', time: '' })
  createId(state)
  await store.save()
  expect(statSync(dataFile).size).toBeLessThan(initialFileSize + 500)
  const reloadState = () => new Store(dataFile, createDemoState, false).state
  expect(reloadState()).toEqual(state)

  // Half a line, as if the service was killed while it was writing.
  appendFileSync(dataFile, '{"lastId":999,"changes":[["rep')
  expect(reloadState()).toEqual(state)
})

it('adds missing fields and tables when it loads an older data file', async () => {
  const dataFile = createDataFilePath()
  const { awards, ...olderData } = JSON.parse(JSON.stringify(createDemoState()))
  expect(awards).not.toEqual([])
  for (const account of olderData.accounts) {
    account.name = '小明'
    delete account.read_ten
  }
  writeFileSync(dataFile, JSON.stringify({ format: 1, ...olderData }))

  const student = await signIn(createService({ dataFile }), 'student1')
  expect((await student('GET /student/user/getInfo')).userInfo).toMatchObject({ name: '小明', read_ten: 0 })
  expect((await student('GET /student/user/getUserData')).rewardList).toEqual([])
})

it('doesn\'t start if it can\'t read the data file, and doesn\'t change the file', () => {
  const validFile = JSON.stringify({ format: 1, ...new State() })
  for (const text of ['{"format":1,"accounts":[', '', '{}', 'null', '{"format":99}', `${validFile}\n{"lastId":\n{"lastId":1,"changes":[]}\n`]) {
    const dataFile = createDataFilePath()
    writeFileSync(dataFile, text)
    expect(() => createService({ dataFile })).toThrow(`${dataFile} can't be read`)
    expect([readdirSync(dirname(dataFile)), readFileSync(dataFile, 'utf8')]).toEqual([['service.json'], text])
  }
})

it('creates demonstration data in which the statistics match the stored answers', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const student = await signIn(service, 'student1')
  const { userInfo }: UserInfo = await student('GET /student/user/getInfo')
  expect((await service.request(`/api${userInfo.avatar}`)).headers.get('content-type')).toBe('image/svg+xml')

  for (const expired of [0, 1]) {
    const { list } = await student('GET /student/homework/list', { expired, page: 1, limit: 100 })
    expect(list.total).toBeGreaterThan(3)
    for (const { id } of list.data) {
      const { subHomework, studentSubHomework } = await student('GET /student/homework/detail', { id })
      for (const run of studentSubHomework) {
        const { mode, exercise }: TaskRow = subHomework.find((task: { id: number }) => task.id === run.sub_homework_id).homework_content
        const rightCount = exercise.answers.filter((answer, index) => answer === run.student_homework_content.userAnswers[index]).length
        expect([run.correct_count, run.incorrect_count]).toEqual(mode === 'kszy' ? [1, 0] : [rightCount, exercise.answers.length - rightCount])
      }
    }
  }

  const { list } = await student('GET /student/through/list')
  const [stage] = list.data
  for (const { data } of list.data.flatMap((one: ThroughStage) => one.subThrough.flatMap(sub => sub.taskitem)))
    expect(getExerciseQa(data).answers).toHaveLength(data.numberOfQuestion)
  expect(list.data.length).toBe(list.total)
  expect(stage.studentThrough.every((run: StudentThrough) => run.through_id === stage.id && run.star >= 0)).toBe(true)
  await student('POST /student/studentThrough/save', { through_id: stage.id, sub_through_id: stage.subThrough[0].id, correct_count: 5, incorrect_count: 0, duration: 12.5, star: 3, student_through_content: [] })
  expect((await student('GET /student/through/list')).list.data[0].studentThrough.length).toBe(stage.studentThrough.length + 1)
})

it('lets a browser test make exactly one call fail, but only in a service that was created for tests', async () => {
  const testing = createService({ dataFile: createDataFilePath(), testing: true })
  const getVersionCode = async () => (await sendRequest(testing, 'GET /student/upgrade/getVersion')).code
  await sendRequest(testing, 'POST /_next', { path: '/student/upgrade/getVersion', code: 50012 })
  expect([await getVersionCode(), await getVersionCode()]).toEqual([50012, 0])

  const service = createService({ dataFile: createDataFilePath() })
  expect((await sendRequest(service, 'POST /_next', {})).status).toBe(404)
  expect((await sendRequest(service, 'GET /_state')).status).toBe(404)
})
