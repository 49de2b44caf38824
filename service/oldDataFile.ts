/**
 * Imports the JSON file in which older versions stored their data. The first line of the file contains all data. Each
 * further line contains changes that were made later.
 */
import type { Database } from './database'
import type { Tables } from './schema'
import { readFileSync } from 'node:fs'
import { memoize, pick } from 'es-toolkit'
import { createExpiryTime } from './accounts'

type StoredRecord = Record<string, any>

/** Tables that are the same in the file and in the database. */
const unchangedTables = ['sessions', 'classes', 'phrases', 'tasks', 'stages', 'stageRuns', 'rewards', 'awards', 'reports'] as const
const storedTables = ['accounts', 'homework', 'studentHomework', ...unchangedTables] as const

type StoredData = { lastId: number } & Record<typeof storedTables[number], StoredRecord[]>

/**
 * A change of the record at `index`. `fields` contains the changed values, or null if the record was deleted. For a new
 * record, `index` is the length of the table, and `fields` is the whole record.
 */
type Change = [table: typeof storedTables[number], index: number, fields: StoredRecord | null]

/**
 * Returns one line of the file after another, because the whole file can be too long for one string. Leaves out an
 * incomplete last line: the service was killed while it wrote this line, and had not confirmed its changes.
 */
function* readLines(file: string): Generator<string> {
  const bytes = readFileSync(file)
  // The first versions wrote a single line without a line break at the end.
  if (!bytes.includes('\n'))
    yield bytes.toString()
  let lineStart = 0
  for (let lineEnd = bytes.indexOf('\n'); lineEnd >= 0; lineEnd = bytes.indexOf('\n', lineStart)) {
    yield bytes.toString('utf8', lineStart, lineEnd)
    lineStart = lineEnd + 1
  }
}

function parseFirstLine(line: string): StoredData {
  const { format, lastId, ...tables } = JSON.parse(line)
  const data = { lastId, ...Object.fromEntries(storedTables.map(table => [table, tables[table] ?? []])) } as StoredData
  if (format !== 1 || !Number.isInteger(lastId) || !storedTables.every(table => Array.isArray(data[table])))
    throw new Error('it holds something else')
  return data
}

function applyChange(data: StoredData, [table, index, fields]: Change): void {
  const records = data[table]
  if (!fields)
    records.splice(index, 1)
  else if (index < records.length)
    Object.assign(records[index]!, fields)
  else
    records.push(fields)
}

/** Reads the data of an older version. Throws an error if the file is damaged or contains something else. */
export function readOldDataFile(file: string): StoredData {
  let data: StoredData | undefined
  for (const line of readLines(file)) {
    if (!data) {
      data = parseFirstLine(line)
      continue
    }
    const { lastId, changes } = JSON.parse(line)
    data.lastId = lastId
    changes.forEach((change: Change) => applyChange(data!, change))
  }
  return data!
}

/** Copies the data of an older version into an empty database. */
export function importOldData(database: Database, data: StoredData): void {
  const getColumns = memoize((table: keyof Tables) => database.selectAll<{ name: string }>('SELECT name FROM pragma_table_info(:table)', { table }).map(({ name }) => name))
  // Fields that are missing in the file get the default values of the database.
  const importRecord = (table: keyof Tables, record: StoredRecord) => database.insert(table, pick(record, getColumns(table)) as any)

  database.run('UPDATE lastId SET id = :lastId', { lastId: data.lastId })
  for (const table of unchangedTables)
    data[table].forEach(record => importRecord(table, record))
  for (const account of data.accounts) {
    importRecord('accounts', { expire_time: createExpiryTime(), ...account })
    for (const day of new Set(account.days))
      importRecord('days', { account_id: account.id, day })
  }
  for (const homework of data.homework) {
    importRecord('homework', homework)
    for (const task of homework.subHomework)
      importRecord('subHomework', { ...task, homework_id: homework.id })
  }
  for (const copy of data.studentHomework) {
    importRecord('studentHomework', copy)
    for (const [position, submission] of (copy.submissions ?? []).entries())
      importRecord('submissions', { ...submission, student_homework_id: copy.id, position })
  }
}
