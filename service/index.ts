/**
 * The local training service. It handles all service calls of the student and the teacher edition, and stores their
 * data. It is used for a developer's first start, for browser tests and for demonstrations.
 */
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { GenerationCallName } from '@/config/service'
import { rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { cors } from 'hono/cors'
import { generationCalls, studentCalls, teacherCalls } from '@/config/service'
import { createAccountHandlers, createStudentSignInHandlers, createTeacherSignInHandlers } from './accounts'
import { createStudentCertificateHandlers, createTeacherCertificateHandlers } from './certificates'
import { createSchoolClassHandlers } from './classes'
import { clipRoutes } from './clipRoutes'
import { createHomeworkCommentHandlers } from './comments'
import { openDataFile } from './dataFile'
import { generateReplyWithoutBlocking } from './generation'
import { createInstitutionHandlers } from './institution'
import { createPictureRoutes, createPictureUploadHandlers, deletePictureIfUnused } from './pictures'
import { addRoute, addServiceCallRoutes } from './router'
import { createSavedTaskHandlers } from './savedTasks'
import { createStageChallengeHandlers } from './stages'
import { createStudentHomeworkHandlers } from './studentHomework'
import { createTeacherHomeworkHandlers } from './teacherHomework'
import { createTestRoutes } from './testRoutes'

interface ServiceSettings {
  /** Path of the database. Uploaded pictures are stored in the folder "uploads" next to this file. */
  dataFile?: string
  /** Replaces the stored data with new demonstration data. */
  fresh?: boolean
  /** Adds the routes of `testRoutes.ts`, which read all data and simulate failures. Only for tests. */
  testing?: boolean
}

/**
 * Allows requests from pages of any origin, even from an edition that is opened as a local file. These pages can also
 * draw the service's pictures on a canvas.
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

/** Maximum size of a request in bytes: enough for a homework with a hundred long tasks. */
const maxRequestBytes = 20 * 1024 * 1024
/**
 * Maximum size of a sign-in request in bytes. Small, because anybody can send this request: parsing a large one could
 * block the service for several seconds.
 */
const maxSignInBytes = 10_000

const limitRequestSize = (maxSize: number) => bodyLimit({ maxSize, onError: context => context.json({ code: 1, msg: '发送的内容太大', data: null }) })

/**
 * Creates the service as a Hono application. The service calls are below "/api", and the spoken clips are below "/tts".
 */
export function createService({ dataFile = '.data/service.sqlite', fresh: startsWithNewData = false, testing: isForTests = false }: ServiceSettings = {}): Hono {
  const database = openDataFile(dataFile, startsWithNewData)
  const uploadFolder = join(dirname(dataFile), 'uploads')
  // Delete the pictures only now, because the old data refers to them.
  if (startsWithNewData)
    rmSync(uploadFolder, { recursive: true, force: true })

  // If the compiler reports a missing handler here, add the handler to the module of its topic, such as `classes.ts`.
  const sharedHandlers = createAccountHandlers(database, picture => deletePictureIfUnused(database, uploadFolder, picture))

  const studentHandlers: StudentHandlers = {
    ...sharedHandlers,
    ...createStudentSignInHandlers(database),
    ...createInstitutionHandlers(database),
    ...createPictureUploadHandlers(uploadFolder),
    ...createStudentHomeworkHandlers(database),
    ...createStageChallengeHandlers(database),
    ...createStudentCertificateHandlers(database),
  }
  const teacherHandlers: TeacherHandlers = {
    ...sharedHandlers,
    ...createTeacherSignInHandlers(database),
    ...createInstitutionHandlers(database),
    ...createSchoolClassHandlers(database),
    ...createTeacherHomeworkHandlers(database),
    ...createHomeworkCommentHandlers(database),
    ...createSavedTaskHandlers(database),
    ...createTeacherCertificateHandlers(database),
  }

  const api = new Hono()
  if (isForTests)
    api.route('/', createTestRoutes(database))
  addServiceCallRoutes(api, database, studentCalls, studentHandlers)
  addServiceCallRoutes(api, database, teacherCalls, teacherHandlers)
  for (const callName of Object.keys(generationCalls) as GenerationCallName[]) {
    for (const role of ['student', 'teacher'] as const)
      addRoute(api, database, { method: 'POST', path: `/${role}/${generationCalls[callName].path}`, roles: [role], isAsync: true }, (_, body) => generateReplyWithoutBlocking(callName, body, role))
  }
  api.route('/', createPictureRoutes(uploadFolder))
  api.all('*', context => context.json({ code: 1, msg: '接口不存在', data: null }, 404))

  return new Hono()
    .use('/:part{api|tts}/*', allowAnyOrigin, limitRequestSize(maxRequestBytes))
    .use('/api/:role/login/login', limitRequestSize(maxSignInBytes))
    .route('/api', api)
    .route('/tts', clipRoutes)
}
