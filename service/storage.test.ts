import { spawn } from 'node:child_process'
import { appendFileSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import process from 'node:process'
import { createInterface } from 'node:readline'
import { expect, it } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { createDemoState } from './demo'
import { createService } from './index'
import { createId, defaultFields, State } from './state'
import { Store } from './store'
import { createDataFilePath, signIn } from './testing'

it('keeps every confirmed change when the service is killed while it writes', async () => {
  const dataFile = createDataFilePath()
  const killedService = spawn(process.execPath, ['--import', 'tsx', '--input-type', 'module', '--eval', `
    import { teacherCalls } from './src/config/service/index.ts'
    import { createService } from './service/index.ts'
    import { signIn } from './service/testing.ts'
    const teacher = await signIn(createService({ dataFile: ${JSON.stringify(dataFile)} }), 'teacher1')
    for (let at = 0; ; at++) {
      await teacher(teacherCalls.addClass, { name: '新班' + at })
      console.log('新班' + at)
    }
  `], { stdio: ['ignore', 'pipe', 'inherit'] })
  const confirmedNames: string[] = []
  for await (const name of createInterface(killedService.stdout)) {
    if (confirmedNames.push(name) === 20)
      killedService.kill('SIGKILL')
  }
  expect(confirmedNames.length).toBeGreaterThanOrEqual(20)

  const teacher = await signIn(createService({ dataFile }), 'teacher1')
  const { lists } = await teacher(teacherCalls.getClassLists)
  expect(lists.data.map(row => row.name)).toEqual(expect.arrayContaining(confirmedNames))

  const fresh = await signIn(createService({ dataFile, fresh: true }), 'teacher1')
  expect((await fresh(teacherCalls.getClassLists)).lists.total).toBe(2)
})

it('undoes changes that can\'t be saved, and still saves later changes', async () => {
  const dataFile = createDataFilePath()
  const store = new Store(dataFile, () => new State(), true)
  const { state } = store
  const addClass = (name: string) => state.add('classes', { ...defaultFields.classes(), id: createId(state), teacher_id: 1, name })
  const getClassNames = () => state.classes.map(row => row.name)
  addClass('一班')
  addClass('二班')
  await store.save()

  const circularList: unknown[] = []
  circularList.push(circularList)
  state.remove('classes', state.classes[0]!)
  state.change('classes', state.classes[0]!, { name: '三班', ...{ endless: circularList } })
  const failingSave = store.save()
  addClass('四班')
  const outcomes = await Promise.allSettled([failingSave, store.save()])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(getClassNames()).toEqual(['一班', '二班'])

  addClass('五班')
  await store.save()
  expect(getClassNames()).toEqual(['一班', '二班', '五班'])
  expect(new Store(dataFile, () => new State(), false).state).toEqual(state)
})

it('appends only the changes to the data file, and loads the same data again', async () => {
  const dataFile = createDataFilePath()
  const store = new Store(dataFile, createDemoState, true)
  const { state } = store
  await store.save()
  const initialFileSize = statSync(dataFile).size

  const [first, second] = state.rewards
  state.remove('rewards', first!)
  state.change('rewards', second!, { title: '新星' })
  await store.save()
  state.remove('rewards', first!)
  state.add('reports', { account_id: 1, selectText: '', reason: '', time: '' })
  createId(state)
  await store.save()
  expect(statSync(dataFile).size).toBeLessThan(initialFileSize + 500)
  const reloadState = () => new Store(dataFile, createDemoState, false).state
  expect(reloadState()).toEqual(state)

  // Half a line, as if the service was killed while it was writing.
  appendFileSync(dataFile, '{"lastId":999,"changes":[["rep')
  expect(reloadState()).toEqual(state)
})

it('adds missing fields and tables when it loads an older data file', async () => {
  const dataFile = createDataFilePath()
  const { awards, ...olderData } = JSON.parse(JSON.stringify(createDemoState()))
  expect(awards).not.toEqual([])
  for (const account of olderData.accounts) {
    account.name = '小明'
    delete account.read_ten
  }
  writeFileSync(dataFile, JSON.stringify({ format: 1, ...olderData }))

  const student = await signIn(createService({ dataFile }), 'student1')
  expect((await student(studentCalls.getUserInfo)).userInfo).toMatchObject({ name: '小明', read_ten: 0 })
  expect((await student(studentCalls.getUserData)).rewardList).toEqual([])
})

it('doesn\'t start if it can\'t read the data file, and doesn\'t change the file', () => {
  const validFile = JSON.stringify({ format: 1, ...new State() })
  for (const text of ['{"format":1,"accounts":[', '', '{}', 'null', '{"format":99}', `${validFile}\n{"lastId":\n{"lastId":1,"changes":[]}\n`]) {
    const dataFile = createDataFilePath()
    writeFileSync(dataFile, text)
    expect(() => createService({ dataFile })).toThrow(`${dataFile} can't be read`)
    expect([readdirSync(dirname(dataFile)), readFileSync(dataFile, 'utf8')]).toEqual([['service.json'], text])
  }
})
