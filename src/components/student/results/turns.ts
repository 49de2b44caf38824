/** One at a time, however many tabs are open. */
import { Lifetime } from '@/utils/lifetime'
import { newId } from '@/utils/newId'
import { storage } from '@/utils/storage'

/** Milliseconds. A tab that sleeps with its turn holds up nobody for ever. */
const patience = 60_000

/** Gives what the work gives, or nothing where its turn hasn't come. */
export async function inTurn<Done>(name: string, work: () => Promise<Done>): Promise<Done | undefined> {
  // A page that came over plain http has no locks.
  if (!navigator.locks)
    return withToken(`${name}-turn`, work)
  let begun = false
  return navigator.locks.request(name, { signal: AbortSignal.timeout(patience) }, () => {
    begun = true
    return work()
  }).catch((error) => {
    if (begun)
      throw error
    return undefined
  })
}

/** A token lies in the storage that all tabs share. Its owner renews it, so that it runs out when the tab is gone. */
async function withToken<Done>(key: string, work: () => Promise<Done>): Promise<Done | undefined> {
  const life = new Lifetime()
  const mine = newId()
  const holder = () => {
    const [owner, until] = storage.getItem(key)?.split(' ') ?? []
    return Number(until) > Date.now() ? owner : undefined
  }
  const hold = () => storage.setItem(key, `${mine} ${Date.now() + 5000}`)

  try {
    for (const end = Date.now() + patience; Date.now() < end; await life.wait(100)) {
      if (holder())
        continue
      hold()
      // Of two that took it at the same moment the later one has it.
      await life.wait(50)
      if (holder() !== mine)
        continue
      life.every(1000, hold)
      return await work()
    }
  }
  finally {
    life.end()
    if (holder() === mine)
      storage.removeItem(key)
  }
}
