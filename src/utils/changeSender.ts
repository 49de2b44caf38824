/** Sends changes to the service, and makes sure that a retry doesn't make the same change twice. */
import { ServiceError } from './request'
import { storage } from './storage'
import { getUserSettings } from './userSettings'

/** Identifies a change, and checks whether the service has made it. Needed when the reply is lost. */
export interface ChangeCheck {
  /** Unique name of the change, for example "删除班级7" (delete class 7). */
  changeId: string
  /**
   * Loads the current data and returns whether the change was made. Returns undefined if only the user can see this in
   * the loaded data. Rejects if the data can't be loaded.
   */
  checkWasMade: () => Promise<boolean | void>
}

interface ChangeIdSet {
  has: (changeId: string) => boolean
  add: (changeId: string) => void
  delete: (changeId: string) => void
}

const getStorageKey = (changeId: string) => `beadwise-doubt-${getUserSettings().user?.account}/${changeId}`

/** Unconfirmed changes of the signed-in user. They are stored on the device, so they are still known after a reload. */
export const storedUnconfirmedChanges: ChangeIdSet = {
  has: changeId => storage.getItem(getStorageKey(changeId)) !== null,
  add: changeId => storage.setItem(getStorageKey(changeId), ''),
  delete: changeId => storage.removeItem(getStorageKey(changeId)),
}

/**
 * Sends changes to the service, each only once. If a reply is lost, the service may have made the change. Then the
 * change stays "unconfirmed", and is sent again only after a check has shown that the service hasn't made it.
 */
export class ChangeSender {
  /** Stores the unconfirmed changes in memory, unless another set is given. */
  constructor(readonly unconfirmedChanges: ChangeIdSet = new Set()) {}

  /**
   * Sends a change, unless an earlier attempt was successful. Returns true if the change is made, or undefined if only
   * the user can see whether it is made. Rejects if the change failed.
   */
  async sendOnce(sendChange: () => Promise<unknown>, check: ChangeCheck): Promise<boolean | void> {
    const wasMadeBefore = this.unconfirmedChanges.has(check.changeId) && await this.checkUnconfirmedChange(check)
    if (wasMadeBefore !== false)
      return wasMadeBefore
    // Remember the change before it is sent, because the page may be closed before the reply arrives.
    this.unconfirmedChanges.add(check.changeId)
    try {
      await sendChange()
      this.unconfirmedChanges.delete(check.changeId)
      return true
    }
    catch (error) {
      if (!(error instanceof ServiceError && error.mayHaveSucceeded)) {
        this.unconfirmedChanges.delete(check.changeId)
        throw error
      }
      const wasMade = await check.checkWasMade().catch(() => false)
      // The request may still be on its way to the service, so the change stays unconfirmed.
      if (wasMade === false)
        throw error
      this.unconfirmedChanges.delete(check.changeId)
      void error.closeMessage()
      return wasMade
    }
  }

  /** Checks whether an unconfirmed change was made. After that, the change no longer counts as unconfirmed. */
  async checkUnconfirmedChange({ changeId, checkWasMade }: ChangeCheck): Promise<boolean | void> {
    const wasMade = await checkWasMade()
    this.unconfirmedChanges.delete(changeId)
    return wasMade
  }
}
