import { onActivated, onDeactivated } from 'vue'
import { useLifetime } from './useLifetime'

/** What the screens on show begin with. */
const loads = new Set<() => Promise<void>>()

/** Asks again for what the screen on show needs and didn't get. */
export const loadMissing = () => loads.forEach(load => load())

/**
 * Loads what a screen begins with. `load` tells whether it came; until it has, it is asked for again whenever a screen
 * that was kept alive is shown anew:
 *
 *     useFirstLoad(() => guard(async () => orders.value = (await teacher.getActionLists()).list))
 */
export function useFirstLoad(load: () => Promise<boolean>) {
  const life = useLifetime()
  let came = false
  let asks = false

  async function ask() {
    if (came || asks)
      return
    asks = true
    came = await load()
    asks = false
  }

  function enter() {
    loads.add(ask)
    void ask()
  }
  const leave = () => void loads.delete(ask)
  life.own(leave)
  onActivated(enter)
  onDeactivated(leave)
  enter()
}
