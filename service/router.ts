/** Turns the call tables into routes: who asks, what is sent, and the envelope around every answer. */
import type { Context, Hono } from 'hono'
import type { Side } from './state'
import type { Store } from './store'
import type { Call } from '@/config/service'
import { sessionOf, visit } from './accounts'
import { isDeeper, record, Refusal, refuse } from './check'
import { openCalls } from './handlers'

/** A call of any table; the tables of handlers hold the exact types. */
type Answer = (who: any, sent: any, session: any) => unknown

const isOpen = (name: string) => (openCalls as readonly string[]).includes(name)

function bearer(c: Context) {
  return c.req.header('Authorization')?.replace(/^Bearer /, '') ?? ''
}

/** A task with all its questions has some ten levels. What is nested without end can be read, but not written again. */
const deepestBody = 30

async function sent(c: Context): Promise<unknown> {
  if (c.req.method === 'GET')
    return c.req.query()
  if (c.req.header('Content-Type')?.startsWith('multipart/form-data'))
    return await c.req.formData().catch(() => refuse('上传的内容有误，请重试'))
  const body = await c.req.text()
  try {
    const sent: unknown = body ? JSON.parse(body) : {}
    return isDeeper(sent, deepestBody) ? refuse('请求的内容有误') : record(sent)
  }
  catch {
    return refuse('请求的内容有误')
  }
}

interface Route {
  method: Call['method']
  path: string
  /** Those whose token opens it; with none given it is open to everybody. */
  sides: Side[]
  /** Its answer waits until what it changed is on the disk. */
  changes: boolean
}

export function route(app: Hono, store: Store, { method, path, sides, changes }: Route, answer: Answer) {
  app.on(method, path, async (c) => {
    const session = sides.length ? sessionOf(store.state, bearer(c)) : undefined
    const who = session && store.state.accounts.find(account => account.id === session.account_id)
    if (sides.length) {
      if (!who)
        return c.json({ code: 1, msg: '请先登录', data: null }, 401)
      if (!sides.includes(who.side))
        return c.json({ code: 1, msg: '权限不足，无法使用该功能', data: null }, 403)
    }
    try {
      const data = await answer(who, await sent(c), session) ?? null
      const news = who && visit(store.state, who)
      if (news || changes)
        await store.save()
      return c.json({ code: 0, msg: '', data })
    }
    catch (error) {
      if (error instanceof Refusal)
        return c.json({ code: 1, msg: error.message, data: null })
      console.error(`${method} ${path}`, error)
      return c.json({ code: 1, msg: '服务出错了，请稍后再试', data: null }, 500)
    }
  })
}

export function routes(app: Hono, store: Store, calls: Record<string, Call<any, any>>, answers: Record<string, Answer>) {
  for (const [name, { method, path: address }] of Object.entries(calls)) {
    // A query that belongs to the address changes nothing here: the call has one answer.
    const [path = ''] = address.split('?')
    const side: Side = path.startsWith('/student/') ? 'student' : 'teacher'
    // Both editions send their reports to the same address.
    const sides: Side[] = isOpen(name) ? [] : name === 'saveReport' ? ['student', 'teacher'] : [side]
    route(app, store, { method, path, sides, changes: method !== 'GET' }, answers[name]!)
  }
}
