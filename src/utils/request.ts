/** The one road to the training service, with one policy for everything that can go wrong. */
import type { ApiReply, Call } from '@/config/service'
import ky, { HTTPError, TimeoutError } from 'ky'
import { confirm, toast } from './notice'

/** What the client needs to know of the signed-in user; the store hands it in at start-up. */
export interface Session {
  token: () => string
  /** The service sent a token by itself. */
  take: (token: string) => void
  /** The service no longer knows the user. */
  expire: () => void
  /** The user has agreed to sign in again. */
  restart: () => void
}

let session: Session = { token: () => '', take() {}, expire() {}, restart() {} }
export function connectSession(handed: Session) {
  session = handed
}

/** The service has refused; `told` says whether the user knows. */
export class Refusal extends Error {
  constructor(message: string, readonly told: boolean) {
    super(message)
  }
}

const signedOutCodes = [50008, 50012, 50014]
const statusTexts: Record<number, string> = {
  400: '400：请求的内容有误',
  401: '401：未授权，请登录',
  403: '403：权限不足，无法使用该功能',
  404: '404：接口不存在',
}
const bare = (token: string) => token.replace('Bearer ', '')

/** Sends one request; gives the reply's data, or fails once the user has been told. */
export async function request<Data>(method: Call['method'], url: string, sent?: unknown): Promise<Data> {
  const token = session.token()
  const upload = sent instanceof FormData
  let response: Response
  try {
    response = await ky(url, {
      method,
      headers: token ? { Authorization: `Bearer ${bare(token)}` } : {},
      searchParams: method === 'GET' && sent ? query(sent) : undefined,
      ...(upload ? { body: sent } : method === 'GET' ? {} : { json: sent }),
      timeout: upload ? false : 50000,
      credentials: upload ? 'same-origin' : 'include',
      retry: 0,
    })
  }
  catch (error) {
    toast('error', await explain(error))
    if (error instanceof HTTPError && error.response.status === 401)
      session.expire()
    throw error
  }

  const reply = await envelope<Data>(response)
  if (reply.code !== 0) {
    const message = reply.msg || reply.message
    const signedOut = signedOutCodes.includes(reply.code!)
    if (reply.code === 1)
      toast('error', message || `Error ${response.status}`)
    else if (signedOut)
      void offerSignIn()
    throw new Refusal(message || 'Error', reply.code === 1 || signedOut)
  }

  const offered = response.headers.get('authorization')
  // A request that carried a token and finds none now was overtaken by a sign-out: it must not undo that.
  if (offered && !token && !session.token())
    session.take(bare(offered))
  return reply.data as Data
}

/** The fields of a query; one that is undefined is left out. */
function query(sent: object) {
  return Object.entries(sent).filter(([, value]) => value !== undefined).map(([key, value]) => [key, String(value)])
}

async function envelope<Data>(response: Response): Promise<Partial<ApiReply<Data>>> {
  const body = await response.json().catch(() => null)
  return body && typeof body === 'object' && !Array.isArray(body) ? body : {}
}

async function explain(error: unknown) {
  if (error instanceof HTTPError) {
    const { status } = error.response
    const body = status === 400 ? await envelope(error.response) : {}
    return typeof body.msg === 'string' ? body.msg : statusTexts[status] ?? '与服务器断开连接'
  }
  return error instanceof TimeoutError ? '请求超时，请稍后再试' : '网络连接失败，请检查网络'
}

async function offerSignIn() {
  if (await confirm('你已被登出，可以取消继续留在该页面，或者重新登录', { title: '确定登出', ok: '重新登录', cancel: '取消' }))
    session.restart()
}
