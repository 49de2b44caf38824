import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { dirname, join } from 'node:path'
import process from 'node:process'
import { expect, it } from 'vitest'
import { claim } from './claim'
import { newFile } from './testing'

it('refuses a folder that is in use, and takes one whose service was killed', async () => {
  const folder = dirname(newFile())
  const sign = join(folder, 'in-use')
  spawnSync(process.execPath, ['--eval', `require('node:net').createServer().listen(${JSON.stringify(sign)}, () => process.kill(process.pid, 'SIGKILL'))`])
  expect(existsSync(sign)).toBe(true)

  await claim(folder)
  await expect(claim(folder)).rejects.toThrow('Another service uses the data')
})
