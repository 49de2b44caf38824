import { afterEach, expect, it, vi } from 'vitest'
import { studentCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, sendRequest, signIn } from './testing'

afterEach(() => void vi.useRealTimers())

it('signs out one device only, but signs out all other devices after a password change', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const devices = await Promise.all(['student1', 'student1', 'student1', 'student2'].map(name => signIn(service, name)))
  const areSignedIn = () => Promise.all(devices.map(device => device(studentCalls.getUserInfo).then(() => true, () => false)))
  await devices[0]!(studentCalls.logout)
  expect(await areSignedIn()).toEqual([false, true, true, true])
  await devices[1]!(studentCalls.setPwd, { old_password: '123456', password: 'new', repassword: 'new' })
  expect(await areSignedIn()).toEqual([false, true, false, true])
  const getSignInCode = async (password: string) => (await sendRequest(service, studentCalls.login, { account: 'student1', password })).code
  expect([await getSignInCode('123456'), await getSignInCode('new')]).toEqual([1, 0])
})

it('a user can be signed in on ten devices, and another sign-in signs out only the oldest of them', async () => {
  const service = createService({ dataFile: createDataFilePath() })
  const deviceOfOtherUser = await signIn(service, 'student1')
  const oldestDevice = await signIn(service, 'student2')
  const newerDevices = []
  for (let deviceNumber = 2; deviceNumber <= 11; deviceNumber++)
    newerDevices.push(await signIn(service, 'student2'))
  // Signs out no device, because this user has only two.
  await signIn(service, 'student1')

  await expect(oldestDevice(studentCalls.getUserInfo)).rejects.toThrow('请先登录')
  for (const device of [...newerDevices, deviceOfOtherUser])
    await device(studentCalls.getUserInfo)
})

it('makes a device wait after several wrong passwords for a user, but no other user and no other device', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const service = createService({ dataFile: createDataFilePath() })
  const trySignIn = async (account: string, password: string, deviceAddress?: string) =>
    (await sendRequest(service, studentCalls.login, { account, password }, '', deviceAddress)).msg
  const wrongPasswordMessage = '账号或密码错误'
  const getWaitMessage = (seconds: number) => `密码多次有误，请${seconds}秒后再试`

  expect([await trySignIn('student1', 'a'), await trySignIn('student1', 'b'), await trySignIn('student1', '123456')]).toEqual([wrongPasswordMessage, wrongPasswordMessage, ''])
  for (const seconds of [0, 0, 1, 2, 4, 8, 16, 32, 60, 60]) {
    expect(await trySignIn('student1', 'c')).toBe(wrongPasswordMessage)
    if (seconds)
      expect(await trySignIn('student1', '123456')).toBe(getWaitMessage(seconds))
    vi.advanceTimersByTime(seconds * 1000)
  }
  expect(await trySignIn('student1', 'c')).toBe(wrongPasswordMessage)
  expect(await trySignIn('student2', '123456')).toBe('')
  expect(await trySignIn('student1', '123456', '10.0.0.2')).toBe('')
  vi.advanceTimersByTime(60_000)
  expect(await trySignIn('student1', '123456')).toBe('')
})
