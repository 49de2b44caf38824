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
