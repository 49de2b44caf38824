/**
 * What a screen needs and didn't get is asked for again by itself, every time later, and what has grown old on it is read
 * anew: when the line is back, when the page or a screen that was kept alive comes back into sight, when a day begins, and
 * when somebody taps the marked entry of the side menu. All else stays as it is.
 */
import { onActivated, onDeactivated, ref } from 'vue'
import { breather } from '@/utils/patience'
import { today } from '@/utils/period'
import { now } from '@/utils/serviceTime'
import { unasked } from '@/utils/unasked'
import { quietMoment } from './quietMoment'
import { useLifetime } from './useLifetime'

/** Of the screens on show. */
const loads = new Set<(asked?: boolean) => void>()

/** Somebody who has `asked` for a screen that is on show wants it as it is now, however new it is. */
export const loadMissing = (asked = false) => loads.forEach(loadAgain => loadAgain(asked))

const old = 10 * 60_000

/** Stands in the place of what didn't come. */
export const notRead = '暂时没有读到，会自动再试'

/**
 * `load` tells whether it came. `ask` calls it; of several loads only the latest counts. Until that has come `missing`
 * holds, and the place where it belongs says `notRead`. `renew` is for what others change: it reads the same again.
 */
export function useLoad<Asked extends unknown[]>(load: (...asked: Asked) => Promise<boolean>, renew?: () => Promise<boolean>) {
  const life = useLifetime()
  let latest: Asked | undefined
  let underway = false
  let failures = 0
  const missing = ref(false)
  let came = { at: 0, day: '' }
  const arrived = () => came = { at: now(), day: today() }

  async function attempt(asked: Asked) {
    latest = asked
    underway = true
    const isThere = await load(...asked)
    if (isThere)
      arrived()
    if (latest === asked) {
      underway = false
      missing.value = !isThere
      if (!isThere)
        void tryLater(asked)
    }
    return isThere
  }

  /** Never under the hands of somebody who is busy. */
  async function tryLater(asked: Asked) {
    await breather(++failures, life)
    await life.of(quietMoment())
    if (latest === asked && loads.has(loadAgain))
      loadAgain()
  }

  function ask(...asked: Asked) {
    failures = 0
    return attempt(asked)
  }

  function loadAgain(asked = false) {
    if (missing.value && (asked || !underway))
      void (asked ? ask(...latest!) : unasked(() => attempt(latest!)))
    else if (renew && came.at && (asked || now() - came.at > old || today() !== came.day))
      void unasked(renew).then(isThere => isThere && arrived())
  }
  const leave = () => void loads.delete(loadAgain)
  loads.add(loadAgain)
  life.own(leave)
  onDeactivated(leave)
  onActivated(() => {
    loads.add(loadAgain)
    loadAgain()
  })

  return { ask, missing }
}

/**
 * Loads what a screen begins with. The result holds while it is missing:
 *
 *     const missing = useFirstLoad(() => guard(async () => orders.value = (await teacher.getActionLists()).list))
 */
export function useFirstLoad(load: () => Promise<boolean>) {
  const { ask, missing } = useLoad(load)
  void ask()
  return missing
}
