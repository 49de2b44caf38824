import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import process from 'node:process'
import { expect, it, onTestFinished } from 'vitest'
import { lockDataFolder } from './dataFolderLock'
import { createDataFilePath } from './testing'

it('locks a folder whose service was killed, but not a folder that is in use', async () => {
  // Use a relative path: a socket path must be short, and the path of a temporary folder can be too long.
  const projectFolder = process.cwd()
  process.chdir(dirname(createDataFilePath()))
  onTestFinished(() => process.chdir(projectFolder))
  spawnSync(process.execPath, ['--eval', `require('node:net').createServer().listen('in-use', () => process.kill(process.pid, 'SIGKILL'))`])
  expect(existsSync('in-use')).toBe(true)

  await lockDataFolder('.')
  await expect(lockDataFolder('.')).rejects.toThrow('Another service uses the data')
})
