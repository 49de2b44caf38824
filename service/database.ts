/**
 * Reads and changes an SQLite database. This is the only module that uses the SQLite package, so that `node:sqlite` can
 * replace the package as soon as Node 20 needn't be supported any more.
 */
import type { Tables } from './schema'
import { mapValues } from 'es-toolkit'
import Sqlite from 'libsql'

/** Tables that have a column `id`. */
type TableWithId = { [Name in keyof Tables]: Tables[Name] extends { id: number } ? Name : never }[keyof Tables]

/**
 * Values of the parameters in an SQL statement: `{ id: 5 }` sets `:id`. Objects and lists are stored as JSON, and
 * undefined as NULL.
 */
type SqlParameters = Record<string, unknown>

interface Statement {
  compiled: Sqlite.Statement
  /** Result columns whose values are stored as JSON. */
  jsonColumns: string[]
}

function convertToSqlValue(value: unknown): string | number | null {
  if (typeof value === 'number')
    return value
  // The package would cut off a text at a NUL character.
  if (typeof value === 'string')
    return value.replaceAll('\0', '')
  if (typeof value === 'boolean')
    return Number(value)
  return value === undefined || value === null ? null : JSON.stringify(value)
}

export class Database {
  readonly #connection: Sqlite.Database
  /** Statements by their SQL text. Each is compiled only once, because compiling takes longer than most queries. */
  readonly #statements = new Map<string, Statement>()
  #tasksAfterCommit: (() => void)[] = []

  /** Opens a database file. If the file doesn't exist, creates an empty database. */
  constructor(readonly file: string) {
    this.#connection = new Sqlite(file)
  }

  /** Runs one or more SQL statements without parameters and results. */
  execute(sql: string): void {
    this.#connection.exec(sql)
  }

  /** Returns the rows. NULL is read as undefined, because optional fields of the row types can be undefined, not null. */
  selectAll<Row>(sql: string, parameters: SqlParameters = {}): Row[] {
    const { compiled, jsonColumns } = this.#prepare(sql)
    const rows = compiled.all(mapValues(parameters, convertToSqlValue)) as Record<string, any>[]
    for (const column of jsonColumns)
      rows.forEach(row => row[column] = JSON.parse(row[column]))
    for (const row of rows) {
      for (const column in row)
        row[column] ??= undefined
    }
    return rows as Row[]
  }

  /** Returns the first row, or undefined if there is none. */
  selectFirst<Row>(sql: string, parameters?: SqlParameters): Row | undefined {
    return this.selectAll<Row>(sql, parameters)[0]
  }

  /** Runs a statement that changes data. Returns the number of rows that it has added, changed or deleted. */
  run(sql: string, parameters: SqlParameters = {}): number {
    return this.#prepare(sql).compiled.run(mapValues(parameters, convertToSqlValue)).changes
  }

  insert<Name extends keyof Tables>(table: Name, row: Tables[Name]): void {
    const columns = Object.keys(row)
    this.run(`INSERT INTO ${table} (${columns.join(', ')}) VALUES (${columns.map(column => `:${column}`).join(', ')})`, { ...row })
  }

  /** Changes some columns of the row with this id. */
  update<Name extends TableWithId>(table: Name, id: number, changes: Partial<Tables[Name]>): void {
    const assignments = Object.keys(changes).map(column => `${column} = :${column}`)
    this.run(`UPDATE ${table} SET ${assignments.join(', ')} WHERE id = :id`, { ...changes, id })
  }

  #prepare(sql: string): Statement {
    const knownStatement = this.#statements.get(sql)
    if (knownStatement)
      return knownStatement
    const compiled = this.#connection.prepare(sql)
    const statement = { compiled, jsonColumns: compiled.columns().filter(column => column.type === 'JSON').map(column => column.name) }
    this.#statements.set(sql, statement)
    return statement
  }

  /**
   * Calls a function that changes data, and returns its result as soon as all changes are on the disk. If the function
   * throws an error, or if the disk is full, none of the changes is stored.
   */
  transaction<Result>(changeData: () => Result): Result {
    this.#tasksAfterCommit = []
    let result: Result
    this.#connection.exec('BEGIN')
    try {
      result = changeData()
      this.#connection.exec('COMMIT')
    }
    catch (error) {
      // After some errors, SQLite has already undone the changes and ended the transaction.
      if (this.#connection.inTransaction)
        this.#connection.exec('ROLLBACK')
      if ((error as { code?: string }).code?.startsWith('SQLITE_CORRUPT'))
        console.error(`The database ${this.file} is damaged. Stop the service, and replace the folder of this file by a copy, or move it away to begin with new data.`)
      throw error
    }
    this.#tasksAfterCommit.forEach(task => task())
    return result
  }

  /** Runs a task as soon as the current transaction is on the disk. If the transaction fails, the task never runs. */
  afterCommit(task: () => void): void {
    this.#tasksAfterCommit.push(task)
  }
}
