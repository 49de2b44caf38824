import type { SessionCallbacks } from './request'
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { runInBackground } from './backgroundWork'
import { confirm, toast } from './notice'
import { hasRefusedSignIn, request, ServiceError, setSessionCallbacks, showRequestError } from './request'
import { getServiceTime } from './serviceTime'

vi.mock('./notice', () => ({ toast: vi.fn(), confirm: vi.fn(async () => false) }))

let token = ''
const sessionCallbacks = {
  getToken: () => token,
  saveToken: vi.fn(),
  onTokenRejected: vi.fn(() => void (token = '')),
  signInAgain: vi.fn(),
  showWithoutInterrupting: async showMessage => showMessage(),
} satisfies SessionCallbacks

const fetchMock = vi.fn<(url: string, options: RequestInit) => Promise<Response>>()
const getSentHeaders = () => fetchMock.mock.lastCall![1].headers
const replyWith = (body: unknown, init?: ResponseInit) => fetchMock.mockResolvedValueOnce(new Response(JSON.stringify(body), init))

const page = new EventTarget()
beforeEach(() => {
  vi.stubGlobal('fetch', fetchMock)
  vi.stubGlobal('location', new URL('http://10.0.0.1/student/'))
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  setSessionCallbacks(sessionCallbacks)
  token = 'mine'
})
afterAll(() => vi.unstubAllGlobals())

const createBrokenStream = () => new ReadableStream({ start: stream => stream.error(new TypeError('network error')) })
const createAbortedStream = () => new ReadableStream({ start: stream => stream.error(new DOMException('', 'AbortError')) })

it.each<[string, () => Response | Error, toastText: string | undefined, message?: string, hasReason?: boolean]>([
  ['code 1 with `msg`', () => Response.json({ code: 1, msg: '题数有误' }), '题数有误', '题数有误', true],
  ['code 1 with `message`', () => Response.json({ code: 1, msg: '', message: '题数有误' }), '题数有误', '题数有误', true],
  ['code 1 without a message', () => Response.json({ code: 1 }), 'Error 200', '与服务器断开连接'],
  ['another code', () => Response.json({ code: 2, msg: '没有数据' }), undefined, '没有数据'],
  ['code "0" as text', () => Response.json({ code: '0' }), undefined, '与服务器断开连接'],
  ['a web page', () => new Response('<html>'), undefined, '与服务器断开连接'],
  ['JSON that is no object', () => new Response('null'), undefined, '与服务器断开连接'],
  ['400 with a message', () => Response.json({ msg: '名称太长' }, { status: 400 }), '名称太长', '名称太长', true],
  ['400 with an empty message', () => Response.json({ msg: '' }, { status: 400 }), ''],
  ['400 without a text message', () => Response.json({ msg: 5 }, { status: 400 }), '400：请求的内容有误'],
  ['403', () => new Response('', { status: 403 }), '403：权限不足，无法使用该功能'],
  ['404', () => new Response('', { status: 404 }), '404：接口不存在'],
  ['502', () => new Response('', { status: 502 }), '与服务器断开连接'],
  ['no network connection', () => new TypeError('Failed to fetch'), '网络连接失败，请检查网络'],
  ['connection lost during the reply', () => new Response(createBrokenStream()), '网络连接失败，请检查网络'],
  ['timeout during the reply', () => new Response(createAbortedStream()), '请求超时，请稍后再试'],
])('shows at most one message for a failed request: %s', async (_, createReply, toastText, message = toastText, hasReason = false) => {
  fetchMock.mockImplementationOnce(async () => {
    const outcome = createReply()
    if (outcome instanceof Error)
      throw outcome
    return outcome
  })
  const error = await request('GET', '/api/x').catch(error => error)
  expect(error).toBeInstanceOf(ServiceError)
  expect(error).toMatchObject({ message, wasShown: toastText !== undefined })
  expect(vi.mocked(toast).mock.calls).toEqual(toastText === undefined ? [] : [['error', toastText]])
  expect(sessionCallbacks.onTokenRejected).not.toHaveBeenCalled()

  vi.mocked(toast).mockClear()
  showRequestError(error, '保存失败')
  expect(vi.mocked(toast).mock.calls).toEqual(hasReason ? [] : [['error', '保存失败']])
})

it.each([
  ['http://10.0.0.1/api/x', 'no-store'],
  ['/api/x', 'no-store'],
  ['http://10.0.0.10/api/x', 'default'],
])('sends `no-store` only to the page\'s own server, because it would add a preflight request to each call of another server: %s', async (url, cache) => {
  replyWith({ code: 0 })
  await request('GET', url)
  expect(fetchMock.mock.lastCall![1].cache).toBe(cache)
})

it('replaces the saved reply of another server after a failure', async () => {
  const cacheModes = []
  for (const isConnected of [false, true, true]) {
    if (isConnected)
      replyWith({ code: 0 })
    else
      fetchMock.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await request('GET', 'http://10.0.0.10/api/x').catch(() => {})
    cacheModes.push(fetchMock.mock.lastCall![1].cache)
  }
  expect(cacheModes).toEqual(['default', 'reload', 'default'])
})

it('sends the same request again without waiting for the first one, which may never get a reply', async () => {
  let sendReply!: (response: Response) => void
  fetchMock.mockReturnValueOnce(new Promise(resolve => sendReply = resolve))
  const firstRequest = request('GET', 'http://10.0.0.10/api/x')
  replyWith({ code: 0 })
  await request('GET', 'http://10.0.0.10/api/x')
  expect(fetchMock.mock.lastCall![1].cache).toBe('reload')
  sendReply(Response.json({ code: 0 }))
  await firstRequest
})

it.each([true, false])('reports that the service may have received a failed request only if the device was online: %s', async (onLine) => {
  vi.stubGlobal('navigator', { onLine })
  fetchMock.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(request('POST', '/api/x')).rejects.toMatchObject({ mayHaveSucceeded: onLine })
})

it('signs out the user after status 401', async () => {
  replyWith({}, { status: 401 })
  await expect(request('GET', '/api/x')).rejects.toThrow('401：未授权，请登录')
  expect(sessionCallbacks.onTokenRejected).toHaveBeenCalledOnce()
})

describe.each(['of the next user', ''])('when the token has changed to "%s"', (newToken) => {
  it.each<[string, () => Response | Promise<Response>]>([
    ['success', () => Response.json({ code: 0 }, { headers: { Authorization: 'Bearer old' } })],
    ['an error', () => Response.json({ code: 1, msg: '题数有误' })],
    ['50012', () => Response.json({ code: 50012 })],
    ['401', () => new Response('', { status: 401 })],
    ['no network connection', () => Promise.reject(new TypeError('Failed to fetch'))],
  ])('a request of the previous user neither resolves nor rejects: %s', async (_, createReply) => {
    fetchMock.mockImplementationOnce(async () => createReply())
    const handleResult = vi.fn()
    request('GET', '/api/x').then(handleResult, handleResult)
    token = newToken
    await new Promise(resolve => setTimeout(resolve))
    for (const mock of [handleResult, toast, confirm, sessionCallbacks.onTokenRejected, sessionCallbacks.saveToken])
      expect(mock).not.toHaveBeenCalled()
  })
})

it('doesn\'t sign out a user who has signed in after the request was sent', async () => {
  for (const sendReply of [() => replyWith({}, { status: 401 }), () => replyWith({ code: 50012 })]) {
    token = ''
    sendReply()
    const requestBeforeSignIn = request('GET', '/api/x')
    token = 'mine'
    await expect(requestBeforeSignIn).rejects.toThrow()
  }
  expect(sessionCallbacks.onTokenRejected).not.toHaveBeenCalled()
  expect(confirm).not.toHaveBeenCalled()
})

it.each([50008, 50012, 50014])('asks once whether to sign in again after code %i, although an earlier request also fails', async (code) => {
  let answerDialog = (_: boolean) => {}
  vi.mocked(confirm).mockReturnValueOnce(new Promise(resolve => answerDialog = resolve))
  let sendSlowReply = (_: Response) => {}
  fetchMock.mockReturnValueOnce(new Promise(resolve => sendSlowReply = resolve))
  const slowRequest = request('GET', '/api/x')
  replyWith({ code, msg: '已登出' })
  await expect(request('GET', '/api/x')).rejects.toMatchObject({ message: '已登出', wasShown: true })
  expect(sessionCallbacks.signInAgain).not.toHaveBeenCalled()
  answerDialog(true)
  await vi.waitFor(() => expect(sessionCallbacks.signInAgain).toHaveBeenCalledOnce())
  sendSlowReply(Response.json({ code }))
  await expect(slowRequest).rejects.toThrow()
  expect(confirm).toHaveBeenCalledOnce()

  replyWith({ code })
  await expect(request('GET', '/api/x')).rejects.toThrow()
  expect(confirm).toHaveBeenCalledTimes(2)
  expect(sessionCallbacks.signInAgain).toHaveBeenCalledOnce()
  expect(toast).not.toHaveBeenCalled()
})

it('doesn\'t ask again because of a request in the background, until the user taps something', async () => {
  const expectDialogs = async (dialogCount: number, sendRequest: () => Promise<unknown>) => {
    replyWith({ code: 50012 })
    await expect(sendRequest()).rejects.toThrow()
    expect(confirm).toHaveBeenCalledTimes(dialogCount)
  }
  token = 'ended'
  const sendRequest = () => request('GET', '/api/x')
  const sendBackgroundRequest = () => runInBackground(sendRequest)
  expect(hasRefusedSignIn()).toBe(false)
  await expectDialogs(1, sendRequest)
  expect(hasRefusedSignIn()).toBe(true)
  await expectDialogs(1, sendBackgroundRequest)
  await expectDialogs(2, sendRequest)
  page.dispatchEvent(new Event('click'))
  await expectDialogs(3, sendBackgroundRequest)
})

it('adds "Bearer" to the token only if it is missing', async () => {
  for (const [storedToken, header] of [['mine', 'Bearer mine'], ['Bearer mine', 'Bearer mine'], ['', undefined]] as const) {
    token = storedToken
    replyWith({ code: 0 })
    await request('GET', '/api/x')
    expect(getSentHeaders()).toEqual(header ? { Authorization: header } : {})
  }
})

it('saves the token of a reply only if nobody is signed in', async () => {
  const replyWithToken = () => replyWith({ code: 0 }, { headers: { Authorization: 'Bearer new' } })
  replyWithToken()
  await request('GET', '/api/x')
  expect(sessionCallbacks.saveToken).not.toHaveBeenCalled()

  token = ''
  replyWithToken()
  await request('GET', '/api/x')
  expect(sessionCallbacks.saveToken).toHaveBeenCalledExactlyOnceWith('new')
})

it('takes the time from all replies of the service, but not from the sign-in page of a Wi-Fi', async () => {
  const createOptions = (year: number) => ({ headers: { Date: new Date(year, 5).toUTCString() } })
  for (const [year, createReply] of [
    [2030, () => Response.json({ code: 0 }, createOptions(2030))],
    [2030, () => new Response('<html>', createOptions(1970))],
    [2040, () => Response.json({ code: 1 }, { ...createOptions(2040), status: 400 })],
  ] as const) {
    fetchMock.mockResolvedValueOnce(createReply())
    await request('GET', '/api/x').catch(() => {})
    expect(new Date(getServiceTime()).getFullYear()).toBe(year)
  }
})

it('cancels a request after 50 s and shows a message', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  fetchMock.mockImplementationOnce((_, { signal }) => new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason))))
  const failedRequest = request('GET', '/api/x').catch(error => error)
  await vi.advanceTimersByTimeAsync(49_999)
  expect(toast).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  vi.useRealTimers()
  expect(await failedRequest).toMatchObject({ message: '请求超时，请稍后再试', wasShown: true })
})

it('sends query parameters, JSON and form data', async () => {
  replyWith({ code: 0, data: [1] })
  expect(await request('GET', '/api/x', { page: 1, key: '小 明&', none: undefined })).toEqual([1])
  expect(fetchMock.mock.lastCall![0]).toBe('/api/x?page=1&key=%E5%B0%8F+%E6%98%8E%26')

  replyWith({ code: 0 })
  await request('DELETE', '/api/x', { id: [5] })
  expect(fetchMock.mock.lastCall![1]).toMatchObject({ method: 'DELETE', body: '{"id":[5]}', credentials: 'include', signal: expect.any(AbortSignal) })
  expect(getSentHeaders()).toMatchObject({ 'Content-Type': 'application/json' })

  replyWith({ code: 0 })
  const body = new FormData()
  await request('POST', '/api/x', body)
  expect(fetchMock.mock.lastCall![1]).toEqual({ method: 'POST', headers: { Authorization: 'Bearer mine' }, body })
})
