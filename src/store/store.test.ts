import type { EditionId } from '@/config/editions'
import type { TaskRow } from '@/config/exercise'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'

vi.mock('@/utils/notice', () => ({ toast: vi.fn() }))

const storedTexts = new Map<string, string>()
const readStored = (edition: EditionId = 'student') => JSON.parse(storedTexts.get(edition)!)
const getReplyData = vi.fn<(path: string) => unknown>()
/** Listeners for the `storage` event of all tabs that the test has opened. */
const storageListeners: ((event: object) => void)[] = []
const fireStorageEvent = () => storageListeners.forEach(listener => listener({}))

beforeEach(() => {
  storedTexts.clear()
  storageListeners.length = 0
  getReplyData.mockReset()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storedTexts.get(key) ?? null,
    setItem: (key: string, text: string) => storedTexts.set(key, text),
  })
  vi.stubGlobal('addEventListener', (eventName: string, listener: () => void) => eventName === 'storage' && storageListeners.push(listener))
  vi.stubGlobal('location', new URL('http://localhost:4300/student/'))
  vi.stubGlobal('fetch', async (url: string) => Response.json({ code: 0, data: getReplyData(new URL(url).pathname) }))
})

/** Opens the application in a new tab. `storedText` replaces the data that is stored on the device. */
async function openTab(edition: EditionId, storedText?: string) {
  vi.resetModules()
  vi.stubEnv('VITE_EDITION', edition)
  vi.stubEnv('VITE_ACCOUNT_KEY', 'phrase')
  if (storedText !== undefined)
    storedTexts.set(edition, storedText)
  setActivePinia(createPinia())
  const [{ useStore }, { persistStore }, { currentEdition: { persisted } }, { decryptAccount, decryptPassword }] = await Promise.all([
    import('./index'),
    import('./persist'),
    import('@/config/buildSettings'),
    import('./rememberedAccounts'),
  ])
  const store = useStore()
  const onUserChanged = vi.fn(async (loadUser: () => void) => {
    store.signOut()
    await undefined
    loadUser()
  })
  persistStore(store, edition, [...persisted, 'userInfo', 'token'], onUserChanged)
  return { onUserChanged, store, accounts: () => store.accountList.map(entry => ({ account: decryptAccount(entry), password: decryptPassword(entry) })) }
}

describe('fields of the store that are stored on the device', () => {
  it.each<[EditionId, string[]]>([
    ['student', ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'yxllkTime', 'formulaType', 'userInfo', 'token']],
    ['teacher', ['systemLocalStore', 'firstVisibleRules', 'institutions', 'accountList', 'recordHomeworks', 'speech', 'formulaType', 'userInfo', 'token']],
    ['ketang', ['systemLocalStore', 'institutions', 'accountList', 'dbzTime', 'dsjjTime', 'userInfo', 'token']],
    ['chuti', ['systemLocalStore', 'institutions', 'accountList', 'userInfo', 'token']],
  ])('the edition %s stores its own list of fields and loads them again', async (edition, fields) => {
    const { store } = await openTab(edition)
    store.token = 'mine'
    expect(Object.keys(readStored(edition))).toEqual(fields)
    expect((await openTab(edition)).store.token).toBe('mine')
  })

  it.each(['', '{"token":', 'null', '5', '[]', '{"token":5,"userInfo":null,"accountList":{},"yxllkTime":[],"elsewhere":1}', '{"accountList":[null,5]}'])('ignores invalid stored data: %s', async (storedText) => {
    const { store } = await openTab('student', storedText)
    expect(store.$state).toMatchObject({ token: '', userInfo: {}, accountList: [], yxllkTime: { 1: 0 } })
    store.token = 'mine'
    expect(readStored()).toMatchObject({ systemLocalStore: true, token: 'mine' })
  })

  it('stores nothing else if systemLocalStore is false', async () => {
    const { store } = await openTab('student', '{"systemLocalStore":false,"formulaType":"old"}')
    store.token = 'mine'
    expect(readStored()).toEqual({ systemLocalStore: false })
  })

  it('writes to the storage only when a stored field has changed', async () => {
    const { store } = await openTab('teacher')
    const setItem = vi.spyOn(localStorage, 'setItem')
    store.showLoadingOverlay()()
    store.scaleNum = '2'
    store.userInfo = {}
    expect(setItem).not.toHaveBeenCalled()

    store.userInfo = { userInfo: { read_plus: 0 } } as typeof store.userInfo
    store.userInfo.userInfo!.read_plus = 1
    expect(setItem).toHaveBeenCalledTimes(2)
    expect(readStored('teacher').userInfo).toEqual({ userInfo: { read_plus: 1 } })
  })
})

describe('two tabs on one device', () => {
  const signedIn = (account: string, token: string) => ({ token, userInfo: { userInfo: { account } }, institutions: { name: `${account}'s` } })
  const getUserFields = ({ token, userInfo, institutions }: Awaited<ReturnType<typeof openTab>>['store']) => [token, userInfo.userInfo?.account, institutions.name]
  const annasFields = ['a', 'anna', 'anna\'s']
  const bensFields = ['b', 'ben', 'ben\'s']

  it.each(['after each change', 'only at the end'])('keep the changes of both tabs if the storage events arrive %s', async (when) => {
    const fireEventAfterChange = when === 'only at the end' ? () => {} : fireStorageEvent
    getReplyData.mockReturnValue({})
    const firstTab = await openTab('student')
    for (const account of ['anna', 'ben', 'cleo'])
      await firstTab.store.login(account, 'old')
    const secondTab = await openTab('student')
    secondTab.store.formulaType = 'old'
    fireEventAfterChange()
    firstTab.store.yxllkTime[1] = 5000
    fireEventAfterChange()
    secondTab.store.delAccount('ben')
    fireEventAfterChange()
    await firstTab.store.login('anna', 'new')
    fireStorageEvent()
    const expectedAccounts = [{ account: 'cleo', password: 'old' }, { account: 'anna', password: 'new' }]
    for (const { store, accounts: readAccounts } of [firstTab, secondTab, await openTab('student')]) {
      expect(store).toMatchObject({ formulaType: 'old', yxllkTime: { 1: 5000 } })
      expect(readAccounts()).toEqual(expectedAccounts)
    }
  })

  it('receive later changes after the storage was full for a moment', async () => {
    const firstTab = await openTab('student')
    const secondTab = await openTab('student')
    vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
      throw new Error('full')
    })
    firstTab.store.formulaType = 'old'
    secondTab.store.yxllkTime[1] = 5000
    fireStorageEvent()
    expect(firstTab.store.yxllkTime[1]).toBe(5000)
  })

  it('both switch to the user who signed in last', async () => {
    const firstTab = await openTab('student', JSON.stringify(signedIn('anna', 'a')))
    const secondTab = await openTab('student')
    secondTab.store.signOut()
    fireStorageEvent()
    expect(getUserFields(firstTab.store)).toEqual(['', undefined, 'anna\'s'])
    secondTab.store.token = 'b'
    // The new token is stored before the user's record is loaded, so the other tab must wait for the record.
    fireStorageEvent()
    expect(getUserFields(firstTab.store)).toEqual(['', undefined, 'anna\'s'])
    Object.assign(secondTab.store, signedIn('ben', 'b'))
    fireStorageEvent()
    await vi.waitFor(() => expect(getUserFields(firstTab.store)).toEqual(bensFields))
    expect(secondTab.onUserChanged).not.toHaveBeenCalled()
  })

  it('a suspended tab doesn\'t overwrite the data of a user who has signed in since', async () => {
    const changeInSuspendedTab = async (change: (store: Awaited<ReturnType<typeof openTab>>['store']) => unknown) => {
      const { store } = await openTab('student', JSON.stringify(signedIn('anna', 'a')))
      expect(getUserFields(store)).toEqual(annasFields)
      storedTexts.set('student', JSON.stringify(signedIn('ben', 'b')))
      change(store)
      await vi.waitFor(() => expect(store.token).not.toBe(''))
      expect(getUserFields(readStored())).toEqual(bensFields)
      return store
    }
    expect((await changeInSuspendedTab(store => store.formulaType = 'old')).token).toBe('a')
    expect(getUserFields(await changeInSuspendedTab(store => store.userInfo.userInfo!.read_plus = 1))).toEqual(bensFields)
    expect(getUserFields(await changeInSuspendedTab(store => store.signOut()))).toEqual(bensFields)
  })
})

it('still stores the other fields if one field can\'t be converted to JSON', async () => {
  const { store } = await openTab('student')
  store.institutions = undefined as never
  store.token = 'mine'
  expect((await openTab('student')).store).toMatchObject({ token: 'mine', institutions: {} })
})

it('saves each account once, the latest last, and removes deleted accounts', async () => {
  const { store, accounts } = await openTab('student')
  getReplyData.mockReturnValue({})
  for (const [account, password] of [['anna', '1'], ['Anna', '2'], ['anna', '3']] as const)
    await store.login(account, password)
  expect(accounts()).toEqual([{ account: 'Anna', password: '2' }, { account: 'anna', password: '3' }])

  store.userInfo = { userInfo: { account: 'ben' } } as typeof store.userInfo
  await store.setPwd({ oldPwd: '4', newPwd: '5', confirmPwd: '5' })
  store.delAccount('Anna')
  store.delAccount('nobody')
  store.signOut()
  expect(accounts()).toEqual([{ account: 'anna', password: '3' }, { account: 'ben', password: '5' }])
  expect(readStored()).toMatchObject({ token: '', userInfo: {} })
  expect(JSON.stringify(readStored())).not.toContain('anna')
})

it('a mistyped password doesn\'t replace the saved one', async () => {
  const { store, accounts } = await openTab('student')
  getReplyData.mockReturnValue({})
  await store.login('anna', 'right')
  vi.stubGlobal('fetch', async () => Response.json({ code: 1, msg: '账号或密码错误' }))
  await expect(store.login('anna', 'wrong')).rejects.toThrow('账号或密码错误')
  expect(accounts()).toEqual([{ account: 'anna', password: 'right' }])
})

describe('changing the password when the reply of the service is lost', () => {
  /**
   * Simulates an unreliable network connection. The next `lostReplies` replies are lost. `requestsArrive` says whether
   * the service still receives the requests.
   */
  async function openTabWithUnreliableNetwork(network: { lostReplies: number, requestsArrive: boolean }) {
    const { store, accounts } = await openTab('student')
    store.userInfo = { userInfo: { account: 'ben' } } as typeof store.userInfo
    let validPassword = 'old'
    // Each lost reply is logged.
    const errorLog = vi.spyOn(console, 'error').mockImplementation(() => {})
    onTestFinished(() => errorLog.mockRestore())
    vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
      const { old_password, password } = JSON.parse(String(body))
      const code = Number(old_password !== validPassword)
      if (!code && (network.requestsArrive || !network.lostReplies))
        validPassword = password
      if (network.lostReplies-- > 0)
        throw new TypeError('offline')
      return Response.json({ code, msg: code ? '旧密码错误' : '' })
    })
    const changePassword = (newPwd: string) => store.setPwd({ oldPwd: 'old', newPwd, confirmPwd: newPwd }).then(() => 'changed', (error: Error) => error.message)
    return { changePassword, accounts }
  }
  const savedAccounts = (password: string) => [{ account: 'ben', password }]

  it('saves the new password if the service has accepted it', async () => {
    const { changePassword, accounts } = await openTabWithUnreliableNetwork({ lostReplies: 1, requestsArrive: true })
    expect(await changePassword('new')).toBe('changed')
    expect(accounts()).toEqual(savedAccounts('new'))
  })

  it('finds out at the next change which password is valid if the check fails too', async () => {
    const { changePassword, accounts } = await openTabWithUnreliableNetwork({ lostReplies: 2, requestsArrive: true })
    expect(await changePassword('new')).toBe('网络连接失败，请检查网络')
    expect(await changePassword('other')).toBe('上次的新密码已经生效，请把它作为旧密码填写')
    expect(accounts()).toEqual(savedAccounts('new'))
  })

  it('sends the new password again if the service has never received it', async () => {
    const { changePassword, accounts } = await openTabWithUnreliableNetwork({ lostReplies: 2, requestsArrive: false })
    expect(await changePassword('new')).toBe('网络连接失败，请检查网络')
    expect(accounts()).toEqual([])
    expect(await changePassword('new')).toBe('changed')
    expect(accounts()).toEqual(savedAccounts('new'))
  })
})

describe('changing the speech settings', () => {
  /** Each call of a function in `answers` sends the reply to one request. */
  async function openTabWithDelayedReplies() {
    const { store } = await openTab('student')
    store.userInfo = { userInfo: { read_plus: 1 } } as typeof store.userInfo
    const answers: ((code: number, data?: unknown) => Promise<void>)[] = []
    const sendRequest = vi.fn((_method: string, _body: unknown) => new Promise<Response>(resolve => answers.push(async (code, data) => {
      resolve(Response.json({ code, data }))
      await new Promise(done => setTimeout(done))
    })))
    vi.stubGlobal('fetch', (_: string, { method, body }: RequestInit) => sendRequest(method!, body && JSON.parse(String(body))))
    return { store, answers, sendRequest }
  }

  it('changes a setting immediately, and restores the old value if the service refuses the change', async () => {
    const { store, answers } = await openTabWithDelayedReplies()
    void store.saveSpeechSetting('read_plus', 0)
    expect(store.user?.read_plus).toBe(0)
    await answers[0]!(1)
    expect(store.user?.read_plus).toBe(1)
  })

  it('doesn\'t apply an unsaved change to the next user', async () => {
    const { store } = await openTabWithDelayedReplies()
    void store.saveSpeechSetting('read_plus', 0)
    store.signOut()
    store.userInfo = { userInfo: { read_plus: 1 } } as typeof store.userInfo
    expect(store.user?.read_plus).toBe(1)
  })

  it('saves the last of several quick changes, whether the first one succeeds or fails', async () => {
    for (const firstCode of [0, 1]) {
      const { store, answers, sendRequest } = await openTabWithDelayedReplies()
      void store.saveSpeechSetting('read_plus', 0)
      void store.saveSpeechSetting('read_plus', 1)
      void store.saveSpeechSetting('read_plus', 0)
      void store.saveSpeechSetting('read_plus', 1)
      await answers[0]!(firstCode)
      expect(sendRequest.mock.calls).toEqual([['PUT', { read_plus: 0 }], ['PUT', { read_plus: 1 }]])
      await answers[1]!(0)
      expect(store.user?.read_plus).toBe(1)
    }
  })

  it('ignores a user record that was requested before the change', async () => {
    const { store, answers } = await openTabWithDelayedReplies()
    void store.getUserInfo()
    void store.saveSpeechSetting('read_plus', 0)
    await answers[1]!(0)
    await answers[0]!(0, { userInfo: { read_plus: 1 } })
    expect(store.user?.read_plus).toBe(0)
    await answers[2]!(0, { userInfo: { read_plus: 0, name: 'Anna' } })
    expect(store.user).toMatchObject({ read_plus: 0, name: 'Anna' })
  })
})

it('keeps only the latest 100 task records', async () => {
  const { store } = await openTab('teacher')
  const createRecords = (titlePrefix: string, count: number) => Array.from({ length: count }, (_, index) => ({ title: `${titlePrefix}${index}` }) as TaskRow)
  store.appendRecordHomeworks(createRecords('old', 90))
  store.appendRecordHomeworks(createRecords('new', 30))
  store.delOneRecordHomework(0)
  store.delOneRecordHomework(200)
  expect(store.recordHomeworks.map(({ title }) => title)).toEqual([...createRecords('new', 30).slice(1), ...createRecords('old', 70)].map(({ title }) => title))
})

it('reads the token of each edition from its own field of the sign-in reply', async () => {
  getReplyData.mockReturnValue({ 'Student-Token': 's', 'Teacher-Token': 't', 'token': 'k' })
  const tokens: string[] = []
  for (const edition of ['student', 'teacher', 'ketang', 'chuti'] as const) {
    const { store } = await openTab(edition)
    await store.login('anna', '1')
    tokens.push(store.token)
  }
  expect(tokens).toEqual(['s', 't', 'k', ''])
  expect(getReplyData.mock.calls.flat()).toEqual([
    '/api/student/login/login',
    '/api/student/setting/getPersonal',
    '/api/teacher/login/login',
    '/api/teacher/setting/getPersonal',
    '/classroom/login/login',
    '/topic/login/login',
  ])
})

it('keeps the list of background music and pictures while it is loaded again, but not after a failure', async () => {
  const { store } = await openTab('ketang')
  getReplyData.mockReturnValue({ lists: ['a'] })
  await store.getLists()
  const secondRequest = store.getLists()
  expect(store.backLists).toEqual(['a'])
  await secondRequest
  vi.stubGlobal('fetch', async () => Response.json({ code: 1 }))
  await expect(store.getLists()).rejects.toThrow('获取背景(音乐和图)失败')
  expect(store.backLists).toEqual([])
})

it('the student and teacher editions use a standard avatar if the user has none', async () => {
  const loadAvatar = async (edition: EditionId, avatar: unknown) => {
    const { store } = await openTab(edition)
    getReplyData.mockReturnValue({ userInfo: { avatar } })
    await store.getUserInfo()
    return store.userInfo.userInfo?.avatar
  }
  const standardAvatar = './pixi/teacher/head_portrait/head_portrait_boy.png'
  expect(await loadAvatar('student', '/file/1.png')).toMatch(/^http.*\/api\/file\/1\.png$/)
  expect([await loadAvatar('student', ''), await loadAvatar('teacher', undefined), await loadAvatar('student', 5)]).toEqual([standardAvatar, standardAvatar, standardAvatar])
  expect(await loadAvatar('ketang', '')).toBe('')

  const { store } = await openTab('student', '')
  getReplyData.mockReturnValue({})
  await expect(store.getUserInfo()).rejects.toThrow()
  expect(store.userInfo).toEqual({})
})
