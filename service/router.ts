/**
 * Creates the HTTP routes of the service calls. Each route checks the sign-in, reads the request, calls the handler,
 * and sends the reply.
 */
import type { Context, Hono } from 'hono'
import type { Role } from './state'
import type { Store } from './store'
import type { ServiceCall } from '@/config/service'
import { findSession, recordFirstUseToday } from './accounts'
import { callsWithoutSignIn } from './handlerTypes'
import { InvalidRequest, isNestedDeeperThan, rejectRequest, validateObject } from './validation'

/** Handler of any service call. `StudentHandlers` and `TeacherHandlers` contain the exact type of each handler. */
type Handler = (account: any, request: any, session: any) => unknown

const worksWithoutSignIn = (callName: string) => (callsWithoutSignIn as readonly string[]).includes(callName)

function getToken(context: Context): string {
  return context.req.header('Authorization')?.replace(/^Bearer /, '') ?? ''
}

/**
 * Maximum nesting depth of request data. A task has about ten levels. `JSON.parse` accepts more levels than
 * `JSON.stringify` can write, so deeper data could not be saved.
 */
const maxNestingDepth = 30

async function readRequest(context: Context): Promise<unknown> {
  if (context.req.method === 'GET')
    return context.req.query()
  if (context.req.header('Content-Type')?.startsWith('multipart/form-data'))
    return await context.req.formData().catch(() => rejectRequest('上传的内容有误，请重试'))
  const body = await context.req.text()
  try {
    const requestData: unknown = body ? JSON.parse(body) : {}
    return isNestedDeeperThan(requestData, maxNestingDepth) ? rejectRequest('请求的内容有误') : validateObject(requestData)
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
  /** Whether the handler changes data. Then all changes are written to the disk before the reply is sent. */
  savesChanges: boolean
}

export function addRoute(app: Hono, store: Store, { method, path, roles, savesChanges }: Route, handler: Handler): void {
  app.on(method, path, async (context) => {
    const session = roles.length ? findSession(store.state, getToken(context)) : undefined
    const account = session && store.state.accounts.find(account => account.id === session.account_id)
    if (roles.length) {
      if (!account)
        return context.json({ code: 1, msg: '请先登录', data: null }, 401)
      if (!roles.includes(account.side))
        return context.json({ code: 1, msg: '权限不足，无法使用该功能', data: null }, 403)
    }
    try {
      const data = await handler(account, await readRequest(context), session) ?? null
      const isFirstUseToday = account && recordFirstUseToday(store.state, account)
      if (isFirstUseToday || savesChanges)
        await store.save()
      return context.json({ code: 0, msg: '', data })
    }
    catch (error) {
      if (error instanceof InvalidRequest)
        return context.json({ code: 1, msg: error.message, data: null })
      console.error(`${method} ${path}`, error)
      return context.json({ code: 1, msg: '服务出错了，请稍后再试', data: null }, 500)
    }
  })
}

export function addServiceCallRoutes(app: Hono, store: Store, calls: Record<string, ServiceCall<any, any>>, handlers: Record<string, Handler>): void {
  for (const [callName, { method, path: pathWithQuery }] of Object.entries(calls)) {
    // Some addresses in the call tables contain a query, such as "?name=stu_privacy_policy". Routes ignore the query.
    const [path = ''] = pathWithQuery.split('?')
    const role: Role = path.startsWith('/student/') ? 'student' : 'teacher'
    // Students and teachers send their reports to the same address.
    const roles: Role[] = worksWithoutSignIn(callName) ? [] : callName === 'saveReport' ? ['student', 'teacher'] : [role]
    addRoute(app, store, { method, path, roles, savesChanges: method !== 'GET' }, handlers[callName]!)
  }
}
