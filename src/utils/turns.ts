/** One at a time, however many tabs are open. */
import { always } from './clock'
import { Lifetime } from './lifetime'
import { newId } from './newId'
import { storage } from './storage'

/**
 * Gives what the work gives, or nothing where its turn hasn't come in time: a tab that sleeps with its turn holds up nobody
 * for ever. Without `patience` (ms) it comes at once or not at all. `lost` is called where another page has taken the turn
 * over, since this one slept too deeply to keep it.
 */
export async function inTurn<Done>(name: string, work: () => Promise<Done>, patience = 60_000, lost?: () => void): Promise<Done | undefined> {
  // A page that came over plain http has no locks.
  if (!navigator.locks)
    return withToken(`turn-${name}`, work, patience, lost)
  const wait = new Lifetime(undefined, always)
  wait.after(patience, () => wait.end())
  let begun = false
  return navigator.locks.request(name, patience ? { signal: wait.signal } : { ifAvailable: true }, (lock) => {
    // Another page has it.
    if (lock === null)
      return undefined
    begun = true
    return work()
  }).catch((error) => {
    if (begun)
      throw error
    return undefined
  }).finally(() => wait.end())
}

/** Keeps the turn for as long as `life` lasts, however the page ends. Tells whether no other page has it. */
export function hold(name: string, life: Lifetime, lost?: () => void): Promise<boolean> {
  const over = new Promise<void>(resolve => life.own(resolve))
  return new Promise((resolve) => {
    const begin = () => {
      resolve(true)
      return over
    }
    void inTurn(name, begin, 0, lost).then(() => resolve(false))
  })
}

/**
 * A token lies in the storage that all tabs share. Its owner renews it, so that it runs out when the tab is gone. A tab out
 * of sight renews it too seldom; but it hears when another one asks for it, and says at once that it is still there.
 */
async function withToken<Done>(key: string, work: () => Promise<Done>, patience: number, lost?: () => void): Promise<Done | undefined> {
  const life = new Lifetime(undefined, always)
  const mine = newId()
  /** What lies there is its owner, until when it is fresh, and a "?" while the owner only asks for the turn. */
  const look = () => {
    const [owner, until, asks] = storage.getItem(key)?.split(' ') ?? []
    return { owner, asks, isFresh: Number(until) > Date.now() }
  }
  const write = (asks = '') => storage.setItem(key, `${mine} ${Date.now() + 5000} ${asks}`)
  const release = () => {
    if (look().owner === mine)
      storage.removeItem(key)
  }
  async function take(): Promise<boolean> {
    const { owner, isFresh } = look()
    if (isFresh)
      return false
    write('?')
    // Of two that ask at the same moment the later one has it. An owner on a slow device may take its time to answer.
    for (let waits = owner ? 20 : 1; waits; waits--) {
      await life.wait(50)
      const { owner } = look()
      // Whose page was left and has come back asks anew.
      if (owner !== mine)
        return !owner && take()
    }
    write()
    return true
  }
  function keep() {
    const { owner, asks } = look()
    if (owner === mine || asks)
      return write()
    life.end()
    lost?.()
  }

  const listen = (event: string, hear: (event: StorageEvent) => void) => globalThis.addEventListener?.(event, hear as EventListener, { signal: life.signal })
  // A page that is loaded again finds it free, also when it was left while it asked.
  listen('pagehide', release)
  try {
    for (const end = Date.now() + patience; !await take(); await life.wait(100)) {
      if (Date.now() >= end)
        return
    }
    life.every(1000, keep)
    listen('storage', ({ key: changed }) => changed === key && look().owner !== mine && keep())
    // A page that slept has heard nothing.
    listen('visibilitychange', () => document.hidden || keep())
    listen('pageshow', keep)
    return await work()
  }
  finally {
    life.end()
    release()
  }
}
