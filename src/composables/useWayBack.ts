import { useRouter } from 'vue-router'

/**
 * Leads to the screen that another one belongs to. Usually that is the one before in the history and is found as it
 * was left; where it isn't, it opens anew with what `kept` says.
 */
export function useWayBack(name: string, kept?: Record<string, string>) {
  const router = useRouter()
  /** The step takes a moment, in which a second tap would make another. */
  let leaves = false
  return () => {
    if (leaves)
      return
    leaves = true
    const { back } = router.options.history.state
    if (typeof back === 'string' && router.resolve(back).name === name)
      router.back()
    else
      void router.replace({ name, state: { kept } })
  }
}
