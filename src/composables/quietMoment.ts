import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'

/**
 * Settles when nobody drills, plays, waits or is about to go elsewhere. What nobody has asked for, such as news of an
 * earlier result, comes then.
 */
export async function quietMoment(): Promise<void> {
  const store = useStore()
  do {
    if (!store.isAtRest)
      await new Promise<void>(resolve => watch(() => store.isAtRest, () => resolve(), { once: true }))
    // What was loaded meanwhile begins now.
    await new Lifetime().wait(0)
  } while (!store.isAtRest)
}

/**
 * Bad news comes at once to whoever waits for a reply. In the middle of a drill or a game nobody has asked for anything:
 * there it is kept for a quiet moment, and for the same user.
 */
export async function inTime<Said>(tell: () => Said | Promise<Said>): Promise<Said | void> {
  const store = useStore()
  const { token } = store
  if (!store.hasMenu && !store.isLoading)
    await quietMoment()
  if (store.token === token)
    return tell()
}
