/**
 * What a screen needs and didn't get is asked for again: when the line is back, when a screen that was kept alive is
 * shown anew, and when somebody taps the marked entry of the side menu. All else stays as it is.
 */
import { onActivated, onDeactivated } from 'vue'
import { useLifetime } from './useLifetime'

/** Of the screens on show. */
const loads = new Set<() => void>()

export const loadMissing = () => loads.forEach(loadAgain => loadAgain())

/** `load` tells whether it came. The result asks for it; of several loads only the latest counts. */
export function useLoad<Asked extends unknown[]>(load: (...asked: Asked) => Promise<boolean>) {
  const life = useLifetime()
  let latest: Asked | undefined
  let missing = false

  async function ask(...asked: Asked) {
    latest = asked
    missing = false
    const came = await load(...asked)
    if (latest === asked)
      missing = !came
    return came
  }

  function loadAgain() {
    if (missing)
      void ask(...latest!)
  }
  const leave = () => void loads.delete(loadAgain)
  loads.add(loadAgain)
  life.own(leave)
  onDeactivated(leave)
  onActivated(() => {
    loads.add(loadAgain)
    loadAgain()
  })

  return ask
}

/**
 * Loads what a screen begins with:
 *
 *     useFirstLoad(() => guard(async () => orders.value = (await teacher.getActionLists()).list))
 */
export const useFirstLoad = (load: () => Promise<boolean>) => void useLoad(load)()
