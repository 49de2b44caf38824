import type { Hono } from 'hono'
import type { ServiceCall } from '@/config/service'
import { expect, it } from 'vitest'
import { generationCalls, studentCalls, teacherCalls } from '@/config/service'
import { createService } from './index'
import { correctPassword, countingTask, createDataFilePath, createHomeworkRequest, getFirstClass, sendRequest, signIn } from './testing'

async function getTokens(service: Hono) {
  const student = await sendRequest(service, studentCalls.login, { account: 'student1', password: correctPassword })
  const teacher = await sendRequest(service, teacherCalls.login, { account: 'teacher1', password: correctPassword })
  return { student: student.data['Student-Token'], teacher: teacher.data['Teacher-Token'] }
}

const getRole = ({ path }: ServiceCall<any, any>) => path.startsWith('/student/') ? 'student' : 'teacher'

it('students and teachers can use only the service calls of their own edition, after signing in', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const tokens = await getTokens(service)
  const callsWithoutSignIn = ['login', 'getVersion', 'getPrivacy']
  const generation = Object.entries(generationCalls).flatMap(([name, call]) =>
    ['student', 'teacher'].map(role => [name, { ...call, path: `/${role}/${call.path}` }] as const))

  for (const [name, call] of [...Object.entries(studentCalls), ...Object.entries(teacherCalls), ...generation]) {
    const getStatus = async (token?: string) => (await sendRequest<unknown, unknown>(service, call, undefined, token)).status
    const tokenOfOtherRole = tokens[getRole(call) === 'student' ? 'teacher' : 'student']
    const statuses = [await getStatus(), await getStatus('unknown'), await getStatus(tokenOfOtherRole)]
    const expected = callsWithoutSignIn.includes(name) ? [200, 200, 200] : [401, 401, name === 'saveReport' ? 200 : 403]
    expect([name, ...statuses]).toEqual([name, ...expected])
  }
})

it('rejects invalid requests with a Chinese message, and changes no data', async () => {
  const service = createService({ dataFile: createDataFilePath(), testing: true })
  const tokens = await getTokens(service)
  const { id: classId, students } = await getFirstClass(await signIn(service, 'teacher1'))
  const homework = createHomeworkRequest(classId, [students[0]])
  const getServiceData = async () => (await service.request('/api/_state')).text()
  const before = await getServiceData()

  // `any` allows request data of the wrong type.
  const invalidRequests: [call: ServiceCall<any, any>, requestData: unknown][] = [
    [studentCalls.login, {}],
    [studentCalls.login, { account: ['student1'], password: { length: 6 } }],
    [studentCalls.login, { account: 'student1', password: '1234567' }],
    [teacherCalls.login, { account: 'student1', password: correctPassword }],
    [studentCalls.uploadFile, { file: 'a.png' }],
    [studentCalls.updateUserInfo, {}],
    [studentCalls.updateUserInfo, { name: '小明', read_plus: 1 }],
    [studentCalls.updateUserInfo, { password: 'x' }],
    [studentCalls.updateUserInfo, { __proto__: null, constructor: 'x' }],
    [studentCalls.updateUserInfo, { avatar: 'https://elsewhere.example/a.png' }],
    [studentCalls.updateUserInfo, { avatar: '/uploads/../service.sqlite' }],
    [studentCalls.setPwd, { old_password: '123456', password: 'a', repassword: 'b' }],
    [studentCalls.setPwd, { old_password: 'wrong', password: 'a', repassword: 'a' }],
    [studentCalls.getStudentHomeworks, { expired: 2, page: 1, limit: 3 }],
    [studentCalls.getStudentHomeworks, { expired: 0, page: -1, limit: 3 }],
    [studentCalls.getStudentHomework, { id: 'x' }],
    [studentCalls.getStudentHomework, {}],
    [studentCalls.postStudentHomework, { student_homework_id: '999999' }],
    [studentCalls.sumbitStudentThrough, { through_id: 1, sub_through_id: 2 }],
    [{ ...generationCalls.comprehensiveApi, path: `/student/${generationCalls.comprehensiveApi.path}` }, { number: 0 }],
    [{ ...generationCalls.comprehensiveApi, path: `/student/${generationCalls.comprehensiveApi.path}` }, { number: 1e9, several: [5] }],
    [teacherCalls.addClass, { name: '  ' }],
    [teacherCalls.editClass, { id: '999999', name: '三班' }],
    [teacherCalls.delClass, { id: classId }],
    [teacherCalls.delClass, { id: [999999] }],
    [teacherCalls.addStudent, { account: 'nobody', classes_id: `${classId}` }],
    [teacherCalls.addStudent, { account: 'teacher2', classes_id: `${classId}` }],
    [teacherCalls.addStudent, { account: 'student30', classes_id: `${classId}` }],
    [teacherCalls.viewStudents, { page: 1, limit: 6, start_time: 'yesterday', end_time: 'today' }],
    [teacherCalls.viewStudentSituation, { student_id: students[0].id, is_comment: 'yes' }],
    [teacherCalls.addTask, { ...homework, target_student: null }],
    [teacherCalls.addTask, { ...homework, target_student: { classId, student: [999999] } }],
    [teacherCalls.addTask, { ...homework, start_time: '2024-02-31 00:00:00' }],
    [teacherCalls.addTask, { ...homework, start_time: homework.end_time, end_time: homework.start_time }],
    [teacherCalls.addTask, { ...homework, selected_task_list: [] }],
    [teacherCalls.addTask, { ...homework, selected_task_list: [{ ...countingTask, mode: 'unknown' }] }],
    [teacherCalls.addTask, { ...homework, selected_task_list: [{ ...countingTask, exercise: { questions: [['1']], answers: [] } }] }],
    [teacherCalls.createReward, { title: '七个字的奖状名', description: '好', conclusion: '好' }],
    [teacherCalls.awardsReward, { student_ids: [], reward_id: 1 }],
  ]
  for (const [call, requestData] of invalidRequests) {
    const reply = await sendRequest(service, call, requestData, tokens[getRole(call)])
    expect([call.path, requestData, reply.status, reply.code]).toEqual([call.path, requestData, 200, 1])
    expect(reply.msg).toMatch(/^[\u4E00-\u9FFF]/)
    expect(reply.msg).not.toContain('服务出错')
  }

  const deeplyNestedTask = `{"content":${JSON.stringify(countingTask).slice(0, -1)},"more":${'['.repeat(50_000)}${']'.repeat(50_000)}}}`
  for (const [call, body] of [
    ...['{', '[]', '1', 'null', '"text"'].map(text => [teacherCalls.addClass, text] as const),
    [teacherCalls.userTaskSave, deeplyNestedTask] as const,
  ]) {
    const response = await service.request(`/api${call.path}`, { method: call.method, body, headers: { Authorization: `Bearer ${tokens.teacher}` } })
    expect([body, await response.json()]).toMatchObject([body, { code: 1, msg: '请求的内容有误' }])
  }
  // Parsing such requests would block the service for several seconds.
  const longText = '['.repeat(10_000_000)
  for (const call of [studentCalls.login, studentCalls.postStudentHomework, studentCalls.saveReport, studentCalls.uploadFile]) {
    const response = await service.request(`/api${call.path}`, { method: 'POST', body: longText, headers: { Authorization: `Bearer ${tokens.student}` } })
    expect([call.path, await response.json()]).toMatchObject([call.path, { code: 1, msg: '发送的内容太大' }])
  }
  const formWithManyFields = new FormData()
  for (let fieldCount = 0; fieldCount < 1000; fieldCount++)
    formWithManyFields.append('file', '')
  expect((await sendRequest(service, studentCalls.uploadFile, formWithManyFields, tokens.student)).msg).toBe('上传的内容有误，请重试')
  expect(await getServiceData()).toBe(before)
})
