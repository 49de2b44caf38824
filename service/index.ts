/**
 * The local training service: every call of the student and the teacher edition, with real state.
 * A newcomer's first start, the browser tests and a demonstration run against it.
 */
import type { StudentHandlers, TeacherHandlers } from './handlers'
import type { GenerationCall } from '@/config/service'
import { dirname, join } from 'node:path'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { cors } from 'hono/cors'
import { generationCalls, studentCalls, teacherCalls } from '@/config/service'
import { ownAccount, studentSignIn, teacherSignIn } from './accounts'
import { studentCertificates, teacherCertificates } from './certificates'
import { classes } from './classes'
import { clips } from './clips'
import { comments } from './comments'
import { demonstration } from './demo'
import { generated } from './generation'
import { studentHomework, teacherHomework } from './homework'
import { aboutInstitution } from './institution'
import { discard, pictures, uploads } from './pictures'
import { route, routes } from './router'
import { stages } from './stages'
import { Store } from './store'
import { tasks } from './tasks'
import { testDoor } from './testDoor'

interface ServiceSettings {
  /** Uploaded pictures lie beside it, in the folder "uploads". */
  dataFile?: string
  /** Begins with new demonstration data, whatever the file holds. */
  fresh?: boolean
  /** Opens the door for browser tests. */
  testing?: boolean
}

/** Pages from anywhere may ask, a built edition in a folder too, and a canvas may draw what they load. */
const fromAnywhere = cors({
  origin: origin => origin || '*',
  credentials: true,
  allowMethods: ['GET', 'POST', 'PUT', 'DELETE'],
  allowHeaders: ['Authorization', 'Content-Type'],
  // The server dates each reply: that is the time that counts, whatever the clock of a tablet says.
  exposeHeaders: ['authorization', 'date'],
  maxAge: 600,
})

/** A hundred long tasks with all their questions. */
const largestBody = 20 * 1024 * 1024

/** The service as a Hono application, with its calls below "/api" and the spoken clips below "/tts". */
export function createService({ dataFile = '.data/service.json', fresh = false, testing = false }: ServiceSettings = {}) {
  const store = new Store(dataFile, demonstration, fresh)
  const { state } = store
  const folder = join(dirname(dataFile), 'uploads')

  const own = ownAccount(state, picture => discard(store, folder, picture))

  const student: StudentHandlers = {
    ...own,
    ...studentSignIn(state),
    ...aboutInstitution(state),
    ...uploads(folder),
    ...studentHomework(state),
    ...stages(state),
    ...studentCertificates(state),
  }
  const teacher: TeacherHandlers = {
    ...own,
    ...teacherSignIn(state),
    ...aboutInstitution(state),
    ...classes(state),
    ...teacherHomework(state),
    ...comments(state),
    ...tasks(state),
    ...teacherCertificates(state),
  }

  const api = new Hono()
  if (testing)
    api.route('/', testDoor(state))
  routes(api, store, studentCalls, student)
  routes(api, store, teacherCalls, teacher)
  for (const name of Object.keys(generationCalls) as GenerationCall[]) {
    for (const side of ['student', 'teacher'] as const)
      route(api, store, { method: 'POST', path: `/${side}/${generationCalls[name].path}`, sides: [side], changes: false }, (_, body) => generated(name, body, side))
  }
  api.route('/', pictures(folder))
  api.all('*', c => c.json({ code: 1, msg: '接口不存在', data: null }, 404))

  return new Hono()
    .use('/:part{api|tts}/*', fromAnywhere, bodyLimit({ maxSize: largestBody, onError: c => c.json({ code: 1, msg: '发送的内容太大', data: null }) }))
    .route('/api', api)
    .route('/tts', clips)
}
