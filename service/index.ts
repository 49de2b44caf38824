/**
 * The local training service. It handles all service calls of the student and the teacher edition, and stores the data.
 * It is used for a developer's first start, for browser tests and for demonstrations.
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
  /** Path of the data file. Uploaded pictures are stored in the folder "uploads" next to this file. */
  dataFile?: string
  /** Starts with new demonstration data, even if the data file exists. */
  fresh?: boolean
  /** Adds routes that only browser tests use. */
  testing?: boolean
}

/**
 * Allows requests from pages of any origin, even from an edition that is opened as a local file. Canvases can draw the
 * service's pictures.
 */
const allowAnyOrigin = cors({
  origin: origin => origin || '*',
  credentials: true,
  allowMethods: ['GET', 'POST', 'PUT', 'DELETE'],
  allowHeaders: ['Authorization', 'Content-Type'],
  // The editions read the current time from the `date` header, because a tablet's clock can be wrong.
  exposeHeaders: ['authorization', 'date'],
  maxAge: 600,
})

/** Maximum size of a request in bytes. A homework with a hundred long tasks fits into it. */
const maxRequestBytes = 20 * 1024 * 1024

/**
 * Creates the service as a Hono application. The service calls are below "/api", and the spoken clips are below "/tts".
 */
export function createService({ dataFile = '.data/service.json', fresh: startsWithNewData = false, testing: isForTests = false }: ServiceSettings = {}): Hono {
  const store = new Store(dataFile, demonstration, startsWithNewData)
  const { state } = store
  const uploadFolder = join(dirname(dataFile), 'uploads')

  const sharedHandlers = ownAccount(state, picture => discard(store, uploadFolder, picture))

  const studentHandlers: StudentHandlers = {
    ...sharedHandlers,
    ...studentSignIn(state),
    ...aboutInstitution(state),
    ...uploads(uploadFolder),
    ...studentHomework(state),
    ...stages(state),
    ...studentCertificates(state),
  }
  const teacherHandlers: TeacherHandlers = {
    ...sharedHandlers,
    ...teacherSignIn(state),
    ...aboutInstitution(state),
    ...classes(state),
    ...teacherHomework(state),
    ...comments(state),
    ...tasks(state),
    ...teacherCertificates(state),
  }

  const api = new Hono()
  if (isForTests)
    api.route('/', testDoor(state))
  routes(api, store, studentCalls, studentHandlers)
  routes(api, store, teacherCalls, teacherHandlers)
  for (const callName of Object.keys(generationCalls) as GenerationCall[]) {
    for (const role of ['student', 'teacher'] as const)
      route(api, store, { method: 'POST', path: `/${role}/${generationCalls[callName].path}`, sides: [role], changes: false }, (_, body) => generated(callName, body, role))
  }
  api.route('/', pictures(uploadFolder))
  api.all('*', context => context.json({ code: 1, msg: '接口不存在', data: null }, 404))

  return new Hono()
    .use('/:part{api|tts}/*', allowAnyOrigin, bodyLimit({ maxSize: maxRequestBytes, onError: context => context.json({ code: 1, msg: '发送的内容太大', data: null }) }))
    .route('/api', api)
    .route('/tts', clips)
}
