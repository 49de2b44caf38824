/** Locks that all tabs share, so that only one tab does a task at a time. */
import { alwaysRunningClock } from './clock'
import { Lifetime } from './lifetime'
import { storage } from './storage'
import { createUniqueId } from './uniqueId'

/**
 * Runs `work` while this tab has the lock, and returns its result. Returns undefined if another tab keeps the lock for
 * longer than `timeout` ms, for example because that tab is asleep. With `timeout` 0 it doesn't wait at all.
 *
 * `onLost` is called if this tab was asleep for too long, and another tab has taken the lock in the meantime.
 */
export async function runWithLock<Result>(lockName: string, work: () => Promise<Result>, timeout = 60_000, onLost?: () => void): Promise<Result | undefined> {
  // The browser has no Web Locks on pages without HTTPS.
  if (!navigator.locks)
    return runWithStoredLock(`turn-${lockName}`, work, timeout, onLost)
  const waiting = new Lifetime(undefined, alwaysRunningClock)
  waiting.runAfter(timeout, () => waiting.end())
  let hasStarted = false
  return navigator.locks.request(lockName, timeout ? { signal: waiting.signal } : { ifAvailable: true }, (lock) => {
    // Another tab has the lock.
    if (lock === null)
      return undefined
    hasStarted = true
    return work()
  }).catch((error) => {
    if (hasStarted)
      throw error
    // If the user has blocked the data of websites, the browser refuses Web Locks, too.
    return error.name === 'SecurityError' ? runWithStoredLock(`turn-${lockName}`, work, timeout, onLost) : undefined
  }).finally(() => waiting.end())
}

/** Takes a lock and keeps it until `life` ends or the page is closed. Returns false if another tab has the lock. */
export function holdLock(lockName: string, life: Lifetime, onLost?: () => void): Promise<boolean> {
  const lifeEnd = new Promise<void>(resolve => life.onEnd(resolve))
  return new Promise((resolve) => {
    const keepLock = () => {
      resolve(true)
      return lifeEnd
    }
    void runWithLock(lockName, keepLock, 0, onLost).then(() => resolve(false))
  })
}

/**
 * Replaces Web Locks where they are missing. The tab that has the lock writes its id and an expiry time into the
 * storage that all tabs share, and renews this entry every second. So the lock expires when the tab no longer exists.
 *
 * The browser slows down the timers of a hidden tab, so its entry may expire. Therefore a tab that wants the lock first
 * writes a request, and the hidden tab answers it by renewing its entry.
 */
async function runWithStoredLock<Result>(storageKey: string, work: () => Promise<Result>, timeout: number, onLost?: () => void): Promise<Result | undefined> {
  const life = new Lifetime(undefined, alwaysRunningClock)
  const ownId = createUniqueId()
  const listen = (eventName: string, listener: (event: StorageEvent) => void) => globalThis.addEventListener?.(eventName, listener as EventListener, { signal: life.signal })
  const releaseLock = () => {
    if (readLockEntry(storageKey).owner === ownId)
      storage.removeItem(storageKey)
  }
  function renewOrLoseLock() {
    const { owner, isRequest } = readLockEntry(storageKey)
    if (owner === ownId || isRequest)
      return writeLockEntry(storageKey, ownId)
    life.end()
    onLost?.()
  }

  // Release the lock or the request when the page is closed, so that a reloaded page can take the lock at once.
  listen('pagehide', releaseLock)
  try {
    const endTime = Date.now() + timeout
    while (!await takeStoredLock(storageKey, ownId, life)) {
      if (Date.now() >= endTime)
        return undefined
      await life.wait(100)
    }
    life.runEvery(1000, renewOrLoseLock)
    listen('storage', ({ key }) => {
      if (key === storageKey && readLockEntry(storageKey).owner !== ownId)
        renewOrLoseLock()
    })
    // A page that was asleep has missed the storage events, so check the entry again.
    listen('visibilitychange', () => {
      if (!document.hidden)
        renewOrLoseLock()
    })
    listen('pageshow', renewOrLoseLock)
    return await work()
  }
  finally {
    life.end()
    releaseLock()
  }
}

/** Requests a lock and takes it if no other tab answers. Returns false if another tab has the lock or takes it. */
async function takeStoredLock(storageKey: string, ownId: string, life: Lifetime): Promise<boolean> {
  const { owner: previousOwner, isFresh } = readLockEntry(storageKey)
  if (isFresh)
    return false
  writeLockEntry(storageKey, ownId, '?')
  // Give the previous owner 1 s to renew its entry, because the device may be slow. If two tabs write a request at the
  // same time, the later one gets the lock.
  let checksLeft = previousOwner ? 20 : 1
  while (checksLeft > 0) {
    await life.wait(50)
    const { owner } = readLockEntry(storageKey)
    // No entry means that the lock was released, for example because the user has left this page and come back. Try
    // again.
    if (!owner)
      return takeStoredLock(storageKey, ownId, life)
    if (owner !== ownId)
      return false
    checksLeft--
  }
  writeLockEntry(storageKey, ownId)
  return true
}

/** Time in ms after which an entry expires if its owner doesn't renew it. */
const entryLifetime = 5000

interface LockEntry {
  /** `ownId` of the call that has written the entry. Undefined if there is no entry. */
  owner?: string
  /** True if the owner only requests the lock. */
  isRequest: boolean
  /** False if the entry has expired or is missing. */
  isFresh: boolean
}

function readLockEntry(storageKey: string): LockEntry {
  const [owner, expiryTime, requestMark] = storage.getItem(storageKey)?.split(' ') ?? []
  const timeLeft = Number(expiryTime) - Date.now()
  // If more time is left than an entry can have, the clock of the device was ahead when the entry was written.
  return { owner, isRequest: !!requestMark, isFresh: timeLeft > 0 && timeLeft <= entryLifetime }
}

/** Writes a new entry. `requestMark` is "?" if the tab only requests the lock. */
function writeLockEntry(storageKey: string, owner: string, requestMark: '' | '?' = ''): void {
  storage.setItem(storageKey, `${owner} ${Date.now() + entryLifetime} ${requestMark}`)
}
