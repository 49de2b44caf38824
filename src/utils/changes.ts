import { Refusal } from './request'

/**
 * Reads whether a change is there. Gives nothing where only the user can tell, who can see it then; fails when it
 * can't be read.
 */
export type Trace = () => Promise<boolean | void>

/**
 * Changes at the service of which none may be made twice. A reply can get lost although the change was made: its trace
 * tells. When that can't be read either, the next try reads before it changes anything.
 */
export class Changes {
  #unsure = false

  /** Whether it isn't known what became of the latest change. */
  get unsure() {
    return this.#unsure
  }

  /** Gives what the trace gives, or true when the service has confirmed the change. */
  async make(change: () => Promise<unknown>, trace: Trace): Promise<boolean | void> {
    const found = this.#unsure && await this.#read(trace)
    if (found !== false)
      return found
    try {
      await change()
      return true
    }
    catch (error) {
      if (!(error instanceof Refusal && error.lost))
        throw error
      this.#unsure = true
      const arrived = await this.#read(trace).catch(() => false)
      if (arrived === false)
        throw error
      return arrived
    }
  }

  async #read(trace: Trace) {
    const found = await trace()
    this.#unsure = false
    return found
  }
}
