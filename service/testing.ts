/**
 * What a browser test needs of the service and nobody else may reach. Below the API base:
 * `POST /_next` makes the next call of a path slow, refused or lost; `POST /_fresh` starts from new
 * demonstration data; `GET /_state` reads everything.
 */
import type { Context } from 'hono'
import type { Socket } from 'node:net'
import type { Store } from './store'
import { setTimeout as wait } from 'node:timers/promises'
import { Hono } from 'hono'

interface Mishap {
  /** Below the API base, without a query. */
  path: string
  /** Milliseconds before the call is handled. */
  delay?: number
  /** Refuses with this HTTP status. */
  status?: number
  /** Refuses with this `code` in the envelope. */
  code?: number
  /** Cuts the line without an answer; the call isn't handled. */
  lost?: boolean
}

export function testDoor(store: Store) {
  const coming: Mishap[] = []
  const used = new WeakSet<Socket>()

  return new Hono()
    .post('/_next', async (c) => {
      coming.push(await c.req.json())
      return c.json({ code: 0 })
    })
    .post('/_fresh', async (c) => {
      coming.length = 0
      await store.restart()
      return c.json({ code: 0 })
    })
    .get('/_state', c => c.json(store.state))
    .use(async (c, next) => {
      const socket: Socket | undefined = (c.env as { incoming?: { socket: Socket } } | undefined)?.incoming?.socket
      const again = socket && used.has(socket)
      if (socket)
        used.add(socket)
      const at = c.req.method === 'OPTIONS' ? -1 : coming.findIndex(mishap => c.req.path.endsWith(mishap.path))
      if (at < 0)
        return next()
      const { delay = 0, status, code, lost } = coming[at]!
      // On a line that has served before, a browser silently asks again; that call is lost too.
      if (!(lost && again))
        coming.splice(at, 1)
      await wait(delay)
      if (lost)
        return cut(c, socket)
      if (status !== undefined || code !== undefined)
        return c.json({ code: code ?? 1, msg: '测试：请求被拒绝', data: null }, (status ?? 200) as 200)
      return next()
    })
}

function cut(c: Context, socket?: Socket) {
  socket?.destroy()
  return c.body(null)
}
