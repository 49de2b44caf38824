import type { ShallowRef } from 'vue'
import type { DisturbSettings } from './settings'
import { shallowRef, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { getScrollingAnimationSeconds } from '@/utils/drill/distraction'
import { addedDistractionTimes } from '@/utils/drill/distractionTimes'
import { Lifetime } from '@/utils/lifetime'
import { numRemoveID } from '@/utils/repeatedValueTag'
import { getMovementDelay } from './numberMotions'
import { runPausableTimer } from './runPausableTimer'

/**
 * Shows each new value for the time that its layout needs. Returns the operand or the list of operands that is visible,
 * or undefined while only the distraction is visible. Calls `onHidden` when the display time of a value is over.
 */
export function useTemporarilyVisibleOperands(
  settings: Readonly<DisturbSettings & { value?: string | string[] }>,
  onHidden: (operands: string | string[]) => void,
): ShallowRef<string | string[] | undefined> {
  const life = useLifetime()
  const visibleOperands = shallowRef<string | string[]>()

  /** Shows operands, and hides them after this time. The time in which `stop` is true doesn't count. */
  async function showFor(seconds: number, operands: string | string[], displayLife: Lifetime) {
    visibleOperands.value = operands
    // The time begins when the browser draws the value. Otherwise it is visible too briefly on a slow device.
    await displayLife.unlessEnded(new Promise(requestAnimationFrame))
    await runPausableTimer(displayLife, seconds, () => settings.stop)
    visibleOperands.value = undefined
  }

  async function flashNumber(operand: string, displayLife: Lifetime) {
    const { delayBefore, pauseAfterMovement } = addedDistractionTimes[settings.layout]
    await displayLife.wait(delayBefore * 1000)
    await showFor(getMovementDelay(settings) + settings.stayDuration + pauseAfterMovement, operand, displayLife)
    onHidden(operand)
  }

  /** Shows two numbers. They stay visible until the value changes. */
  async function showPair(operands: string[], displayLife: Lifetime) {
    await displayLife.wait(addedDistractionTimes[settings.layout].delayBefore * 1000)
    visibleOperands.value = operands
  }

  /** Shows scrolling rows. They begin at once, because their animation has its own delay. */
  async function scrollRows(operands: string[], displayLife: Lifetime) {
    await showFor(getScrollingAnimationSeconds(operands.length, settings), operands, displayLife)
    onHidden(operands)
  }

  watch(() => settings.value, (newValue, _, onCleanup) => {
    const displayLife = new Lifetime(life)
    onCleanup(() => displayLife.end())
    visibleOperands.value = undefined
    if (!newValue?.length)
      return
    const operands = numRemoveID(newValue)
    if (typeof operands === 'string')
      void flashNumber(operands, displayLife)
    else if (settings.layout === 'roll')
      void scrollRows(operands, displayLife)
    else
      void showPair(operands, displayLife)
  }, { immediate: true })

  return visibleOperands
}
