import { useRouter } from 'vue-router'
import { useLifetime } from './useLifetime'

/**
 * Leads to the screen that another one belongs to. Usually that is the one before in the history and is found as it
 * was left; where it isn't, it opens anew with what `kept` says. Without a name it is whichever screen was before.
 */
export function useWayBack(name?: string, kept?: Record<string, string>) {
  const router = useRouter()
  const life = useLifetime()

  /** The step takes a moment, in which a second tap would make another. */
  let leaves = false
  life.own(router.afterEach(() => void (leaves = false)))

  return () => {
    if (leaves)
      return
    leaves = true
    const { back, over } = router.options.history.state
    if (typeof back === 'string' && (!name || router.resolve(back).name === name))
      router.go(over === router.currentRoute.value.fullPath ? -2 : -1)
    else
      void router.replace(name ? { name, state: { kept } } : '/')
  }
}
