/** Sends all requests to the training service, and handles their errors in the same way. */
import type { ApiReply, ServiceCall } from '@/config/service'
import { isPartOfBackgroundWork } from './backgroundWork'
import { alwaysRunningClock } from './clock'
import { Lifetime } from './lifetime'
import { confirm, toast } from './notice'
import { updateServiceTime } from './serviceTime'
import { ignoreSecondTapOfDoubleTap } from './taps'

/** Functions of the store that this module needs. The store isn't imported here, because it depends on this module. */
export interface SessionCallbacks {
  /** Returns the token of the signed-in user, or ''. */
  getToken: () => string
  /** Called with the token that a reply contains, if nobody is signed in. */
  saveToken: (token: string) => void
  /** Called when the service no longer accepts the token. */
  onTokenRejected: () => void
  /** Called when the user agrees to sign in again. */
  signInAgain: () => void
  /**
   * Calls `showMessage` now, or after the drill or game that is running. If the user has signed out by then, the
   * message isn't shown.
   */
  showWithoutInterrupting: <Message>(showMessage: () => Message | Promise<Message>) => Promise<Message | void>
}

let session: SessionCallbacks = {
  getToken: () => '',
  saveToken() {},
  onTokenRejected() {},
  signInAgain() {},
  showWithoutInterrupting: async showMessage => showMessage(),
}
export function setSessionCallbacks(callbacks: SessionCallbacks): void {
  session = callbacks
}

/** Error of a failed request: the service has reported an error, or there was no valid reply. */
export class ServiceError extends Error {
  constructor(
    message: string,
    /**
     * True if no other message is needed: either the user has already seen a message, or the service has rejected a
     * check or a background request.
     */
    readonly wasShown: boolean,
    /** True if the service may have carried out the request, although no valid reply has arrived. */
    readonly mayHaveSucceeded = false,
    /**
     * True if the service has rejected exactly this request, for example because of an invalid value. It may still
     * accept the same request later.
     */
    readonly isRejected = false,
    private readonly errorToast?: ReturnType<typeof toast>,
  ) {
    super(message)
  }

  /**
   * Closes the error message. Call it if the request was successful after all, or if the screen shows its own message.
   */
  async closeMessage(): Promise<void> {
    (await this.errorToast)?.()
  }
}

/** In ms. */
const requestTimeout = 50_000
const signedOutCodes = [50008, 50012, 50014]
const statusMessages: Record<number, string> = {
  400: '400：请求的内容有误',
  401: '401：未授权，请登录',
  403: '403：权限不足，无法使用该功能',
  404: '404：接口不存在',
}
/** Also used if the reply contains no message, for example if it is a web page. */
const disconnectedMessage = '与服务器断开连接'
/** Error messages that don't say why the service has rejected a request. */
const messagesWithoutReason = ['', disconnectedMessage, statusMessages[400]]

/** Shows a screen's own error message, unless the user has already seen the reason that the service gave. */
export function showRequestError(error: unknown, fallbackMessage: string): void {
  const hasSeenReason = error instanceof ServiceError && error.wasShown && error.isRejected && !messagesWithoutReason.includes(error.message)
  if (!hasSeenReason)
    void toast('error', fallbackMessage)
}

/** Returns whether a reply is from the service. Others, such as the sign-in page of a Wi-Fi, contain no code. */
const isFromService = (reply: Partial<ApiReply<unknown>>): boolean => reply.code !== undefined

/**
 * The addresses whose latest request is still running, has failed, or was answered by another server, such as the sign-in
 * page of a Wi-Fi.
 */
const urlsWithoutReply = new Set<string>()

const removeBearerPrefix = (token: string) => token.replace('Bearer ', '')

/**
 * Sends a request and returns the data of the reply. Rejects with a `ServiceError`. If the user signs out before the
 * reply arrives, the promise never settles, so that the reply can't affect the next user.
 *
 * Set `isCheck` if the service may answer "no" and this isn't an error. Then no error message is shown for such a
 * reply.
 */
export async function request<Data>(method: ServiceCall['method'], url: string, requestData?: unknown, isCheck = false): Promise<Data> {
  const isInBackground = isPartOfBackgroundWork()
  const token = session.getToken()
  const startTime = performance.now()
  const { onLine: wasOnline } = navigator
  const timeout = new Lifetime(undefined, alwaysRunningClock)
  timeout.runAfter(requestTimeout, () => timeout.end())
  const urlWithQuery = method === 'GET' && requestData ? addQuery(url, requestData) : url
  const fetchOptions = createFetchOptions(method, urlWithQuery, token, requestData, timeout.signal)
  urlsWithoutReply.add(urlWithQuery)
  const outcome = await fetch(urlWithQuery, fetchOptions)
    .then(async response => ({ response, reply: parseReply<Data>(await response.text()) }))
    .catch((error: Error) => error)
  timeout.end()
  if (!(outcome instanceof Error) && isFromService(outcome.reply))
    urlsWithoutReply.delete(urlWithQuery)

  const isSameUser = token === session.getToken()
  if (token && !isSameUser)
    return new Promise(() => {})

  if (outcome instanceof Error) {
    const message = outcome.name === 'AbortError' ? '请求超时，请稍后再试' : '网络连接失败，请检查网络'
    // If the device was offline, the service can't have received the request.
    throw reportError(message, { isSilent: isInBackground, mayHaveSucceeded: wasOnline })
  }

  const { reply, response } = outcome
  const sentRequest: SentRequest = { isInBackground, isCheck, isSameUser, startTime }
  // The clock of another server may be wrong.
  if (isFromService(reply))
    updateServiceTime(response.headers.get('date'))
  if (!response.ok)
    throw handleHttpError(response.status, reply, sentRequest)
  if (reply.code !== 0)
    throw handleErrorCode(response.status, reply, sentRequest)

  const newToken = response.headers.get('authorization')
  if (newToken && !session.getToken())
    session.saveToken(removeBearerPrefix(newToken))
  return reply.data as Data
}

/**
 * Returns how a request uses the browser's cache. The browser may save the sign-in page of a Wi-Fi as a reply, and would
 * return it for days.
 */
function getCacheMode(url: string): RequestCache {
  const isOnPageServer = new URL(url, location.href).origin === location.origin
  if (isOnPageServer)
    return 'no-store'
  // If the service is on another server, `no-store` and `reload` cause a preflight request before each request. So `reload`
  // is only used after a failure, or while the same request is still running. Otherwise, Chromium would wait for that one.
  return urlsWithoutReply.has(url) ? 'reload' : 'default'
}

function createFetchOptions(method: ServiceCall['method'], url: string, token: string, requestData: unknown, signal: AbortSignal): RequestInit {
  const headers: Record<string, string> = token ? { Authorization: `Bearer ${removeBearerPrefix(token)}` } : {}
  // Uploads of pictures have no timeout, because they can take long on a slow connection.
  if (requestData instanceof FormData)
    return { method, headers, body: requestData }
  const options: RequestInit = { method, headers, credentials: 'include', signal, cache: getCacheMode(url) }
  if (method === 'GET' || requestData === undefined)
    return options
  return { ...options, headers: { ...headers, 'Content-Type': 'application/json' }, body: JSON.stringify(requestData) }
}

/** Adds fields to an address. Leaves out fields that are undefined. */
export function addQuery(url: string, fields: object): string {
  const definedFields = Object.entries(fields).filter(([, value]) => value !== undefined)
  return `${url}?${new URLSearchParams(definedFields.map(([name, value]) => [name, String(value)]))}`
}

/** Returns an object without fields if the reply isn't a JSON object. */
function parseReply<Data>(body: string): Partial<ApiReply<Data>> {
  try {
    return new Object(JSON.parse(body))
  }
  catch {
    return {}
  }
}

/** Decides, together with the reply, which message is shown for a failed request. */
interface SentRequest {
  isInBackground: boolean
  isCheck: boolean
  /** False if somebody has signed in since the request was sent. */
  isSameUser: boolean
  startTime: number
}

/** Handles a reply with an HTTP error status, such as 404. Returns the error that the caller throws. */
function handleHttpError(status: number, reply: Partial<ApiReply<unknown>>, { isInBackground, isSameUser }: SentRequest): ServiceError {
  const isInvalidRequest = status === 400
  const isSignedOut = status === 401
  const message = isInvalidRequest && typeof reply.msg === 'string' ? reply.msg : statusMessages[status] ?? disconnectedMessage
  const error = reportError(message, {
    isSilent: isInBackground && !isSignedOut,
    mayHaveSucceeded: status >= 500,
    isRejected: isInvalidRequest,
  })
  // Status 401 of a request without a token says nothing about a user who has signed in since.
  if (!isSignedOut || !isSameUser)
    return error
  void session.showWithoutInterrupting(session.onTokenRejected)
  // A new error without the toast, so that `closeMessage` can't close the message that the user must sign in again.
  return new ServiceError(error.message, true)
}

/** Handles a reply with an error code of the service. Returns the error that the caller throws. */
function handleErrorCode(status: number, reply: Partial<ApiReply<unknown>>, { isInBackground, isCheck, isSameUser, startTime }: SentRequest): ServiceError {
  const message = reply.msg || reply.message
  const isRejected = reply.code === 1
  const isSignedOut = signedOutCodes.includes(reply.code!)
  if (isRejected && !isCheck && !isInBackground)
    void session.showWithoutInterrupting(() => toast('error', message || `Error ${status}`))
  if (isSignedOut && isSameUser)
    void offerSignIn(startTime, isInBackground)
  // If another server has replied, nobody knows whether the service has got the request.
  const mayHaveSucceeded = !isFromService(reply)
  return new ServiceError(message || disconnectedMessage, isRejected || isSignedOut, mayHaveSucceeded, isRejected)
}

interface ErrorDetails {
  /** If true, no message is shown. */
  isSilent: boolean
  mayHaveSucceeded: boolean
  isRejected?: boolean
}

/** Logs the message and shows it, unless `isSilent` is true. Returns the error that the caller throws. */
function reportError(message: string, { isSilent, mayHaveSucceeded, isRejected }: ErrorDetails): ServiceError {
  console.error(message)
  const errorToast = isSilent ? undefined : session.showWithoutInterrupting(() => toast('error', message))
  return new ServiceError(message, !isSilent, mayHaveSucceeded, isRejected, errorToast)
}

let isSignInDialogOpen = false
/** When the user last answered whether to sign in again. */
let signInAnswerTime = 0
/** Whether the user has tapped anything since this answer. */
let hasTappedSinceAnswer = true
/** Token of the ended session for which the user has refused to sign in again. */
let tokenOfRefusedSignIn: string | undefined

/** Returns whether the session has ended, but the user wants to stay on the page without signing in again. */
export const hasRefusedSignIn = (): boolean => session.getToken() === tokenOfRefusedSignIn

/**
 * Asks the user whether to sign in again, because the service has ended the session. Asks only once for all requests
 * that were sent before the answer. Requests in the background may be repeated every few seconds, so they don't ask
 * again before the user taps something.
 */
async function offerSignIn(requestStartTime: number, isInBackground: boolean) {
  const isAnswered = requestStartTime <= signInAnswerTime || (isInBackground && !hasTappedSinceAnswer)
  if (isSignInDialogOpen || isAnswered)
    return
  isSignInDialogOpen = true
  const wantsToSignIn = await session.showWithoutInterrupting(() => confirm('你已被登出，可以取消继续留在该页面，或者重新登录', { title: '确定登出', ok: '重新登录', cancel: '取消' }))
  isSignInDialogOpen = false
  // Otherwise, the second tap of a double tap on the answer would count as a tap after the answer.
  ignoreSecondTapOfDoubleTap()
  signInAnswerTime = performance.now()
  hasTappedSinceAnswer = false
  addEventListener('click', () => hasTappedSinceAnswer = true, { capture: true, once: true })
  if (wantsToSignIn)
    session.signInAgain()
  else
    tokenOfRefusedSignIn = session.getToken()
}
