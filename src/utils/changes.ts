import { Refusal } from './request'

/** How to find out what became of a change whose reply was lost. */
export interface Trace {
  /** Tells this change from every other, so that a doubt about one holds up none of the others: "删除7". */
  of: string
  /** Whether it is there. Gives nothing where only the user can tell, who can see it then; fails when it can't be read. */
  found: () => Promise<boolean | void>
}

/**
 * Changes at the service of which none may be made twice. A reply can get lost although the change was made: its trace
 * tells. When that can't be read either, the next try of the same change reads before it changes anything.
 */
export class Changes {
  /** Of these it isn't known what became of them. */
  readonly doubts = new Set<string>()

  /** Gives what the trace gives, or true when the service has confirmed the change. */
  async make(change: () => Promise<unknown>, trace: Trace): Promise<boolean | void> {
    const found = this.doubts.has(trace.of) && await this.read(trace)
    if (found !== false)
      return found
    try {
      await change()
      return true
    }
    catch (error) {
      if (!(error instanceof Refusal && error.lost))
        throw error
      this.doubts.add(trace.of)
      const arrived = await trace.found().catch(() => false)
      // What isn't there yet may still be on its way.
      if (arrived === false)
        throw error
      this.doubts.delete(trace.of)
      void error.takeBack()
      return arrived
    }
  }

  /** Clears up what became of a change. */
  async read({ of, found }: Trace) {
    const isThere = await found()
    this.doubts.delete(of)
    return isThere
  }
}
