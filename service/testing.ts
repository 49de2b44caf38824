/** Functions and data for tests that send requests to the service. */
import type { createService } from './index'
import type { TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { dbz } from '@/forms'
import { addDays, formatTimestamp } from './timestamps'

type Service = ReturnType<typeof createService>

/** Returns the path of a data file in a new temporary folder. The file doesn't exist yet. */
export const createDataFilePath = (): string => join(mkdtempSync(join(tmpdir(), 'service-')), 'service.json')

/** Sends a request, for example "GET /student/user/getInfo". Returns the HTTP status and the fields of the reply. */
export async function sendRequest(service: Service, call: string, requestData?: object, token?: string): Promise<{ status: number, code: number, msg: string, data: any }> {
  const [method = '', path = ''] = call.split(' ')
  const query = method === 'GET' && requestData ? `?${new URLSearchParams(requestData as Record<string, string>)}` : ''
  const response = await service.request(`/api${path}${query}`, {
    method,
    headers: token ? { Authorization: `Bearer ${token}` } : {},
    body: method !== 'GET' && requestData ? JSON.stringify(requestData) : undefined,
  })
  return { status: response.status, ...await response.json() as { code: number, msg: string, data: any } }
}

/**
 * Signs in a user. Returns a function that sends requests as this user. This function returns the data of the reply, or
 * throws an error with the error message of the service.
 */
export async function signIn(service: Service, account: string, password = '123456'): Promise<(call: string, requestData?: object) => Promise<any>> {
  const role = account.startsWith('student') ? 'student' : 'teacher'
  const { data } = await sendRequest(service, `POST /${role}/login/login`, { account, password })
  const token: string = data[role === 'student' ? 'Student-Token' : 'Teacher-Token']
  return async (call: string, requestData?: object) => {
    const reply = await sendRequest(service, call, requestData, token)
    if (reply.code !== 0)
      throw new Error(reply.msg)
    return reply.data
  }
}

export const oralTask: TaskRow = { title: '口述作业', mode: 'kszy', data: { options: { text: '背口诀' } }, status: 'normal', exercise: { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] } }
export const countingTask: TaskRow = {
  title: '打百子',
  mode: 'dbz',
  data: { exerciseMode: 'dbz', calcType: 'dbz', gameType: 'practice', numberOfQuestion: 2, options: dbz('teacher').createRecord() },
  status: 'normal',
  exercise: { ...oralTask.exercise, questions: [['1', '+2'], ['3', '+4']], answers: ['3', '7'] },
}

export function createHomeworkRequest(classId: number, studentIds: number[]): HomeworkPublishBody {
  return { title: '今天的作业', target_student: { classId, student: studentIds }, start_time: addDays(formatTimestamp(), -1), end_time: addDays(formatTimestamp(), 1), ruls: 'once', arrange_week: [], selected_task_list: [countingTask, oralTask] }
}
