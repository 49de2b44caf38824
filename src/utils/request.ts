/** The one road to the training service, with one policy for everything that can go wrong. */
import type { ApiReply, Call } from '@/config/service'
import { always } from './clock'
import { Lifetime } from './lifetime'
import { confirm, toast } from './notice'
import { noteServiceTime } from './serviceTime'
import { isUnasked } from './unasked'

/** What the client needs to know of the signed-in user; the store hands it in at start-up. */
export interface Session {
  token: () => string
  /** The service sent a token by itself. */
  take: (token: string) => void
  /** The service no longer knows the user. */
  expire: () => void
  /** The user has agreed to sign in again. */
  restart: () => void
  /** Bad news is told when it interrupts nobody. */
  inTime: <Said>(tell: () => Said | Promise<Said>) => Promise<Said | void>
}

let session: Session = { token: () => '', take() {}, expire() {}, restart() {}, inTime: async tell => tell() }
export function connectSession(handed: Session) {
  session = handed
}

/**
 * A request came to nothing; `told` says whether the user knows. With `lost` it may have been done all the same: no
 * word of the service itself came back. With `refused` the service has said no to just this, for now or for good.
 */
export class Refusal extends Error {
  constructor(message: string, readonly told: boolean, readonly lost = false, readonly refused = false, private readonly said?: ReturnType<typeof toast>) {
    super(message)
  }

  /** It was done all the same, or the screen says all that there is to say. */
  async takeBack() {
    (await this.said)?.()
  }
}

const timeLimit = 50_000
const signedOutCodes = [50008, 50012, 50014]
const statusTexts: Record<number, string> = {
  400: '400：请求的内容有误',
  401: '401：未授权，请登录',
  403: '403：权限不足，无法使用该功能',
  404: '404：接口不存在',
}
/** Also for an answer without a word in it, such as a web page. */
const outOfReach = '与服务器断开连接'
/** Who refuses with one of these names no reason. */
const wordless = ['', outOfReach, statusTexts[400]]

/** What a screen has to say of a failure. Where the service has named its reason, that is enough. */
export function tellFailure(error: unknown, words: string) {
  if (!(error instanceof Refusal && error.told && error.refused && !wordless.includes(error.message)))
    void toast('error', words)
}

/** When the user last said whether to sign in again. Of all requests sent before, one is enough to ask. */
let answered = 0
const bare = (token: string) => token.replace('Bearer ', '')

/**
 * Sends one request; gives the reply's data, or fails with a `Refusal`. Once its user has signed out it never answers,
 * so nothing that waits for it can touch the next one. `asks` is for a question to which a no is an answer, and no failure
 * that a person must hear of.
 */
export async function request<Data>(method: Call['method'], url: string, sent?: unknown, asks = false): Promise<Data> {
  const quiet = isUnasked()
  const token = session.token()
  const began = performance.now()
  const { onLine } = navigator
  const attempt = new Lifetime(undefined, always)
  attempt.after(timeLimit, () => attempt.end())
  const outcome = await fetch(method === 'GET' && sent ? `${url}?${query(sent)}` : url, options(method, token, sent, attempt.signal))
    .then(async response => ({ response, reply: envelope<Data>(await response.text()) }))
    .catch((error: Error) => error)
  attempt.end()

  // A request without a token may be followed by a sign-in, of which its reply says nothing.
  const sameUser = token === session.token()
  if (token && !sameUser)
    return new Promise(() => {})

  // Without a line nothing has been sent.
  if (outcome instanceof Error)
    throw tell(outcome.name === 'AbortError' ? '请求超时，请稍后再试' : '网络连接失败，请检查网络', quiet, onLine)

  const { reply, response: { ok, status, headers } } = outcome
  noteServiceTime(headers.get('date'))
  if (!ok) {
    const refusal = tell(status === 400 && typeof reply.msg === 'string' ? reply.msg : statusTexts[status] ?? outOfReach, quiet && status !== 401, status >= 500, status === 400)
    if (status !== 401 || !sameUser)
      throw refusal
    void session.inTime(session.expire)
    // Nobody takes back that they must sign in again.
    throw new Refusal(refusal.message, true)
  }

  if (reply.code !== 0) {
    const message = reply.msg || reply.message
    const signedOut = signedOutCodes.includes(reply.code!)
    if (reply.code === 1 && !asks && !quiet)
      void session.inTime(() => toast('error', message || `Error ${status}`))
    else if (signedOut && sameUser && began > answered)
      void offerSignIn()
    throw new Refusal(message || outOfReach, reply.code === 1 || signedOut, reply.code === undefined, reply.code === 1)
  }

  const offered = headers.get('authorization')
  if (offered && !session.token())
    session.take(bare(offered))
  return reply.data as Data
}

function options(method: Call['method'], token: string, sent: unknown, signal: AbortSignal): RequestInit {
  const headers: Record<string, string> = token ? { Authorization: `Bearer ${bare(token)}` } : {}
  // A picture on its way over a slow line may take as long as it needs.
  if (sent instanceof FormData)
    return { method, headers, body: sent }
  const limited: RequestInit = { method, headers, credentials: 'include', signal }
  if (method === 'GET' || sent === undefined)
    return limited
  return { ...limited, headers: { ...headers, 'Content-Type': 'application/json' }, body: JSON.stringify(sent) }
}

/** The fields of a query; one that is undefined is left out. */
function query(sent: object) {
  return new URLSearchParams(Object.entries(sent).filter(([, value]) => value !== undefined).map(([key, value]) => [key, String(value)]))
}

/** A body that is no JSON object counts as an envelope with nothing in it. */
function envelope<Data>(body: string): Partial<ApiReply<Data>> {
  try {
    return new Object(JSON.parse(body))
  }
  catch {
    return {}
  }
}

function tell(message: string, quiet: boolean, lost: boolean, refused = false) {
  console.error(message)
  return new Refusal(message, !quiet, lost, refused, quiet ? undefined : session.inTime(() => toast('error', message)))
}

async function offerSignIn() {
  answered = Infinity
  const again = await session.inTime(() => confirm('你已被登出，可以取消继续留在该页面，或者重新登录', { title: '确定登出', ok: '重新登录', cancel: '取消' }))
  answered = performance.now()
  if (again)
    session.restart()
}
