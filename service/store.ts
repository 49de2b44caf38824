/**
 * Saves the service's data in a file. Even if the service is killed while it writes, no confirmed change is lost and
 * the file stays readable. The first line contains all data. Each further line contains changes that were made later.
 */
import { Buffer } from 'node:buffer'
import { existsSync, mkdirSync, readFileSync } from 'node:fs'
import { appendFile, rename, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { defaultFields, State } from './state'

/**
 * Version of the file format. New tables and fields don't need a new version, because missing data gets default values.
 */
const format = 1

export class Store {
  readonly state: State
  readonly #file: string
  /** Size of the first line (`whole`) and of all other lines (`changes`), in bytes. */
  #size = { whole: 0, changes: 0 }
  /**
   * True before the first write and after a failed write. Then the next write replaces the whole file, because the file
   * may be missing or end with half a line.
   */
  #mustReplaceFile = true
  #currentWrite?: Promise<void>
  #nextWrite?: Promise<void>

  constructor(file: string, createState: () => State, startsWithNewData: boolean) {
    this.#file = file
    mkdirSync(dirname(file), { recursive: true })
    // Don't write new data to the file before the first change. Another service may already be running: then this one
    // stops because the port is in use, and must not have overwritten the data of the other service.
    this.state = startsWithNewData || !existsSync(file) ? createState() : loadState(file)
    this.state.getUnsavedChanges().markAsSaved()
  }

  /**
   * Writes all changes to the disk. Calls during a write share the next write. If a write fails, all unsaved changes
   * are undone, so that one invalid change doesn't prevent later changes from being saved.
   */
  save(): Promise<void> {
    return this.#nextWrite ??= this.#writeAfterCurrentWrite()
  }

  async #writeAfterCurrentWrite() {
    try {
      // If the current write fails, it also undoes the changes that this call should save. Then this call fails too.
      await this.#currentWrite
    }
    finally {
      this.#nextWrite = undefined
    }
    this.#currentWrite = this.#write().finally(() => this.#currentWrite = undefined)
    return this.#currentWrite
  }

  async #write() {
    const { changes, markAsSaved } = this.state.getUnsavedChanges()
    try {
      if (this.#mustReplaceFile || this.#size.changes > this.#size.whole)
        await this.#writeWhole()
      else if (changes.length)
        await this.#append(changes)
      markAsSaved()
    }
    catch (error) {
      this.#mustReplaceFile = true
      this.state.undoUnsavedChanges()
      throw error
    }
  }

  async #writeWhole() {
    const line = Buffer.from(`${JSON.stringify({ format, ...this.state })}\n`)
    await writeFile(`${this.#file}.new`, line, { flush: true })
    await rename(`${this.#file}.new`, this.#file)
    this.#size = { whole: line.length, changes: 0 }
    this.#mustReplaceFile = false
  }

  async #append(changes: unknown[]) {
    const line = Buffer.from(`${JSON.stringify({ lastId: this.state.lastId, changes })}\n`)
    await appendFile(this.#file, line, { flush: true })
    this.#size.changes += line.length
  }
}

function loadState(file: string): State {
  try {
    const [firstLine, ...laterLines] = splitIntoLines(readFileSync(file))
    const { format: fileFormat, ...storedData } = JSON.parse(firstLine!)
    // An older file can lack tables that were added later. `new State()` contains them as empty tables.
    const state = Object.assign(new State(), storedData)
    if (fileFormat !== format || !Number.isInteger(storedData.lastId) || !hasValidTables(state))
      throw new Error('it holds something else')
    laterLines.forEach(line => replayChanges(state, line))
    for (const [table, getDefaults] of Object.entries(defaultFields))
      state[table] = state[table].map((record: object) => ({ ...getDefaults(), ...record }))
    return state
  }
  catch (error) {
    throw new Error(`The data in ${file} can't be read: ${(error as Error).message}.\nNothing was changed. Put the file right, or move it away to begin with new data.`)
  }
}

/** Returns whether every table is a list. */
function hasValidTables(state: Record<string, unknown>): boolean {
  return Object.entries(new State()).every(([table, emptyTable]) => Array.isArray(state[table]) === Array.isArray(emptyTable))
}

/** Applies the changes that one line of the file contains. */
function replayChanges(state: State, line: string): void {
  const { lastId, changes } = JSON.parse(line)
  state.lastId = lastId
  changes.forEach((change: Parameters<State['applyChange']>[0]) => state.applyChange(change))
}

/**
 * Splits the file into lines. Leaves out an incomplete last line: the service was killed while it wrote this line, and
 * had not confirmed its changes. Decodes each line separately, because the whole file can be too long for one string.
 */
function splitIntoLines(bytes: Buffer): string[] {
  const lines: string[] = []
  let lineStart = 0
  for (let lineEnd = bytes.indexOf('\n'); lineEnd >= 0; lineEnd = bytes.indexOf('\n', lineStart)) {
    lines.push(bytes.toString('utf8', lineStart, lineEnd))
    lineStart = lineEnd + 1
  }
  // Older versions wrote a single line without a line break at the end.
  return lines.length ? lines : [bytes.toString()]
}
