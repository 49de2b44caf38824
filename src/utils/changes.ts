import { Refusal } from './request'
import { storage } from './storage'
import { userSettings } from './userSettings'

/** How to find out what became of a change whose reply was lost. */
export interface Trace {
  /** Tells this change from every other, so that a doubt about one holds up none of the others: "删除班级7". */
  of: string
  /** Whether it is there. Gives nothing where only the user can tell, who can see it then; fails when it can't be read. */
  found: () => Promise<boolean | void>
}

interface Doubts {
  has: (change: string) => boolean
  add: (change: string) => void
  delete: (change: string) => void
}

/** On the device, where they outlive the page; each user has their own. */
const placeOf = (change: string) => `beadwise-doubt-${userSettings().user?.account}/${change}`
export const keptDoubts: Doubts = {
  has: change => storage.getItem(placeOf(change)) !== null,
  add: change => storage.setItem(placeOf(change), ''),
  delete: change => storage.removeItem(placeOf(change)),
}

/**
 * Changes at the service of which none may be made twice. A reply can get lost although the change was made: its trace
 * tells. When that can't be read either, the next try of the same change reads before it changes anything.
 */
export class Changes {
  /** Of these it isn't known what became of them. */
  constructor(readonly doubts: Doubts = new Set()) {}

  /** Gives what the trace gives, or true when the service has confirmed the change. */
  async make(change: () => Promise<unknown>, trace: Trace): Promise<boolean | void> {
    const found = this.doubts.has(trace.of) && await this.read(trace)
    if (found !== false)
      return found
    // The page may end before the reply comes.
    this.doubts.add(trace.of)
    try {
      await change()
      this.doubts.delete(trace.of)
      return true
    }
    catch (error) {
      if (!(error instanceof Refusal && error.lost)) {
        this.doubts.delete(trace.of)
        throw error
      }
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
