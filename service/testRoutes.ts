/**
 * Routes that only tests can use. `GET /api/_state` returns all data of the service. `POST /api/_next` delays the next
 * call of a path, or makes this call fail.
 */
import type { HttpBindings } from '@hono/node-server'
import type { Database } from './database'
import { setTimeout as wait } from 'node:timers/promises'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono } from 'hono'
import { readState } from './state'

export interface SimulatedFailure {
  /** End of the call's path, such as "/homework/save". */
  path: string
  /** Delay before the call is handled, in milliseconds. */
  delay?: number
  /** HTTP status of the reply. The call is not handled. */
  status?: number
  /** Error code in the reply. The call is not handled. */
  code?: number
  /**
   * The call is not handled, and the connection is closed in the middle of the reply. If it were closed before the
   * reply, the browser would send the request again automatically.
   */
  loseRequest?: true
  /** The call is handled, but the connection is closed in the middle of the reply. */
  loseReply?: true
}

export function createTestRoutes(database: Database): Hono {
  const pendingFailures: SimulatedFailure[] = []

  return new Hono()
    .post('/_next', async (context) => {
      pendingFailures.push(await context.req.json())
      return context.json({ code: 0 })
    })
    .get('/_state', context => context.json(readState(database)))
    .use(async (context, next) => {
      // Before some calls, browsers send an OPTIONS request (CORS preflight). The failure is meant for the call itself.
      const index = context.req.method === 'OPTIONS' ? -1 : pendingFailures.findIndex(({ path }) => context.req.path.endsWith(path))
      if (index < 0)
        return next()
      const [{ delay = 0, status, code, loseRequest, loseReply }] = pendingFailures.splice(index, 1) as [SimulatedFailure]
      await wait(delay)
      if (loseReply)
        await next()
      if (loseRequest || loseReply) {
        const { outgoing } = context.env as HttpBindings
        outgoing.writeHead(200).write('{', () => outgoing.destroy())
        context.res = undefined
        context.res = RESPONSE_ALREADY_SENT
        return
      }
      if (status === undefined && code === undefined)
        return next()
      return context.json({ code: code ?? 1, msg: '测试：请求被拒绝', data: null }, (status ?? 200) as 200)
    })
}
