/** Two services on one folder would write over what the other has confirmed. */
import { mkdirSync, rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { join, resolve } from 'node:path'
import process from 'node:process'

/** Holds a folder for as long as this process lives. The sign is a socket: on one that a killed process has left, nobody answers. */
export async function claim(folder: string) {
  mkdirSync(folder, { recursive: true })
  const sign = process.platform === 'win32' ? join('\\\\?\\pipe', resolve(folder)) : join(folder, 'in-use')
  const isHeld = await new Promise((resolve) => {
    connect(sign, () => resolve(true)).on('error', () => resolve(false))
  })
  if (isHeld)
    throw new Error(`Another service uses the data in ${resolve(folder)}. Stop it first, or start this one in a copy of the project.`)
  rmSync(sign, { force: true })
  // A folder that can't hold such a sign is used without one.
  createServer(call => call.destroy()).on('error', () => {}).listen(sign).unref()
}
