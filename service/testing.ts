/** Asks the service as the editions do; for tests. */
import type { createService } from './index'
import type { TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { dbz } from '@/forms'
import { later, stamp } from './dates'

type Service = ReturnType<typeof createService>

export const newFile = () => join(mkdtempSync(join(tmpdir(), 'service-')), 'service.json')

/** Asks like a signed-in edition; `status` is the HTTP status, the rest the envelope. */
export async function ask(service: Service, call: string, sent?: object, token?: string) {
  const [method = '', path = ''] = call.split(' ')
  const query = method === 'GET' && sent ? `?${new URLSearchParams(sent as Record<string, string>)}` : ''
  const response = await service.request(`/api${path}${query}`, {
    method,
    headers: token ? { Authorization: `Bearer ${token}` } : {},
    body: method !== 'GET' && sent ? JSON.stringify(sent) : undefined,
  })
  return { status: response.status, ...await response.json() as { code: number, msg: string, data: any } }
}

export async function signIn(service: Service, account: string, password = '123456') {
  const side = account.startsWith('student') ? 'student' : 'teacher'
  const { data } = await ask(service, `POST /${side}/login/login`, { account, password })
  const token: string = data[side === 'student' ? 'Student-Token' : 'Teacher-Token']
  return async (call: string, sent?: object) => {
    const reply = await ask(service, call, sent, token)
    if (reply.code !== 0)
      throw new Error(reply.msg)
    return reply.data
  }
}

export const oral: TaskRow = { title: '口述作业', mode: 'kszy', data: { options: { text: '背口诀' } }, status: 'normal', exercise: { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] } }
export const sums: TaskRow = {
  title: '打百子',
  mode: 'dbz',
  data: { exerciseMode: 'dbz', calcType: 'dbz', gameType: 'practice', numberOfQuestion: 2, options: dbz('teacher').initial() },
  status: 'normal',
  exercise: { ...oral.exercise, questions: [['1', '+2'], ['3', '+4']], answers: ['3', '7'] },
}

export function homework(classId: number, student: number[]): HomeworkPublishBody {
  return { title: '今天的作业', target_student: { classId, student }, start_time: later(stamp(), -1), end_time: later(stamp(), 1), ruls: 'once', arrange_week: [], selected_task_list: [sums, oral] }
}
