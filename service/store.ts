/** Keeps the state in a file, so that a kill at any moment neither loses an answered change nor damages the file. */
import type { State } from './state'
import { existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs'
import { open, rename } from 'node:fs/promises'
import { dirname } from 'node:path'
import { emptyState, fresh } from './state'

/** A file of another format is set aside like a damaged one. A new table or field needs none: see `fresh`. */
const format = 1

export class Store {
  readonly state: State
  readonly #file: string
  /** The state as it was last written. */
  #kept: string
  #writing?: Promise<void>
  #waiting?: Promise<void>

  constructor(file: string, begin: () => State, anew: boolean) {
    this.#file = file
    mkdirSync(dirname(file), { recursive: true })
    // New data reach the file with the first change: a start that finds its port taken must not touch what a running service keeps.
    this.state = (anew ? null : read(file)) ?? begin()
    this.#kept = JSON.stringify(this.state)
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
    try {
      const text = JSON.stringify(this.state)
      await this.#replace(`{"format":${format},${text.slice(1)}`)
      this.#kept = text
    }
    catch (error) {
      Object.assign(this.state, JSON.parse(this.#kept))
      throw error
    }
  }

  async #replace(text: string) {
    const draft = `${this.#file}.new`
    const handle = await open(draft, 'w')
    try {
      await handle.writeFile(text)
      await handle.sync()
    }
    finally {
      await handle.close()
    }
    await rename(draft, this.#file)
  }
}

function read(file: string): State | null {
  if (!existsSync(file))
    return null
  try {
    const { format: written, ...state } = JSON.parse(readFileSync(file, 'utf8'))
    // An older file may lack a table or a field that was added since.
    const whole = { ...emptyState(), ...state }
    if (written !== format || !Number.isInteger(state.lastId) || !Object.entries(emptyState()).every(([table, empty]) => Array.isArray(whole[table]) === Array.isArray(empty)))
      throw new Error('unknown format')
    for (const [table, begin] of Object.entries(fresh))
      whole[table] = whole[table].map((record: object) => ({ ...begin(), ...record }))
    return whole
  }
  catch {
    const aside = `${file}.damaged-${Date.now()}`
    renameSync(file, aside)
    console.error(`数据文件已损坏，另存为 ${aside}；现在使用新的演示数据。`)
    return null
  }
}
