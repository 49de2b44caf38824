import { spawnSync } from 'node:child_process'
import { chmodSync, mkdirSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import process from 'node:process'
import { expect, it } from 'vitest'
import { lockDataFolder } from './dataFolderLock'
import { createDataFilePath } from './testing'

/** Runs code in a new process whose current folder is `folder`. Returns its output. */
function runInNewProcess(folder: string, code: string): string {
  return spawnSync(process.execPath, ['--import', 'tsx', '--input-type', 'module', '--eval', `
    import { lockDataFolder } from './service/dataFolderLock.ts'
    process.chdir(${JSON.stringify(folder)})
    ${code}
  `], { encoding: 'utf8' }).stdout
}

it('locks a folder whose service was killed, but not a folder that is in use', () => {
  const folder = dirname(createDataFilePath())
  const output = runInNewProcess(folder, `
    lockDataFolder('.')
    console.log('locked')
    process.kill(process.pid, 'SIGKILL')
  `)
  expect(output).toBe('locked\n')

  lockDataFolder(folder)
  expect(() => lockDataFolder(folder)).toThrow('Another service uses the data')
})

it.skipIf(process.platform === 'win32')('creates a folder that other users of the computer can\'t open', () => {
  const folder = join(dirname(createDataFilePath()), 'data')
  lockDataFolder(folder)
  expect(statSync(folder).mode & 0o777).toBe(0o700)
})

it.skipIf(process.platform === 'win32')('says who must own the data if this user can\'t change the database or the folder', () => {
  const folder = dirname(createDataFilePath())
  chmodSync(folder, 0o777)
  writeFileSync(join(folder, 'service.sqlite'), '', { mode: 0o444 })
  mkdirSync(join(folder, 'readOnlyFolder'), { mode: 0o555 })
  const output = runInNewProcess(folder, `
    // Root can change read-only files, so continue as another user.
    if (process.getuid() === 0)
      process.setuid(65534)
    for (const dataFolder of ['.', 'readOnlyFolder']) {
      try {
        lockDataFolder(dataFolder)
      }
      catch (error) {
        console.log(error.message)
      }
    }
  `)
  expect(output).toMatch(/'service.sqlite'\n.* must belong to the user .*\n.*'readOnlyFolder'\n.* must belong to the user /)
})
