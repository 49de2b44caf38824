/**
 * Keeps the state in a file, so that a kill at any moment neither loses an answered change nor damages the file.
 * Its first line is everything as it once stood, each further line what was changed since.
 */
import { Buffer } from 'node:buffer'
import { existsSync, mkdirSync, readFileSync } from 'node:fs'
import { appendFile, rename, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { fresh, State } from './state'

/** Of the first line. A new table or field needs no other: see `fresh`. */
const format = 1

export class Store {
  readonly state: State
  readonly #file: string
  /** Bytes of the first line, and of those behind it; the file is written whole when these are more. */
  #size = { whole: 0, changes: Infinity }
  #writing?: Promise<void>
  #waiting?: Promise<void>

  constructor(file: string, begin: () => State, anew: boolean) {
    this.#file = file
    mkdirSync(dirname(file), { recursive: true })
    // New data reach the file with the first change: a start that finds its port taken must not touch what a running service keeps.
    this.state = anew || !existsSync(file) ? begin() : read(file)
    this.state.news().kept()
  }

  /**
   * Ends once everything that was changed before the call is on the disk. Calls that come while
   * one write runs share the next. What couldn't be written is taken back, so that one change that can't be
   * doesn't stop those after it.
   */
  save(): Promise<void> {
    return this.#waiting ??= this.#next()
  }

  async #next() {
    try {
      // If that fails, what changed meanwhile is taken back with it.
      await this.#writing
    }
    finally {
      this.#waiting = undefined
    }
    this.#writing = this.#write().finally(() => this.#writing = undefined)
    return this.#writing
  }

  async #write() {
    const { changes, kept } = this.state.news()
    try {
      if (this.#size.changes > this.#size.whole)
        await this.#writeWhole()
      else if (changes.length)
        await this.#append(changes)
      kept()
    }
    catch (error) {
      // Half a line may stand there now.
      this.#size.changes = Infinity
      this.state.undo()
      throw error
    }
  }

  async #writeWhole() {
    const line = Buffer.from(`${JSON.stringify({ format, ...this.state })}\n`)
    await writeFile(`${this.#file}.new`, line, { flush: true })
    await rename(`${this.#file}.new`, this.#file)
    this.#size = { whole: line.length, changes: 0 }
  }

  async #append(changes: unknown[]) {
    const line = Buffer.from(`${JSON.stringify({ lastId: this.state.lastId, changes })}\n`)
    await appendFile(this.#file, line, { flush: true })
    this.#size.changes += line.length
  }
}

function read(file: string): State {
  try {
    const [first, ...later] = lines(readFileSync(file))
    const { format: written, ...kept } = JSON.parse(first!)
    // An older file may lack a table or a field that was added since.
    const state = Object.assign(new State(), kept)
    if (written !== format || !Number.isInteger(kept.lastId) || !Object.entries(new State()).every(([table, empty]) => Array.isArray(state[table]) === Array.isArray(empty)))
      throw new Error('it holds something else')
    for (const line of later) {
      const { lastId, changes } = JSON.parse(line)
      state.lastId = lastId
      changes.forEach((change: Parameters<State['apply']>[0]) => state.apply(change))
    }
    for (const [table, begin] of Object.entries(fresh))
      state[table] = state[table].map((record: object) => ({ ...begin(), ...record }))
    return state
  }
  catch (error) {
    throw new Error(`The data in ${file} can't be read: ${(error as Error).message}.\nNothing was changed. Put the file right, or move it away to begin with new data.`)
  }
}

/** Without the one in which a kill has ended the writing: nobody was told that it is kept. All of them together may be too long for one text. */
function lines(bytes: Buffer) {
  const lines: string[] = []
  let from = 0
  for (let end = bytes.indexOf('\n'); end >= 0; end = bytes.indexOf('\n', from)) {
    lines.push(bytes.toString('utf8', from, end))
    from = end + 1
  }
  // A file of former days is one line without an end.
  return lines.length ? lines : [bytes.toString()]
}
