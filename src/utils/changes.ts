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
  /** It isn't known what became of the latest change. */
  unsure = false

  /** Gives what the trace gives, or true when the service has confirmed the change. */
  async make(change: () => Promise<unknown>, trace: Trace): Promise<boolean | void> {
    const found = this.unsure && await this.read(trace)
    if (found !== false)
      return found
    try {
      await change()
      return true
    }
    catch (error) {
      if (!(error instanceof Refusal && error.lost))
        throw error
      this.unsure = true
      const arrived = await trace().catch(() => false)
      // What isn't there yet may still be on its way.
      if (arrived === false)
        throw error
      this.unsure = false
      return arrived
    }
  }

  /** Clears up what became of the latest change. */
  async read(trace: Trace) {
    const found = await trace()
    this.unsure = false
    return found
  }
}
