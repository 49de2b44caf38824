import { afterEach, expect, it, vi } from 'vitest'
import { createService } from './index'
import { ask, newFile, signIn } from './testing'

afterEach(() => void vi.useRealTimers())

it('signs out on one device, and everywhere else when the password has changed', async () => {
  const service = createService({ dataFile: newFile() })
  const devices = await Promise.all(['student1', 'student1', 'student1', 'student2'].map(name => signIn(service, name)))
  const signedIn = () => Promise.all(devices.map(ask => ask('GET /student/user/getInfo').then(() => true, () => false)))
  await devices[0]!('POST /student/login/logout')
  expect(await signedIn()).toEqual([false, true, true, true])
  await devices[1]!('PUT /student/user/resetPassword', { old_password: '123456', password: 'new', repassword: 'new' })
  expect(await signedIn()).toEqual([false, true, false, true])
})

it('lets the next try wait after some wrong passwords, and nobody else', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const service = createService({ dataFile: newFile() })
  const enter = async (account: string, password: string) => (await ask(service, 'POST /student/login/login', { account, password })).msg
  const wrong = '账号或密码错误'
  const wait = (seconds: number) => `密码多次有误，请${seconds}秒后再试`

  expect([await enter('student1', 'a'), await enter('student1', 'b'), await enter('student1', '123456')]).toEqual([wrong, wrong, ''])
  for (const seconds of [0, 0, 1, 2, 4, 8, 16, 32, 60, 60]) {
    expect(await enter('student1', 'c')).toBe(wrong)
    if (seconds)
      expect(await enter('student1', '123456')).toBe(wait(seconds))
    vi.advanceTimersByTime(seconds * 1000)
  }
  expect(await enter('student1', 'c')).toBe(wrong)
  expect(await enter('student2', '123456')).toBe('')
  vi.advanceTimersByTime(60_000)
  expect(await enter('student1', '123456')).toBe('')
})
