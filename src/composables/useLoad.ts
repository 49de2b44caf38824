/**
 * What a screen needs and didn't get is asked for again, and what has grown old on it is read anew: when the line is back,
 * when the page or a screen that was kept alive comes back into sight, when a day begins, and when somebody taps the marked
 * entry of the side menu. All else stays as it is.
 */
import { onActivated, onDeactivated } from 'vue'
import { today } from '@/utils/period'
import { now } from '@/utils/serviceTime'
import { useLifetime } from './useLifetime'

/** Of the screens on show. */
const loads = new Set<(asked?: boolean) => void>()

/** Somebody who has `asked` for a screen that is on show wants it as it is now, however new it is. */
export const loadMissing = (asked = false) => loads.forEach(loadAgain => loadAgain(asked))

const old = 10 * 60_000

/**
 * `load` tells whether it came. The result asks for it; of several loads only the latest counts. `renew` is for what others
 * change: it reads the same again without a word, since nobody has asked for it.
 */
export function useLoad<Asked extends unknown[]>(load: (...asked: Asked) => Promise<boolean>, renew?: () => Promise<boolean>) {
  const life = useLifetime()
  let latest: Asked | undefined
  let missing = false
  let came = { at: 0, day: '' }
  const arrived = () => came = { at: now(), day: today() }

  async function ask(...asked: Asked) {
    latest = asked
    missing = false
    const isThere = await load(...asked)
    if (latest === asked)
      missing = !isThere
    if (isThere)
      arrived()
    return isThere
  }

  function loadAgain(asked = false) {
    if (missing)
      void ask(...latest!)
    else if (renew && came.at && (asked || now() - came.at > old || today() !== came.day))
      void renew().then(isThere => isThere && arrived())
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
