/**
 * Creates the HTTP routes of the service calls. Each route checks the sign-in, reads the request, calls the handler,
 * and sends the reply.
 */
import type { Context, Hono } from 'hono'
import type { Side } from './state'
import type { Store } from './store'
import type { Call } from '@/config/service'
import { sessionOf, visit } from './accounts'
import { isDeeper, record, Refusal, refuse } from './check'
import { openCalls } from './handlers'

/** Handler of any service call. `StudentHandlers` and `TeacherHandlers` contain the exact types. */
type Handler = (account: any, request: any, session: any) => unknown

const worksWithoutSignIn = (callName: string) => (openCalls as readonly string[]).includes(callName)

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
    return await context.req.formData().catch(() => refuse('上传的内容有误，请重试'))
  const body = await context.req.text()
  try {
    const requestData: unknown = body ? JSON.parse(body) : {}
    return isDeeper(requestData, maxNestingDepth) ? refuse('请求的内容有误') : record(requestData)
  }
  catch {
    return refuse('请求的内容有误')
  }
}

interface Route {
  method: Call['method']
  path: string
  /** Roles that can use this route. If empty, the route works without signing in. */
  sides: Side[]
  /** If true, all changes are written to the disk before the reply is sent. */
  changes: boolean
}

export function route(app: Hono, store: Store, { method, path, sides: roles, changes: savesChanges }: Route, handler: Handler): void {
  app.on(method, path, async (context) => {
    const session = roles.length ? sessionOf(store.state, getToken(context)) : undefined
    const account = session && store.state.accounts.find(account => account.id === session.account_id)
    if (roles.length) {
      if (!account)
        return context.json({ code: 1, msg: '请先登录', data: null }, 401)
      if (!roles.includes(account.side))
        return context.json({ code: 1, msg: '权限不足，无法使用该功能', data: null }, 403)
    }
    try {
      const data = await handler(account, await readRequest(context), session) ?? null
      const isFirstUseToday = account && visit(store.state, account)
      if (isFirstUseToday || savesChanges)
        await store.save()
      return context.json({ code: 0, msg: '', data })
    }
    catch (error) {
      if (error instanceof Refusal)
        return context.json({ code: 1, msg: error.message, data: null })
      console.error(`${method} ${path}`, error)
      return context.json({ code: 1, msg: '服务出错了，请稍后再试', data: null }, 500)
    }
  })
}

export function routes(app: Hono, store: Store, calls: Record<string, Call<any, any>>, handlers: Record<string, Handler>): void {
  for (const [callName, { method, path: pathWithQuery }] of Object.entries(calls)) {
    // Some addresses in the call tables contain a query, such as "?name=stu_privacy_policy". Routes ignore the query.
    const [path = ''] = pathWithQuery.split('?')
    const role: Side = path.startsWith('/student/') ? 'student' : 'teacher'
    // Students and teachers send their reports to the same address.
    const roles: Side[] = worksWithoutSignIn(callName) ? [] : callName === 'saveReport' ? ['student', 'teacher'] : [role]
    route(app, store, { method, path, sides: roles, changes: method !== 'GET' }, handlers[callName]!)
  }
}
