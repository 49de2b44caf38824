/** One at a time, however many tabs are open. */
import { always } from './clock'
import { Lifetime } from './lifetime'
import { newId } from './newId'
import { storage } from './storage'

/**
 * Gives what the work gives, or nothing where its turn hasn't come in time: a tab that sleeps with its turn holds up nobody
 * for ever. Without `patience` (ms) it comes at once or not at all.
 */
export async function inTurn<Done>(name: string, work: () => Promise<Done>, patience = 60_000): Promise<Done | undefined> {
  // A page that came over plain http has no locks.
  if (!navigator.locks)
    return withToken(`turn-${name}`, work, patience)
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
export function hold(name: string, life: Lifetime): Promise<boolean> {
  const over = new Promise<void>(resolve => life.own(resolve))
  return new Promise((resolve) => {
    const begin = () => {
      resolve(true)
      return over
    }
    void inTurn(name, begin, 0).then(() => resolve(false))
  })
}

/** A token lies in the storage that all tabs share. Its owner renews it, so that it runs out when the tab is gone. */
async function withToken<Done>(key: string, work: () => Promise<Done>, patience: number): Promise<Done | undefined> {
  const life = new Lifetime(undefined, always)
  const mine = newId()
  const holder = () => {
    const [owner, until] = storage.getItem(key)?.split(' ') ?? []
    return Number(until) > Date.now() ? owner : undefined
  }
  const hold = () => storage.setItem(key, `${mine} ${Date.now() + 5000}`)
  const release = () => {
    if (holder() === mine)
      storage.removeItem(key)
  }
  async function take() {
    if (holder())
      return false
    hold()
    // Of two that took it at the same moment the later one has it.
    await life.wait(50)
    return holder() === mine
  }

  try {
    for (const end = Date.now() + patience; !await take(); await life.wait(100)) {
      if (Date.now() >= end)
        return
    }
    life.every(1000, hold)
    // A page that is loaded again finds it free.
    globalThis.addEventListener?.('pagehide', release, { signal: life.signal })
    return await work()
  }
  finally {
    life.end()
    release()
  }
}
