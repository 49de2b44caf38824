/** Functions and data for tests that send service calls. */
import type { Hono } from 'hono'
import type { TaskRow } from '@/config/exercise'
import type { ApiReply, HomeworkDetail, HomeworkPublishBody, HomeworkSubmission, ServiceCall, Student } from '@/config/service'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { studentCalls, teacherCalls } from '@/config/service'
import { dbz } from '@/forms'
import { addDays, formatTimestamp } from './timestamps'

/** Returns the path of a data file in a new temporary folder. The file doesn't exist yet. */
export const createDataFilePath = (): string => join(mkdtempSync(join(tmpdir(), 'service-')), 'service.sqlite')

/** Password of all accounts of the demonstration data. */
export const correctPassword = '123456'

export const isTeacher = (account: string): boolean => account.startsWith('teacher')

/** Sends a service call. Returns the data of the reply, or throws an error with the error message of the service. */
export type CallService = <RequestData, ReplyData>(call: ServiceCall<RequestData, ReplyData>, requestData?: RequestData) => Promise<ReplyData>

/**
 * Signs in a user. `sendRequest` sends a service call with a sign-in token, and returns the reply. It is a parameter,
 * because browser tests send requests over HTTP, and the tests of the service don't.
 */
export async function createServiceClient(
  sendRequest: (call: ServiceCall<any, any>, requestData: unknown, token: string) => Promise<ApiReply<any>>,
  account: string,
): Promise<{ token: string, callService: CallService }> {
  let token = ''
  const callService: CallService = async (call, requestData) => {
    const { code, msg, data } = await sendRequest(call, requestData, token)
    if (code !== 0)
      throw new Error(`${account} calls ${call.path}: ${msg}`)
    return data
  }
  const credentials = { account, password: correctPassword }
  token = isTeacher(account)
    ? (await callService(teacherCalls.login, credentials))['Teacher-Token']
    : (await callService(studentCalls.login, credentials))['Student-Token']
  return { token, callService }
}

/** Returns what the web server adds to a request from a device with this network address. */
export const createBindings = (remoteAddress: string): object => ({ incoming: { socket: { remoteAddress } } })

/** Sends a service call. Returns the HTTP status and the fields of the reply. */
export async function sendRequest<RequestData, ReplyData>(service: Hono, { method, path }: ServiceCall<RequestData, ReplyData>, requestData?: RequestData, token = '', deviceAddress = '10.0.0.1'): Promise<ApiReply<ReplyData> & { status: number }> {
  const query = method === 'GET' && requestData ? `?${new URLSearchParams(requestData)}` : ''
  const body = requestData instanceof FormData ? requestData : JSON.stringify(requestData)
  const response = await service.request(`/api${path}${query}`, {
    method,
    headers: { Authorization: `Bearer ${token}` },
    body: method === 'GET' ? undefined : body,
  }, createBindings(deviceAddress))
  return { status: response.status, ...await response.json() }
}

/** Signs in a user. Returns a function that sends service calls as this user. */
export async function signIn(service: Hono, account: string): Promise<CallService> {
  const { callService } = await createServiceClient((...parameters) => sendRequest(service, ...parameters), account)
  return callService
}

/** Each class of the demonstration data has at least four students. */
type ClassStudents = [Student, Student, Student, Student, ...Student[]]

/** Returns the first class of a teacher. `student1` is the first student of the first class of `teacher1`. */
export async function getFirstClass(teacher: CallService): Promise<{ id: number, students: ClassStudents }> {
  const { lists } = await teacher(teacherCalls.getClassLists)
  const { id } = lists.data[0]!
  const { info } = await teacher(teacherCalls.classDetail, { id: `${id}` })
  return { id, students: info.student as ClassStudents }
}

/** Returns the newest homework of a student that has started and isn't over. */
export async function getNewestHomework(student: CallService): Promise<HomeworkDetail> {
  const { list } = await student(studentCalls.getStudentHomeworks, { expired: 0, page: 1, limit: 1 })
  return student(studentCalls.getStudentHomework, { id: list.data[0]!.id })
}

export const oralTask: TaskRow = { title: '口述作业', mode: 'kszy', data: { options: { text: '把口诀背给家长听' } }, status: 'normal', exercise: { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] } }
export const countingTask: TaskRow = {
  title: '打百子',
  mode: 'dbz',
  data: { exerciseMode: 'dbz', calcType: 'dbz', gameType: 'practice', numberOfQuestion: 2, options: dbz('teacher').createRecord() },
  status: 'normal',
  exercise: { ...oralTask.exercise, questions: [['1', '+2'], ['3', '+4']], answers: ['3', '7'] },
}

/** Returns a request that publishes a homework from yesterday to tomorrow. `otherFields` replaces some of its fields. */
export function createHomeworkRequest(classId: number, students: { id: number }[], otherFields: Partial<HomeworkPublishBody> = {}): HomeworkPublishBody {
  return {
    title: '今天的作业',
    target_student: { classId, student: students.map(({ id }) => id) },
    start_time: addDays(formatTimestamp(), -1),
    end_time: addDays(formatTimestamp(), 1),
    ruls: 'once',
    arrange_week: [],
    selected_task_list: [countingTask, oralTask],
    ...otherFields,
  }
}

/** Returns a request that submits one right answer to a task of a homework. `otherFields` replaces some of its fields. */
export function createSubmission({ id, subHomework }: Pick<HomeworkDetail, 'id' | 'subHomework'>, taskIndex: number, otherFields: Partial<HomeworkSubmission> = {}): HomeworkSubmission {
  return {
    student_homework_id: `${id}`,
    sub_homework_id: `${subHomework[taskIndex]!.id}`,
    duration: 5,
    correct_count: '1',
    incorrect_count: '0',
    student_homework_content: { userAnswers: [], userAnswers1: [] },
    ...otherFields,
  }
}
