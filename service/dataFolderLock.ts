/** Prevents two services from using the same data folder. Otherwise one could replace the data of the other. */
import { mkdirSync, rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { join, resolve } from 'node:path'
import process from 'node:process'

/**
 * Locks a folder until this process ends. Throws an error if another service uses the folder. The lock is a socket, not
 * a file: if the process is killed, its socket no longer answers, so the folder isn't locked any more.
 */
export async function lockDataFolder(folder: string): Promise<void> {
  mkdirSync(folder, { recursive: true })
  const socketPath = process.platform === 'win32' ? join('\\\\?\\pipe', resolve(folder)) : join(folder, 'in-use')
  const isInUse = await new Promise((resolve) => {
    connect(socketPath, () => resolve(true)).on('error', () => resolve(false))
  })
  if (isInUse)
    throw new Error(`Another service uses the data in ${resolve(folder)}. Stop it first, or start this one in a copy of the project.`)
  rmSync(socketPath, { force: true })
  // Some file systems don't support sockets. In that case, use the folder without a lock.
  createServer(connection => connection.destroy()).on('error', () => {}).listen(socketPath).unref()
}
