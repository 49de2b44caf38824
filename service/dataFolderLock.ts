/** Prevents two services from using the same data folder. Otherwise one could replace the data of the other. */
import { accessSync, constants, existsSync, mkdirSync, rmSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { Database } from './database'

/** Keeps the locks, because the garbage collector would close an unused database, and so unlock its folder. */
const locks: Database[] = []

/**
 * Creates the folder if it is missing, so that other users of the computer can't open it. Throws an error if this user
 * can't change the data in it.
 */
function checkPermissions(folder: string): void {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    for (const name of ['.', 'service.lock', 'service.sqlite', 'service.sqlite-wal', 'service.sqlite-shm', 'uploads']) {
      const path = join(folder, name)
      if (existsSync(path))
        accessSync(path, constants.R_OK | constants.W_OK)
    }
  }
  catch (error) {
    throw new Error(`${(error as Error).message}\nThe folder ${resolve(folder)} and everything in it must belong to the user who starts the service.`)
  }
}

/**
 * Locks a folder until this process ends. Throws an error if another service uses the folder, or if this user can't
 * change the data in it. The lock is a transaction in an empty database. It also ends if the process is killed.
 */
export function lockDataFolder(folder: string): void {
  checkPermissions(folder)
  const lock = new Database(join(folder, 'service.lock'))
  try {
    // Without a journal, SQLite creates no second file.
    lock.execute('PRAGMA journal_mode = OFF; BEGIN IMMEDIATE')
  }
  catch (error) {
    if ((error as { code?: string }).code !== 'SQLITE_BUSY')
      throw error
    throw new Error(`Another service uses the data in ${resolve(folder)}. Stop it first, or start this one in a copy of the project.`)
  }
  locks.push(lock)
  // Delete the lock of older versions. It is a socket, which some programs can't copy.
  rmSync(join(folder, 'in-use'), { force: true })
}
