import type { Session } from './request'
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { confirm, toast } from './notice'
import { connectSession, Refusal, request, tellFailure } from './request'

vi.mock('./notice', () => ({ toast: vi.fn(), confirm: vi.fn(async () => false) }))

let token = ''
const session = {
  token: () => token,
  take: vi.fn(),
  expire: vi.fn(() => void (token = '')),
  restart: vi.fn(),
  inTime: async tell => tell(),
} satisfies Session

const service = vi.fn<(url: string, options: RequestInit) => Promise<Response>>()
const sentHeaders = () => service.mock.lastCall![1].headers
const answer = (body: unknown, init?: ResponseInit) => service.mockResolvedValueOnce(new Response(JSON.stringify(body), init))

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('fetch', service)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  connectSession(session)
  token = 'mine'
})
afterAll(() => vi.unstubAllGlobals())

const lost = () => new ReadableStream({ start: stream => stream.error(new TypeError('network error')) })
const tooSlow = () => new ReadableStream({ start: stream => stream.error(new DOMException('', 'AbortError')) })

it.each<[string, () => Response | Error, toast: string | undefined, message?: string, isReason?: boolean]>([
  ['code 1', () => Response.json({ code: 1, msg: '题数有误' }), '题数有误', '题数有误', true],
  ['its second field', () => Response.json({ code: 1, msg: '', message: '题数有误' }), '题数有误', '题数有误', true],
  ['code 1 without a word', () => Response.json({ code: 1 }), 'Error 200', '与服务器断开连接'],
  ['another code', () => Response.json({ code: 2, msg: '没有数据' }), undefined, '没有数据'],
  ['0 as text', () => Response.json({ code: '0' }), undefined, '与服务器断开连接'],
  ['a web page', () => new Response('<html>'), undefined, '与服务器断开连接'],
  ['no object', () => new Response('null'), undefined, '与服务器断开连接'],
  ['400 with a message', () => Response.json({ msg: '名称太长' }, { status: 400 }), '名称太长', '名称太长', true],
  ['400 with an empty one', () => Response.json({ msg: '' }, { status: 400 }), ''],
  ['400 without one', () => Response.json({ msg: 5 }, { status: 400 }), '400：请求的内容有误'],
  ['403', () => new Response('', { status: 403 }), '403：权限不足，无法使用该功能'],
  ['404', () => new Response('', { status: 404 }), '404：接口不存在'],
  ['502', () => new Response('', { status: 502 }), '与服务器断开连接'],
  ['no line', () => new TypeError('Failed to fetch'), '网络连接失败，请检查网络'],
  ['a line lost half-way', () => new Response(lost()), '网络连接失败，请检查网络'],
  ['a body that never ends', () => new Response(tooSlow()), '请求超时，请稍后再试'],
])('tells of a failure once, if at all: %s', async (_, reply, told, message = told, isReason = false) => {
  service.mockImplementationOnce(async () => {
    const outcome = reply()
    if (outcome instanceof Error)
      throw outcome
    return outcome
  })
  const failure = await request('GET', '/api/x').catch(error => error)
  expect(failure).toBeInstanceOf(Refusal)
  expect(failure).toMatchObject({ message, told: told !== undefined })
  expect(vi.mocked(toast).mock.calls).toEqual(told === undefined ? [] : [['error', told]])
  expect(session.expire).not.toHaveBeenCalled()

  vi.mocked(toast).mockClear()
  tellFailure(failure, '保存失败')
  expect(vi.mocked(toast).mock.calls).toEqual(isReason ? [] : [['error', '保存失败']])
})

it.each([true, false])('knows whether a request may have arrived that failed with a line: %s', async (onLine) => {
  vi.stubGlobal('navigator', { onLine })
  service.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(request('POST', '/api/x')).rejects.toMatchObject({ lost: onLine })
})

it('signs out who is unknown to the service', async () => {
  answer({}, { status: 401 })
  await expect(request('GET', '/api/x')).rejects.toThrow('401：未授权，请登录')
  expect(session.expire).toHaveBeenCalledOnce()
})

describe.each(['of the next user', ''])('after a change to the token "%s"', (next) => {
  it.each<[string, () => Response | Promise<Response>]>([
    ['success', () => Response.json({ code: 0 }, { headers: { Authorization: 'Bearer old' } })],
    ['a refusal', () => Response.json({ code: 1, msg: '题数有误' })],
    ['50012', () => Response.json({ code: 50012 })],
    ['401', () => new Response('', { status: 401 })],
    ['no line', () => Promise.reject(new TypeError('Failed to fetch'))],
  ])('an earlier user\'s request never answers: %s', async (_, reply) => {
    service.mockImplementationOnce(async () => reply())
    const answered = vi.fn()
    request('GET', '/api/x').then(answered, answered)
    token = next
    await new Promise(resolve => setTimeout(resolve))
    for (const touched of [answered, toast, confirm, session.expire, session.take])
      expect(touched).not.toHaveBeenCalled()
  })
})

it('doesn\'t take a word about nobody for one about the user who has signed in since', async () => {
  for (const reply of [() => answer({}, { status: 401 }), () => answer({ code: 50012 })]) {
    token = ''
    reply()
    const early = request('GET', '/api/x')
    token = 'mine'
    await expect(early).rejects.toThrow()
  }
  expect(session.expire).not.toHaveBeenCalled()
  expect(confirm).not.toHaveBeenCalled()
})

it.each([50008, 50012, 50014])('offers to sign in again after code %i, once for all that was asked before the answer', async (code) => {
  let choose = (_: boolean) => {}
  vi.mocked(confirm).mockReturnValueOnce(new Promise(resolve => choose = resolve))
  let reply = (_: Response) => {}
  service.mockReturnValueOnce(new Promise(resolve => reply = resolve))
  const slow = request('GET', '/api/x')
  answer({ code, msg: '已登出' })
  await expect(request('GET', '/api/x')).rejects.toMatchObject({ message: '已登出', told: true })
  expect(session.restart).not.toHaveBeenCalled()
  choose(true)
  await vi.waitFor(() => expect(session.restart).toHaveBeenCalledOnce())
  reply(Response.json({ code }))
  await expect(slow).rejects.toThrow()
  expect(confirm).toHaveBeenCalledOnce()

  answer({ code })
  await expect(request('GET', '/api/x')).rejects.toThrow()
  expect(confirm).toHaveBeenCalledTimes(2)
  expect(session.restart).toHaveBeenCalledOnce()
  expect(toast).not.toHaveBeenCalled()
})

it('sends the token once, whatever it begins with', async () => {
  for (const [held, header] of [['mine', 'Bearer mine'], ['Bearer mine', 'Bearer mine'], ['', undefined]] as const) {
    token = held
    answer({ code: 0 })
    await request('GET', '/api/x')
    expect(sentHeaders()).toEqual(header ? { Authorization: header } : {})
  }
})

it('takes a token from a reply only while nobody is signed in', async () => {
  const withToken = () => answer({ code: 0 }, { headers: { Authorization: 'Bearer new' } })
  withToken()
  await request('GET', '/api/x')
  expect(session.take).not.toHaveBeenCalled()

  token = ''
  withToken()
  await request('GET', '/api/x')
  expect(session.take).toHaveBeenCalledExactlyOnceWith('new')
})

it('gives up a call that takes 50 s', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  service.mockImplementationOnce((_, { signal }) => new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason))))
  const failure = request('GET', '/api/x').catch(error => error)
  await vi.advanceTimersByTimeAsync(49_999)
  expect(toast).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  vi.useRealTimers()
  expect(await failure).toMatchObject({ message: '请求超时，请稍后再试', told: true })
})

it('sends queries, JSON and pictures', async () => {
  answer({ code: 0, data: [1] })
  expect(await request('GET', '/api/x', { page: 1, key: '小 明&', none: undefined })).toEqual([1])
  expect(service.mock.lastCall![0]).toBe('/api/x?page=1&key=%E5%B0%8F+%E6%98%8E%26')

  answer({ code: 0 })
  await request('DELETE', '/api/x', { id: [5] })
  expect(service.mock.lastCall![1]).toMatchObject({ method: 'DELETE', body: '{"id":[5]}', credentials: 'include', signal: expect.any(AbortSignal) })
  expect(sentHeaders()).toMatchObject({ 'Content-Type': 'application/json' })

  answer({ code: 0 })
  const body = new FormData()
  await request('POST', '/api/x', body)
  expect(service.mock.lastCall![1]).toEqual({ method: 'POST', headers: { Authorization: 'Bearer mine' }, body })
})
