/** Sends changes to the service, and makes sure that a retry doesn't make the same change twice. */
import { Refusal } from './request'
import { storage } from './storage'
import { userSettings } from './userSettings'

/** Identifies a change, and checks whether the service has made it. Needed when the reply is lost. */
export interface Trace {
  /** Unique name of the change, for example "删除班级7" (delete class 7). */
  of: string
  /**
   * Loads the current data and returns whether the change was made. Returns undefined if only the user can see this in
   * the loaded data. Rejects if the data can't be loaded.
   */
  found: () => Promise<boolean | void>
}

interface ChangeIdSet {
  has: (changeId: string) => boolean
  add: (changeId: string) => void
  delete: (changeId: string) => void
}

const getStorageKey = (changeId: string) => `beadwise-doubt-${userSettings().user?.account}/${changeId}`

/** Unconfirmed changes of the signed-in user. They are stored on the device, so they are still known after a reload. */
export const keptDoubts: ChangeIdSet = {
  has: changeId => storage.getItem(getStorageKey(changeId)) !== null,
  add: changeId => storage.setItem(getStorageKey(changeId), ''),
  delete: changeId => storage.removeItem(getStorageKey(changeId)),
}

/**
 * Sends changes to the service, each only once. If a reply is lost, the service may have made the change. Then the
 * change stays "unconfirmed", and is sent again only after a check has shown that the service hasn't made it.
 */
export class Changes {
  /** Stores the unconfirmed changes in memory, unless another set is given. */
  constructor(readonly doubts: ChangeIdSet = new Set()) {}

  /**
   * Sends a change, unless an earlier attempt was successful. Returns true if the change is made, or undefined if only
   * the user can see whether it is made. Rejects if the change failed.
   */
  async make(sendChange: () => Promise<unknown>, check: Trace): Promise<boolean | void> {
    const wasMadeBefore = this.doubts.has(check.of) && await this.read(check)
    if (wasMadeBefore !== false)
      return wasMadeBefore
    // Remember the change before it is sent, because the page may be closed before the reply arrives.
    this.doubts.add(check.of)
    try {
      await sendChange()
      this.doubts.delete(check.of)
      return true
    }
    catch (error) {
      if (!(error instanceof Refusal && error.lost)) {
        this.doubts.delete(check.of)
        throw error
      }
      const wasMade = await check.found().catch(() => false)
      // The request may still be on its way to the service, so the change stays unconfirmed.
      if (wasMade === false)
        throw error
      this.doubts.delete(check.of)
      void error.takeBack()
      return wasMade
    }
  }

  /** Checks whether an unconfirmed change was made. After that, the change no longer counts as unconfirmed. */
  async read({ of: changeId, found: checkWasMade }: Trace): Promise<boolean | void> {
    const wasMade = await checkWasMade()
    this.doubts.delete(changeId)
    return wasMade
  }
}
