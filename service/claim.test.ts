import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import process from 'node:process'
import { expect, it, onTestFinished } from 'vitest'
import { claim } from './claim'
import { newFile } from './testing'

it('refuses a folder that is in use, and takes one whose service was killed', async () => {
  // A sign can't have a long path, and that of a temporary folder may be one.
  const project = process.cwd()
  process.chdir(dirname(newFile()))
  onTestFinished(() => process.chdir(project))
  spawnSync(process.execPath, ['--eval', `require('node:net').createServer().listen('in-use', () => process.kill(process.pid, 'SIGKILL'))`])
  expect(existsSync('in-use')).toBe(true)

  await claim('.')
  await expect(claim('.')).rejects.toThrow('Another service uses the data')
})
