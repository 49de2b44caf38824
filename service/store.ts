/** Keeps the state in a file, so that a kill at any moment neither loses an answered change nor damages the file. */
import type { State } from './state'
import { existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs'
import { open, rename } from 'node:fs/promises'
import { dirname } from 'node:path'
import { emptyState } from './state'

/** A file of another format is set aside like a damaged one. */
const format = 1

export class Store {
  readonly state: State
  readonly #file: string
  #writing?: Promise<void>
  #waiting?: Promise<void>

  constructor(file: string, begin: () => State, fresh: boolean) {
    this.#file = file
    mkdirSync(dirname(file), { recursive: true })
    // New data reach the file with the first change: a start that finds its port taken must not touch what a running service keeps.
    this.state = (fresh ? null : read(file)) ?? begin()
  }

  /**
   * Ends once everything that was changed before the call is on the disk. Calls that come while
   * one write runs share the next.
   */
  save(): Promise<void> {
    return this.#waiting ??= this.#next()
  }

  async #next() {
    await this.#writing?.catch(() => {})
    this.#waiting = undefined
    this.#writing = this.#write()
    return this.#writing
  }

  async #write() {
    const draft = `${this.#file}.new`
    const text = JSON.stringify({ format, ...this.state })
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
    const whole = Object.entries(emptyState()).every(([table, empty]) => Array.isArray(state[table]) === Array.isArray(empty))
    if (written !== format || !whole || !Number.isInteger(state.lastId))
      throw new Error('unknown format')
    return state
  }
  catch {
    const aside = `${file}.damaged-${Date.now()}`
    renameSync(file, aside)
    console.error(`数据文件已损坏，另存为 ${aside}；现在使用新的演示数据。`)
    return null
  }
}
