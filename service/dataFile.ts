/**
 * Opens the database of the service. If there is none, creates it with the data of an older version, or with new
 * demonstration data.
 */
import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, renameSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { Database } from './database'
import { addDemoData } from './demo'
import { importOldData, readOldDataFile } from './oldDataFile'
import { schemaVersions } from './schema'

/** SQLite stores this number in the file. Databases of other programs have another number. */
const applicationId = 1_650_811_236

/** Creates the tables, or changes the tables of an older version. */
function updateTables(database: Database): void {
  const { user_version: storedVersion } = database.selectFirst<{ user_version: number }>('PRAGMA user_version')!
  for (const [index, sql] of schemaVersions.entries()) {
    if (index >= storedVersion)
      database.execute(`${sql}; PRAGMA user_version = ${index + 1}`)
  }
}

function flushToDisk(file: string): void {
  const descriptor = openSync(file, 'r+')
  fsyncSync(descriptor)
  closeSync(descriptor)
}

/** Creates the file, or replaces the old file. Until the new file is complete, the old data remains. */
export function createDataFile(file: string, addData: (database: Database) => void): void {
  // Without a file name, the database is only in memory.
  const temporaryDatabase = new Database('')
  temporaryDatabase.transaction(() => {
    updateTables(temporaryDatabase)
    addData(temporaryDatabase)
  })
  temporaryDatabase.execute(`PRAGMA application_id = ${applicationId}`)

  const newFile = `${file}.new`
  rmSync(newFile, { force: true })
  try {
    temporaryDatabase.run('VACUUM INTO :newFile', { newFile })
    flushToDisk(newFile)
    // These files contain the latest changes of the old database. SQLite would add them to the new database.
    rmSync(`${file}-wal`, { force: true })
    rmSync(`${file}-shm`, { force: true })
    renameSync(newFile, file)
  }
  finally {
    rmSync(newFile, { force: true })
  }
}

function openExistingDataFile(file: string): Database {
  // SQLite would take an empty file for a new database, and delete the latest changes in "service.sqlite-wal".
  if (statSync(file).size === 0)
    throw new Error('it is empty')
  const database = new Database(file)
  const { application_id, user_version } = database.selectFirst<{ application_id: number, user_version: number }>('SELECT * FROM pragma_application_id, pragma_user_version')!
  if (application_id !== applicationId)
    throw new Error('it holds something else')
  if (user_version > schemaVersions.length)
    throw new Error('it was written by a newer version')
  // A commit only appends the changes to the file "service.sqlite-wal", and waits until they are on the disk. On a Mac,
  // it doesn't wait without `fullfsync`.
  database.execute('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA fullfsync = ON')
  database.transaction(() => updateTables(database))
  return database
}

/** Calls a function that reads `file`. If this fails, throws an error that names the file and says what to do. */
function explainErrors<Result>(file: string, readFile: () => Result): Result {
  try {
    return readFile()
  }
  catch (error) {
    const { message, code = '', syscall = '' } = error as NodeJS.ErrnoException
    const isDiskError = /^(?:SQLITE_FULL|SQLITE_IOERR|ENOSPC)/.test(code)
    if (isDiskError)
      throw new Error(`The data can't be written to ${dirname(file)}: ${message}.\nCheck that the disk has free space.`)
    // Windows can't replace a file while another program has opened it. The error code depends on the version of Node.
    const isReplaceError = ['unlink', 'rm', 'rename'].includes(syscall)
    if (isReplaceError)
      throw new Error(`The data in ${dirname(file)} can't be replaced: ${message}.\nClose all other programs that use this folder. Then run the command again.`)
    throw new Error(`The data in ${file} can't be read: ${message}.\nNothing was changed. Put the file right, or move the folder ${dirname(file)} away to begin with new data.`)
  }
}

/** Opens the database. `startsWithNewData` replaces it with new demonstration data. */
export function openDataFile(file: string, startsWithNewData: boolean): Database {
  const folder = dirname(file)
  mkdirSync(folder, { recursive: true })
  const oldDataFile = join(folder, 'service.json')
  // If only "service.sqlite-wal" is there, it has the latest changes of a database that was moved away, so keep it.
  const hasDatabase = existsSync(file) || !!statSync(`${file}-wal`, { throwIfNoEntry: false })?.size
  if (startsWithNewData || (!hasDatabase && !existsSync(oldDataFile))) {
    explainErrors(file, () => createDataFile(file, addDemoData))
  }
  else if (!hasDatabase) {
    console.log(`Importing ${oldDataFile}…`)
    explainErrors(oldDataFile, () => createDataFile(file, database => importOldData(database, readOldDataFile(oldDataFile))))
    // Free the memory of the imported data. Node would keep it, because the service creates few new objects. Only
    // contexts that are created after this flag was set contain the function `gc`.
    setFlagsFromString('--expose-gc')
    runInNewContext('gc')()
  }
  return explainErrors(file, () => openExistingDataFile(file))
}
