/** Sends changes to the service. If the reply to a change is lost, a retry doesn't make the same change twice. */
import { ServiceError } from './request'
import { storage } from './storage'
import { getUserSettings } from './userSettings'

/** Identifies a change, and checks whether the service has made it. Needed when the reply is lost. */
export interface ChangeCheck {
  /**
   * Unique name of the change, for example "删除班级7" (delete class 7). A lost reply affects only later attempts with the
   * same name, not other changes.
   */
  changeId: string
  /**
   * Returns whether the service has made the change. Returns undefined if only the user can find this out. Rejects if
   * the data for this check can't be loaded.
   */
  checkWasMade: () => Promise<boolean | void>
}

interface ChangeIdSet {
  has: (changeId: string) => boolean
  add: (changeId: string) => void
  delete: (changeId: string) => void
}

const getStorageKey = (changeId: string) => `beadwise-doubt-${getUserSettings().user?.account}/${changeId}`

/**
 * Ids of the changes that the signed-in user has sent, but for which no reply has arrived. They are stored on the
 * device, so they are still known after a reload.
 */
export const storedUnconfirmedChanges: ChangeIdSet = {
  has: changeId => storage.getItem(getStorageKey(changeId)) !== null,
  add: changeId => storage.setItem(getStorageKey(changeId), ''),
  delete: changeId => storage.removeItem(getStorageKey(changeId)),
}

/**
 * Sends changes to the service. If the reply to a change is lost, the service may have made the change. So the next
 * attempt first checks this, and sends the change only if it wasn't made.
 */
export class ChangeSender {
  /** `unconfirmedChanges`: ids of the changes whose reply is missing. By default they are forgotten after a reload. */
  constructor(readonly unconfirmedChanges: ChangeIdSet = new Set()) {}

  /**
   * Sends a change. If the reply to an earlier attempt was lost, first checks whether that attempt has made the change.
   * Returns true if the change was made, and undefined if only the user can find this out. Otherwise rejects.
   */
  async sendOnce(sendChange: () => Promise<unknown>, check: ChangeCheck): Promise<boolean | void> {
    const { changeId, checkWasMade } = check
    if (this.unconfirmedChanges.has(changeId)) {
      const wasMadeBefore = await this.checkUnconfirmedChange(check)
      if (wasMadeBefore !== false)
        return wasMadeBefore
    }

    // Remember the change before it is sent, because the page may be closed before the reply arrives.
    this.unconfirmedChanges.add(changeId)
    try {
      await sendChange()
    }
    catch (error) {
      const isReplyLost = error instanceof ServiceError && error.mayHaveSucceeded
      if (!isReplyLost) {
        this.unconfirmedChanges.delete(changeId)
        throw error
      }
      const wasMade = await checkWasMade().catch(() => false)
      // The service may still receive the request later, so the next attempt must check again.
      if (wasMade === false)
        throw error
      this.unconfirmedChanges.delete(changeId)
      void error.closeMessage()
      return wasMade
    }
    this.unconfirmedChanges.delete(changeId)
    return true
  }

  /** Checks whether a change was made although its reply was lost. If the check fails, the next attempt repeats it. */
  async checkUnconfirmedChange({ changeId, checkWasMade }: ChangeCheck): Promise<boolean | void> {
    const wasMade = await checkWasMade()
    this.unconfirmedChanges.delete(changeId)
    return wasMade
  }
}
