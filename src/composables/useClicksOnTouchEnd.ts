import type { Ref } from 'vue'
import { useLifetime } from './useLifetime'

/** In ms. A finger that stays on the screen this much longer than the tap of another finger only rests there. */
const minRestingTime = 500

/**
 * Clicks each button in `area` from which a finger is lifted. The browser itself fires no `click` if the finger slides
 * a little, as the fingers of small children do, or if other fingers touch the screen at the same time.
 */
export function useClicksOnTouchEnd(area: Readonly<Ref<HTMLElement | null>>): void {
  /** When each finger touched the screen. */
  const startTimes = new Map<number, number>()
  /** The latest tap, with times in ms. Fingers that only rested on the screen don't count. */
  let latestTap = { startTime: 0, duration: 0 }

  function handleTouchStart({ changedTouches, timeStamp }: TouchEvent) {
    for (const { identifier } of changedTouches)
      startTimes.set(identifier, timeStamp)
  }

  function handleTouchEnd(event: TouchEvent) {
    const { identifier, clientX, clientY } = event.changedTouches[0]!
    const startTime = startTimes.get(identifier) ?? 0
    const duration = event.timeStamp - startTime
    // The thumb that holds the tablet must not click a button when it is lifted. It has touched the screen before the
    // latest tap, and has stayed much longer.
    const isRestingFinger = startTime <= latestTap.startTime && duration - latestTap.duration > minRestingTime
    if (!isRestingFinger)
      latestTap = { startTime, duration }

    const button = (event.target as Element).closest('button:enabled')
    // Buttons that handle touches themselves have prevented the default action.
    if (!button || !area.value?.contains(button) || event.defaultPrevented)
      return
    event.preventDefault()
    // The finger may have slid off the button, or something else may cover the button now.
    if (!isRestingFinger && button.contains(document.elementFromPoint(clientX, clientY)))
      button.dispatchEvent(new PointerEvent('click', { pointerType: 'touch', detail: 1, clientX, clientY, bubbles: true, cancelable: true }))
  }

  const { signal } = useLifetime()
  // In the capture phase, because some buttons stop this event.
  addEventListener('touchstart', handleTouchStart, { capture: true, passive: true, signal })
  addEventListener('touchend', handleTouchEnd, { signal })
}
