import type { AddressInfo } from 'node:net'
import type { State } from './state'
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { dirname, join, resolve } from 'node:path'
import process from 'node:process'
import { createInterface } from 'node:readline'
import { Hono } from 'hono'
import { expect, it, vi } from 'vitest'
import { studentCalls, teacherCalls } from '@/config/service'
import { getReachableAddresses, startHttpServer } from '../scripts/serve'
import { Database } from './database'
import { createDataFile } from './dataFile'
import { createService } from './index'
import { schemaVersions } from './schema'
import { createDataFilePath, createServiceClient, createSubmission, getFirstClass, getNewestHomework, sendRequest, signIn } from './testing'

/** Options for Node to run code that sends service calls as `teacher`, in a new process with its own service. */
function createNodeOptions(dataFile: string, code: string) {
  return ['--import', 'tsx', '--input-type', 'module', '--eval', `
  import { teacherCalls } from './src/config/service/index.ts'
  import { createService } from './service/index.ts'
  import { countingTask, createHomeworkRequest, getFirstClass, signIn } from './service/testing.ts'
  const teacher = await signIn(createService({ dataFile: ${JSON.stringify(dataFile)} }), 'teacher1')
  ${code}
`]
}

/** Returns all data of a service that was created with the option `testing`. */
const getServiceData = async (service: Hono): Promise<State> => (await service.request('/api/_state')).json()

it('keeps every confirmed change when the service is killed while it writes', async () => {
  const dataFile = createDataFilePath()
  const killedService = spawn(process.execPath, createNodeOptions(dataFile, `
    // If the tests are stopped, this process gets another parent and ends.
    for (let at = 0; process.ppid === ${process.pid}; at++) {
      await teacher(teacherCalls.addClass, { name: '新班' + at })
      console.log('新班' + at)
    }
  `), { stdio: ['ignore', 'pipe', 'inherit'] })
  const confirmedNames: string[] = []
  for await (const name of createInterface(killedService.stdout)) {
    if (confirmedNames.push(name) === 20)
      killedService.kill('SIGKILL')
  }
  expect(confirmedNames.length).toBeGreaterThanOrEqual(20)

  const teacher = await signIn(createService({ dataFile }), 'teacher1')
  const { lists } = await teacher(teacherCalls.getClassLists)
  expect(lists.data.map(row => row.name)).toEqual(expect.arrayContaining(confirmedNames))
})

it.skipIf(process.platform === 'win32')('stores nothing of a call for which the disk has no space, and still stores later calls', async () => {
  const dataFile = createDataFilePath()
  // The shell limits the size of each file to 3 MB or less. A larger file then causes an error, as on a full disk.
  const { stdout } = spawnSync('sh', ['-c', 'trap "" XFSZ; ulimit -f 3000; exec "$@"', 'sh', process.execPath, ...createNodeOptions(dataFile, `
    const { id, students } = await getFirstClass(teacher)
    const largeTask = { ...countingTask, note: 'x'.repeat(4_000_000) }
    await teacher(teacherCalls.addTask, createHomeworkRequest(id, students, { selected_task_list: [countingTask, largeTask] })).catch(error => console.log(error.message))
    await teacher(teacherCalls.addTask, createHomeworkRequest(id, students, { title: '小作业' }))
  `)], { encoding: 'utf8' })
  expect(stdout).toContain('服务出错了，请稍后再试')

  const { homework } = await getServiceData(createService({ dataFile, testing: true }))
  expect(homework.map(({ title }) => title).slice(-2)).toEqual(['下周预习', '小作业'])
})

it('imports the data of an older version once', async () => {
  const dataFile = createDataFilePath()
  const oldDataFile = join(dirname(dataFile), 'service.json')
  const oldService = createService({ dataFile: createDataFilePath(), testing: true })
  // Users who are signed in stay signed in after the import.
  await signIn(oldService, 'student1')
  const { awards, ...data } = await getServiceData(oldService)
  // The file lacks the table `awards` and a field of the first account, because older versions didn't have them.
  const [{ read_ten, ...account }, ...otherAccounts] = data.accounts as [State['accounts'][number]]
  const newPhrase = { id: data.lastId + 1, teacher_id: account.id, content: '真棒' }
  const fileContent = [
    JSON.stringify({ format: 1, ...data, accounts: [account, ...otherAccounts] }),
    JSON.stringify({ lastId: newPhrase.id, changes: [['rewards', 0, null], ['phrases', data.phrases.length, newPhrase], ['accounts', 1, { name: '小明' }]] }),
    // Half a line, because the service was killed while it wrote this change.
    '{"lastId":999,"changes":[["rep',
  ].join('\n')
  writeFileSync(oldDataFile, fileContent)

  const readStoredData = () => getServiceData(createService({ dataFile, testing: true }))
  const expectedData = {
    ...data,
    lastId: newPhrase.id,
    accounts: data.accounts.map((account, index) => index === 1 ? { ...account, name: '小明' } : account),
    phrases: [...data.phrases, newPhrase],
    rewards: data.rewards.slice(1),
    awards: [],
  }
  expect(await readStoredData()).toEqual(expectedData)

  const teacher = await signIn(createService({ dataFile }), 'teacher1')
  await teacher(teacherCalls.savePhrases, { content: '很好' })
  expect((await readStoredData()).phrases.length).toBe(expectedData.phrases.length + 1)
  expect(readFileSync(oldDataFile, 'utf8')).toBe(fileContent)
})

it('doesn\'t start if it can\'t read the data, and doesn\'t change the files', () => {
  const emptyDatabase = createDataFilePath()
  createDataFile(emptyDatabase, () => {})
  const incompleteDatabase = readFileSync(emptyDatabase, 'latin1').slice(0, 50_000)
  const emptyOldFile = '{"format":1,"lastId":0}'
  for (const [fileName, content] of [
    ['service.sqlite', ''],
    ['service.sqlite', 'text'],
    ['service.sqlite', incompleteDatabase],
    ['service.json', '{"format":1,"accounts":['],
    ['service.json', ''],
    ['service.json', '{}'],
    ['service.json', 'null'],
    ['service.json', '{"format":99,"lastId":0}'],
    ['service.json', `${emptyOldFile}\n{"lastId":\n{"lastId":1,"changes":[]}\n`],
  ] as const) {
    const dataFile = createDataFilePath()
    const damagedFile = join(dirname(dataFile), fileName)
    writeFileSync(damagedFile, content, 'latin1')
    expect(() => createService({ dataFile })).toThrow(`${damagedFile} can't be read`)
    expect([readdirSync(dirname(dataFile)), readFileSync(damagedFile, 'latin1')]).toEqual([[fileName], content])
  }
})

it('keeps the latest changes if the database file is missing or empty', () => {
  const dataFile = createDataFilePath()
  writeFileSync(`${dataFile}-wal`, 'changes')
  expect(() => createService({ dataFile })).toThrow('no such file')
  writeFileSync(dataFile, '')
  expect(() => createService({ dataFile })).toThrow('it is empty')
  expect(readFileSync(`${dataFile}-wal`, 'utf8')).toBe('changes')
})

it('replaces the data and deletes uploaded pictures only with the option `fresh`', async () => {
  const dataFile = createDataFilePath()
  const uploadFolder = join(dirname(dataFile), 'uploads')
  mkdirSync(uploadFolder)
  // In another process, because Windows can't replace a database that is still open.
  const { stdout } = spawnSync(process.execPath, createNodeOptions(dataFile, `
    await teacher(teacherCalls.addClass, { name: '新班' })
    console.log((await teacher(teacherCalls.getClassLists)).lists.total)
  `), { encoding: 'utf8' })
  expect([stdout, existsSync(uploadFolder)]).toEqual(['3\n', true])

  // The data of an older version must be neither imported nor deleted.
  const oldDataFile = join(dirname(dataFile), 'service.json')
  writeFileSync(oldDataFile, 'old data')
  const teacher = await signIn(createService({ dataFile, fresh: true }), 'teacher1')
  expect((await teacher(teacherCalls.getClassLists)).lists.total).toBe(2)
  expect([existsSync(uploadFolder), existsSync(oldDataFile)]).toEqual([false, true])
})

/** Adds a row to each table of the database. Each column has the value 1. */
function addRowToEachTable(database: Database) {
  for (const { name } of database.selectAll<{ name: string }>('SELECT name FROM sqlite_schema WHERE type = \'table\'')) {
    const columns = database.selectAll('SELECT name FROM pragma_table_info(:name)', { name })
    database.run(`INSERT INTO ${name} VALUES (${columns.map(() => 1).join(', ')})`)
  }
}

it('changes the tables of an older version, but doesn\'t open the database of a newer version', () => {
  const dataFile = createDataFilePath()
  const laterVersions = schemaVersions.splice(1)
  // The tables have rows, because SQLite allows some changes only for empty tables.
  createDataFile(dataFile, addRowToEachTable)
  schemaVersions.push(...laterVersions, 'CREATE TABLE newTable (id INTEGER)')
  try {
    createService({ dataFile })
    // The second start would fail if it created the new table again.
    createService({ dataFile })
  }
  finally {
    schemaVersions.pop()
  }
  expect(() => createService({ dataFile })).toThrow('it was written by a newer version')
})

it.skipIf(process.platform === 'win32').each(['SIGINT', 'SIGHUP'])('moves all changes into the database file after %s', (signal) => {
  const dataFile = createDataFilePath()
  spawnSync(process.execPath, createNodeOptions(dataFile, `
    import { completeDataFileOnExit } from './scripts/serve.ts'
    completeDataFileOnExit(${JSON.stringify(dataFile)})
    process.kill(process.pid, '${signal}')
    setTimeout(() => {}, 60_000)
  `))
  expect(statSync(`${dataFile}-wal`).size).toBe(0)
})

it('says that all addresses of the computer can be opened if LISTEN is 0', async () => {
  const server = await startHttpServer(0, new Hono(), '0')
  expect(getReachableAddresses(server, '0')).toContain('localhost')
  server.close()
})

it('doesn\'t touch the data if the port is in use', async () => {
  const otherServer = createServer()
  await new Promise<void>(resolve => otherServer.listen(0, 'localhost', resolve))
  const { port } = otherServer.address() as AddressInfo
  const folder = dirname(createDataFilePath())
  const { status, stderr } = spawnSync(process.execPath, [resolve('scripts/start.js'), '--fresh'], { cwd: folder, env: { ...process.env, PORT: `${port}`, LISTEN: 'localhost ' }, encoding: 'utf8' })
  otherServer.close()
  expect([status, readdirSync(folder)]).toEqual([1, []])
  expect(stderr).toContain(`Port ${port} is already in use`)
})

it('says what to do if a part of the database is damaged', async () => {
  const dataFile = createDataFilePath()
  let service = createService({ dataFile })
  const { callService: teacher } = await createServiceClient((...parameters) => sendRequest(service, ...parameters), 'teacher1')
  const { page, page_size } = new Database(dataFile).selectFirst<{ page: number, page_size: number }>(
    'SELECT rootpage AS page, page_size FROM sqlite_schema, pragma_page_size WHERE name = \'accounts\'',
  )!
  writeFileSync(dataFile, readFileSync(dataFile).fill(1, (page - 1) * page_size, page * page_size))
  // The first service still has the page in its cache.
  service = createService({ dataFile })
  const logError = vi.spyOn(console, 'error').mockReturnValue()
  for (const sendCall of [() => signIn(service, 'teacher1'), () => teacher(teacherCalls.getClassLists)]) {
    await expect(sendCall()).rejects.toThrow('服务出错了')
    expect(logError).toHaveBeenCalledWith(expect.stringContaining(`${dataFile} is damaged`))
    logError.mockClear()
  }
})

it('finds the data of the most frequent calls with an index, without reading whole tables', async () => {
  const dataFile = createDataFilePath()
  const service = createService({ dataFile })
  const [student, teacher] = await Promise.all([signIn(service, 'student1'), signIn(service, 'teacher1')])
  const selectAll = vi.spyOn(Database.prototype, 'selectAll')

  const homework = await getNewestHomework(student)
  await student(studentCalls.postStudentHomework, createSubmission(homework, 0))
  await student(studentCalls.studentThrough)
  await student(studentCalls.awardList)
  await student(studentCalls.getUserData)
  const { students } = await getFirstClass(teacher)
  await teacher(teacherCalls.viewStudents, { page: 1, limit: 6, start_time: '', end_time: '', key: '林' })
  await teacher(teacherCalls.viewStudentSituation, { page: 1, limit: 4, start_time: '', end_time: '', is_comment: '', student_id: students[0].id })
  const { list } = await teacher(teacherCalls.homeworkList, { page: 1, limit: 4, key: '林' })
  await teacher(teacherCalls.homeworkDetail, { id: `${list.data[0]!.id}` })
  await teacher(teacherCalls.userTaskList, { page: 1, limit: 25 })

  const queries = new Set(selectAll.mock.calls.map(([query]) => query))
  selectAll.mockRestore()
  const database = new Database(dataFile)
  const steps = [...queries].flatMap(query => database.selectAll<{ detail: string }>(`EXPLAIN QUERY PLAN ${query}`))
  const scannedTables = steps.map(({ detail }) => detail.match(/^SCAN (\w+)/)?.[1]).filter(table => table && table !== 'json_each')
  // All students have the same few stages.
  expect([...new Set(scannedTables)]).toEqual(['stages'])
})
