import type { EditionId } from '@/config/editions'
import type { TaskRow } from '@/config/exercise'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'

vi.mock('@/utils/notice', () => ({ toast: vi.fn() }))

const kept = new Map<string, string>()
const written = (edition: EditionId = 'student') => JSON.parse(kept.get(edition)!)
const reply = vi.fn<(path: string) => unknown>()
/** Every tab that was started looks at what stands on the device. */
const listeners: ((event: object) => void)[] = []
const hear = () => listeners.forEach(listen => listen({}))

beforeEach(() => {
  kept.clear()
  listeners.length = 0
  reply.mockReset()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
  })
  vi.stubGlobal('addEventListener', (moment: string, listen: () => void) => moment === 'storage' && listeners.push(listen))
  vi.stubGlobal('fetch', async (url: string) => Response.json({ code: 0, data: reply(new URL(url).pathname) }))
})

/** The program as an edition starts it, with what an earlier run left. */
async function start(edition: EditionId, blob?: string) {
  vi.resetModules()
  vi.stubEnv('VITE_EDITION', edition)
  vi.stubEnv('VITE_ACCOUNT_KEY', 'phrase')
  if (blob !== undefined)
    kept.set(edition, blob)
  setActivePinia(createPinia())
  const [{ useStore }, { persist }, { edition: { persisted } }, { accountOf, passwordOf }] = await Promise.all([
    import('./index'),
    import('./persist'),
    import('@/config/build'),
    import('./accounts'),
  ])
  const store = useStore()
  const follow = vi.fn(async (takeOver: () => void) => {
    store.signOut()
    await undefined
    takeOver()
  })
  persist(store, edition, [...persisted, 'userInfo', 'token'], follow)
  return { follow, store, accounts: () => store.accountList.map(entry => ({ account: accountOf(entry), password: passwordOf(entry) })) }
}

describe('what stays on the device', () => {
  it.each<[EditionId, string[]]>([
    ['student', ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'yxllkTime', 'formulaType', 'userInfo', 'token']],
    ['teacher', ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'recordHomeworks', 'speech', 'formulaType', 'userInfo', 'token']],
    ['ketang', ['systemLocalStore', 'institutions', 'accountList', 'dbzTime', 'dsjjTime', 'userInfo', 'token']],
    ['chuti', ['systemLocalStore', 'institutions', 'accountList', 'userInfo', 'token']],
  ])('is a list of its own for the edition %s', async (edition, fields) => {
    const { store } = await start(edition)
    store.token = 'mine'
    expect(Object.keys(written(edition))).toEqual(fields)
    expect((await start(edition)).store.token).toBe('mine')
  })

  it.each(['', '{"token":', 'null', '5', '[]', '{"token":5,"userInfo":null,"accountList":{},"yxllkTime":[],"elsewhere":1}', '{"accountList":[null,5]}'])('is passed over where it is damaged: %s', async (blob) => {
    const { store } = await start('student', blob)
    expect(store.$state).toMatchObject({ token: '', userInfo: {}, accountList: [], yxllkTime: { 1: 0 } })
    store.token = 'mine'
    expect(written()).toMatchObject({ systemLocalStore: true, token: 'mine' })
  })

  it('is nothing where the device keeps nothing', async () => {
    const { store } = await start('student', '{"systemLocalStore":false,"formulaType":"old"}')
    store.token = 'mine'
    expect(written()).toEqual({ systemLocalStore: false })
  })

  it('is written when something of it has changed, and only then', async () => {
    const { store } = await start('teacher')
    const writes = vi.spyOn(localStorage, 'setItem')
    store.cover()()
    store.scaleNum = '2'
    store.userInfo = {}
    expect(writes).not.toHaveBeenCalled()

    store.userInfo = { userInfo: { read_plus: 0 } } as typeof store.userInfo
    store.userInfo.userInfo!.read_plus = 1
    expect(writes).toHaveBeenCalledTimes(2)
    expect(written('teacher').userInfo).toEqual({ userInfo: { read_plus: 1 } })
  })
})

describe('two tabs', () => {
  const signedIn = (account: string, token: string) => ({ token, userInfo: { userInfo: { account } }, institutions: { name: `${account}'s` } })
  const user = ({ token, userInfo, institutions }: Awaited<ReturnType<typeof start>>['store']) => [token, userInfo.userInfo?.account, institutions.name]
  const annas = ['a', 'anna', 'anna\'s']
  const bens = ['b', 'ben', 'ben\'s']

  it.each(['at once', 'late'])('lose nothing that the other has changed, heard %s', async (when) => {
    const heard = when === 'late' ? () => {} : hear
    reply.mockReturnValue({})
    const one = await start('student')
    for (const account of ['anna', 'ben', 'cleo'])
      await one.store.login(account, 'old')
    const other = await start('student')
    other.store.formulaType = 'old'
    heard()
    one.store.yxllkTime[1] = 5000
    heard()
    other.store.delAccount('ben')
    heard()
    await one.store.login('anna', 'new')
    hear()
    const accounts = [{ account: 'cleo', password: 'old' }, { account: 'anna', password: 'new' }]
    for (const { store, accounts: remembered } of [one, other, await start('student')]) {
      expect(store).toMatchObject({ formulaType: 'old', yxllkTime: { 1: 5000 } })
      expect(remembered()).toEqual(accounts)
    }
  })

  it('hear each other also when the device had no room for something', async () => {
    const one = await start('student')
    const other = await start('student')
    vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
      throw new Error('full')
    })
    one.store.formulaType = 'old'
    other.store.yxllkTime[1] = 5000
    hear()
    expect(one.store.yxllkTime[1]).toBe(5000)
  })

  it('are both of the user who signed in last', async () => {
    const one = await start('student', JSON.stringify(signedIn('anna', 'a')))
    const other = await start('student')
    other.store.signOut()
    hear()
    expect(user(one.store)).toEqual(['', undefined, 'anna\'s'])
    other.store.token = 'b'
    // Who it is becomes known later.
    hear()
    expect(user(one.store)).toEqual(['', undefined, 'anna\'s'])
    Object.assign(other.store, signedIn('ben', 'b'))
    hear()
    await vi.waitFor(() => expect(user(one.store)).toEqual(bens))
    expect(other.follow).not.toHaveBeenCalled()
  })

  it('never write for somebody else, though they have slept', async () => {
    const asleep = async (act: (store: Awaited<ReturnType<typeof start>>['store']) => unknown) => {
      const { store } = await start('student', JSON.stringify(signedIn('anna', 'a')))
      expect(user(store)).toEqual(annas)
      kept.set('student', JSON.stringify(signedIn('ben', 'b')))
      act(store)
      await vi.waitFor(() => expect(store.token).not.toBe(''))
      expect(user(written())).toEqual(bens)
      return store
    }
    expect((await asleep(store => store.formulaType = 'old')).token).toBe('a')
    expect(user(await asleep(store => store.userInfo.userInfo!.read_plus = 1))).toEqual(bens)
    expect(user(await asleep(store => store.signOut()))).toEqual(bens)
  })
})

it('loses nothing but what can\'t be stored', async () => {
  const { store } = await start('student')
  store.institutions = undefined as never
  store.token = 'mine'
  expect((await start('student')).store).toMatchObject({ token: 'mine', institutions: {} })
})

it('remembers each account once, the latest last, and forgets one', async () => {
  const { store, accounts } = await start('student')
  reply.mockReturnValue({})
  for (const [account, password] of [['anna', '1'], ['Anna', '2'], ['anna', '3']] as const)
    await store.login(account, password)
  expect(accounts()).toEqual([{ account: 'Anna', password: '2' }, { account: 'anna', password: '3' }])

  store.userInfo = { userInfo: { account: 'ben' } } as typeof store.userInfo
  await store.setPwd({ oldPwd: '4', newPwd: '5', confirmPwd: '5' })
  store.delAccount('Anna')
  store.delAccount('nobody')
  store.signOut()
  expect(accounts()).toEqual([{ account: 'anna', password: '3' }, { account: 'ben', password: '5' }])
  expect(written()).toMatchObject({ token: '', userInfo: {} })
  expect(JSON.stringify(written())).not.toContain('anna')
})

describe('a new password whose reply was lost', () => {
  /** The service as it goes on: its password, and how many replies get lost from now on, with or without their request. */
  async function change(line: { lost: number, arrives: boolean }) {
    const { store, accounts } = await start('student')
    store.userInfo = { userInfo: { account: 'ben' } } as typeof store.userInfo
    let holds = 'old'
    vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
      const { old_password, password } = JSON.parse(String(body))
      const code = Number(old_password !== holds)
      if (!code && (line.arrives || !line.lost))
        holds = password
      if (line.lost-- > 0)
        throw new TypeError('offline')
      return Response.json({ code, msg: code ? '原密码错误' : '' })
    })
    const set = (newPwd: string) => store.setPwd({ oldPwd: 'old', newPwd, confirmPwd: newPwd }).then(() => 'changed', (error: Error) => error.message)
    return { set, accounts }
  }
  const remembered = (password: string) => [{ account: 'ben', password }]

  it('is remembered when it holds all the same', async () => {
    const { set, accounts } = await change({ lost: 1, arrives: true })
    expect(await set('new')).toBe('changed')
    expect(accounts()).toEqual(remembered('new'))
  })

  it('is found out at the next try while the line is down', async () => {
    const { set, accounts } = await change({ lost: 2, arrives: true })
    expect(await set('new')).toBe('网络连接失败，请检查网络')
    expect(await set('other')).toBe('上次的新密码已经生效，请把它作为旧密码填写')
    expect(accounts()).toEqual(remembered('new'))
  })

  it('is sent again when it never arrived', async () => {
    const { set, accounts } = await change({ lost: 2, arrives: false })
    expect(await set('new')).toBe('网络连接失败，请检查网络')
    expect(accounts()).toEqual([])
    expect(await set('new')).toBe('changed')
    expect(accounts()).toEqual(remembered('new'))
  })
})

describe('how the user hears numbers', () => {
  /** The service answers when it is told to. */
  async function waiting() {
    const { store } = await start('student')
    store.userInfo = { userInfo: { read_plus: 1 } } as typeof store.userInfo
    const answers: ((code: number, data?: unknown) => Promise<void>)[] = []
    const calls = vi.fn((_method: string, _body: unknown) => new Promise<Response>(resolve => answers.push(async (code, data) => {
      resolve(Response.json({ code, data }))
      await new Promise(done => setTimeout(done))
    })))
    vi.stubGlobal('fetch', (_: string, { method, body }: RequestInit) => calls(method!, body && JSON.parse(String(body))))
    return { store, answers, calls }
  }

  it('counts at once, and goes back to what the service holds when it is refused', async () => {
    const { store, answers } = await waiting()
    void store.chooseReading('read_plus', 0)
    expect(store.user?.read_plus).toBe(0)
    await answers[0]!(1)
    expect(store.user?.read_plus).toBe(1)
  })

  it('is what was chosen last, whatever became of the first choice', async () => {
    for (const first of [0, 1]) {
      const { store, answers, calls } = await waiting()
      void store.chooseReading('read_plus', 0)
      void store.chooseReading('read_plus', 1)
      void store.chooseReading('read_plus', 0)
      void store.chooseReading('read_plus', 1)
      await answers[0]!(first)
      expect(calls.mock.calls).toEqual([['PUT', { read_plus: 0 }], ['PUT', { read_plus: 1 }]])
      await answers[1]!(0)
      expect(store.user?.read_plus).toBe(1)
    }
  })

  it('isn\'t undone by a record that was asked for before', async () => {
    const { store, answers } = await waiting()
    void store.getUserInfo()
    void store.chooseReading('read_plus', 0)
    await answers[1]!(0)
    await answers[0]!(0, { userInfo: { read_plus: 1 } })
    expect(store.user?.read_plus).toBe(0)
    await answers[2]!(0, { userInfo: { read_plus: 0, name: 'Anna' } })
    expect(store.user).toMatchObject({ read_plus: 0, name: 'Anna' })
  })
})

it('keeps the latest hundred task records', async () => {
  const { store } = await start('teacher')
  const records = (titles: string, count: number) => Array.from({ length: count }, (_, at) => ({ title: `${titles}${at}` }) as TaskRow)
  store.appendRecordHomeworks(records('old', 90))
  store.appendRecordHomeworks(records('new', 30))
  store.delOneRecordHomework(0)
  store.delOneRecordHomework(200)
  expect(store.recordHomeworks.map(({ title }) => title)).toEqual([...records('new', 30).slice(1), ...records('old', 70)].map(({ title }) => title))
})

it('signs in with the token of each edition\'s own reply', async () => {
  reply.mockReturnValue({ 'Student-Token': 's', 'Teacher-Token': 't', 'token': 'k' })
  const tokens: string[] = []
  for (const edition of ['student', 'teacher', 'ketang', 'chuti'] as const) {
    const { store } = await start(edition)
    await store.login('anna', '1')
    tokens.push(store.token)
  }
  expect(tokens).toEqual(['s', 't', 'k', ''])
  expect(reply.mock.calls.flat()).toEqual([
    '/api/student/login/login',
    '/api/student/setting/getPersonal',
    '/api/teacher/login/login',
    '/api/teacher/setting/getPersonal',
    '/classroom/login/login',
    '/topic/login/login',
  ])
})

it('shows a head picture for everyone in the phone editions', async () => {
  const shown = async (edition: EditionId, avatar: unknown) => {
    const { store } = await start(edition)
    reply.mockReturnValue({ userInfo: { avatar } })
    await store.getUserInfo()
    return store.userInfo.userInfo?.avatar
  }
  const standard = './pixi/teacher/head_portrait/head_portrait_boy.png'
  expect(await shown('student', '/file/1.png')).toMatch(/^http.*\/api\/file\/1\.png$/)
  expect([await shown('student', ''), await shown('teacher', undefined), await shown('student', 5)]).toEqual([standard, standard, standard])
  expect(await shown('ketang', '')).toBe('')

  const { store } = await start('student', '')
  reply.mockReturnValue({})
  await expect(store.getUserInfo()).rejects.toThrow()
  expect(store.userInfo).toEqual({})
})
