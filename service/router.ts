/**
 * Creates the HTTP routes of the service calls. Each route checks the sign-in, reads the request, calls the handler,
 * and sends the reply.
 */
import type { Context, Hono } from 'hono'
import type { Database } from './database'
import type { Account, Role, Session } from './schema'
import type { ServiceCall } from '@/config/service'
import { Buffer } from 'node:buffer'
import { findSession, recordUseToday } from './accounts'
import { getDeviceAddress } from './deviceAddress'
import { asyncCalls, callsWithoutSignIn } from './handlerTypes'
import { InvalidRequest, isNestedDeeperThan, rejectRequest, validateObject } from './validation'

/** Handler of any service call. `StudentHandlers` and `TeacherHandlers` contain the exact type of each handler. */
type Handler = (account: any, request: any, session: any, deviceAddress: string) => unknown

const isIncluded = (callNames: readonly string[], callName: string) => callNames.includes(callName)

function getToken(context: Context): string {
  return context.req.header('Authorization')?.replace(/^Bearer /, '') ?? ''
}

/**
 * Maximum nesting depth of request data. A task has about ten levels. `JSON.parse` accepts more levels than
 * `JSON.stringify` can write, so deeper data could not be saved.
 */
const maxNestingDepth = 30

/** Maximum number of fields in a form. Parsing many thousands of fields would block the service for several seconds. */
const maxFormFields = 10

async function readForm(context: Context): Promise<FormData> {
  const body = Buffer.from(await context.req.arrayBuffer()).toString('latin1')
  // The header of each field contains this text.
  const fieldCount = body.split('form-data').length - 1
  if (fieldCount > maxFormFields)
    rejectRequest('上传的内容有误，请重试')
  return context.req.formData().catch(() => rejectRequest('上传的内容有误，请重试'))
}

/**
 * Maximum length of the JSON text that a student can send. Parsing a longer text could block the service for several
 * seconds. The answers of the largest task have 1.7 million characters: 100 questions of 画珠训练 with 1000 numbers each.
 */
const maxStudentJsonLength = 3_000_000

async function readRequest(context: Context, role: Role | undefined): Promise<unknown> {
  if (context.req.method === 'GET')
    return context.req.query()
  if (context.req.header('Content-Type')?.startsWith('multipart/form-data'))
    return readForm(context)
  const body = await context.req.text()
  if (role === 'student' && body.length > maxStudentJsonLength)
    rejectRequest('发送的内容太大')
  try {
    const requestData: unknown = body ? JSON.parse(body) : {}
    if (isNestedDeeperThan(requestData, maxNestingDepth))
      rejectRequest('请求的内容有误')
    // Optional fields are in the address. Pages of an older version send them in the body.
    return { ...context.req.query(), ...validateObject(requestData) }
  }
  catch {
    return rejectRequest('请求的内容有误')
  }
}

interface Route {
  method: ServiceCall['method']
  path: string
  /** Roles that can use this route. If the list is empty, the route works without signing in. */
  roles: Role[]
  /** Whether the handler returns a promise. Then it must not use the database. */
  isAsync: boolean
}

/** Thrown if a user isn't signed in, or can't use a call. */
class AccessDenied extends Error {
  constructor(readonly status: 401 | 403, message: string) {
    super(message)
  }
}

/** Returns who sends a request. Throws an error if this user can't use the route. */
function checkAccess(database: Database, token: string, roles: Role[]): { account?: Account, session?: Session } {
  if (!roles.length)
    return {}
  const session = findSession(database, token)
  const account = session && database.selectFirst<Account>('SELECT * FROM accounts WHERE id = :account_id', { account_id: session.account_id })
  if (!account)
    throw new AccessDenied(401, '请先登录')
  if (!roles.includes(account.side))
    throw new AccessDenied(403, '权限不足，无法使用该功能')
  return { account, session }
}

export function addRoute(app: Hono, database: Database, { method, path, roles, isAsync }: Route, handler: Handler): void {
  app.on(method, path, async (context) => {
    const checkAccessOfSender = () => checkAccess(database, getToken(context), roles)
    const deviceAddress = getDeviceAddress(context)
    try {
      // In a transaction, because `transaction` logs what to do if the database is damaged.
      const sender = database.transaction(checkAccessOfSender)
      const request = await readRequest(context, sender.account?.side)
      const asyncReply = isAsync ? await handler(sender.account, request, sender.session, deviceAddress) : undefined
      const data = database.transaction(() => {
        // Check again, because other requests may have changed the account in the meantime.
        const { account, session } = checkAccessOfSender()
        const reply = isAsync ? asyncReply : handler(account, request, session, deviceAddress)
        if (account)
          recordUseToday(database, account)
        return reply
      })
      return context.json({ code: 0, msg: '', data: data ?? null })
    }
    catch (error) {
      if (error instanceof AccessDenied)
        return context.json({ code: 1, msg: error.message, data: null }, error.status)
      if (error instanceof InvalidRequest)
        return context.json({ code: 1, msg: error.message, data: null })
      console.error(`${method} ${path}`, error)
      return context.json({ code: 1, msg: '服务出错了，请稍后再试', data: null }, 500)
    }
  })
}

export function addServiceCallRoutes(app: Hono, database: Database, calls: Record<string, ServiceCall<any, any>>, handlers: Record<string, Handler>): void {
  for (const [callName, { method, path: pathWithQuery }] of Object.entries(calls)) {
    // Some addresses in the call tables contain a query, such as "?name=stu_privacy_policy". Routes ignore the query.
    const [path = ''] = pathWithQuery.split('?')
    const role: Role = path.startsWith('/student/') ? 'student' : 'teacher'
    // Students and teachers send their reports to the same address.
    const roles: Role[] = isIncluded(callsWithoutSignIn, callName) ? [] : callName === 'saveReport' ? ['student', 'teacher'] : [role]
    addRoute(app, database, { method, path, roles, isAsync: isIncluded(asyncCalls, callName) }, handlers[callName]!)
  }
}
