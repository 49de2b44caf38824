/**
 * What a browser test needs of the service and nobody else may reach. Below the API base:
 * `POST /_next` makes the next call of a path slow, refused or lost; `GET /_state` reads everything.
 */
import type { HttpBindings } from '@hono/node-server'
import type { State } from './state'
import { setTimeout as wait } from 'node:timers/promises'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono } from 'hono'

export interface Mishap {
  /** Below the API base, without a query. */
  path: string
  /** Milliseconds before the call is handled. */
  delay?: number
  /** Refuses with this HTTP status. */
  status?: number
  /** Refuses with this `code` in the envelope. */
  code?: number
  /** Breaks off in the middle of the answer, which no browser takes for a reason to ask again by itself. */
  lost?: true
  /** Does what is asked, and breaks off all the same. */
  unheard?: true
}

export function testDoor(state: State) {
  const coming: Mishap[] = []

  return new Hono()
    .post('/_next', async (c) => {
      coming.push(await c.req.json())
      return c.json({ code: 0 })
    })
    .get('/_state', c => c.json(state))
    .use(async (c, next) => {
      // The question that a browser sends ahead of a call isn't the call.
      const at = c.req.method === 'OPTIONS' ? -1 : coming.findIndex(({ path }) => c.req.path.endsWith(path))
      if (at < 0)
        return next()
      const [{ delay = 0, status, code, lost, unheard }] = coming.splice(at, 1) as [Mishap]
      await wait(delay)
      if (unheard)
        await next()
      if (lost || unheard) {
        const { outgoing } = c.env as HttpBindings
        outgoing.writeHead(200).write('{', () => outgoing.destroy())
        c.res = undefined
        c.res = RESPONSE_ALREADY_SENT
        return
      }
      if (status === undefined && code === undefined)
        return next()
      return c.json({ code: code ?? 1, msg: '测试：请求被拒绝', data: null }, (status ?? 200) as 200)
    })
}
