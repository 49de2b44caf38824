import type { Ref } from 'vue'
import { useLifetime } from './useLifetime'

/**
 * Clicks each button in `area` that is tapped while other fingers touch the screen. The browser itself fires `click`
 * only if a single finger touches the screen.
 */
export function useClicksOfSeveralFingers(area: Readonly<Ref<HTMLElement | null>>): void {
  /** For each finger on the screen, how often another finger was lifted since it touched the screen. */
  let otherTapCounts = new Map<number, number>()

  // Also forgets fingers that were lifted without a `touchend` event here, for example because their button was removed.
  function handleTouchStart({ touches, changedTouches }: TouchEvent) {
    const previousCounts = otherTapCounts
    otherTapCounts = new Map(Array.from(touches, ({ identifier }) => [identifier, previousCounts.get(identifier) ?? 0]))
    // The browser may give a new finger the identifier of a previous one.
    for (const { identifier } of changedTouches)
      otherTapCounts.set(identifier, 0)
  }

  function handleTouchEnd(event: TouchEvent) {
    const finger = event.changedTouches[0]!
    const otherTapCount = otherTapCounts.get(finger.identifier) ?? 0
    otherTapCounts.delete(finger.identifier)
    // Not `event.touches`: if two fingers are lifted at the same moment, it is empty in the events of both.
    const isOnlyFinger = !otherTapCount && !otherTapCounts.size
    for (const [identifier, count] of otherTapCounts)
      otherTapCounts.set(identifier, count + 1)

    const button = (event.target as Element).closest('button:enabled')
    // The thumb that holds the tablet must not click a button when it is lifted. It often rests on the back button, in a
    // corner. On other buttons, a single tap of another finger means that the child has tapped with both.
    const isRestingFinger = otherTapCount > (button?.matches('[aria-label^=返回]') ? 0 : 1)
    // Buttons that handle touches themselves have prevented the default action.
    if (isOnlyFinger || isRestingFinger || !button || !area.value?.contains(button) || event.defaultPrevented)
      return
    event.preventDefault()
    const { clientX, clientY } = finger
    // The finger may have slid off the button, or something else may cover the button now.
    if (button.contains(document.elementFromPoint(clientX, clientY)))
      button.dispatchEvent(new PointerEvent('click', { pointerType: 'touch', detail: 1, clientX, clientY, bubbles: true, cancelable: true }))
  }

  const { signal } = useLifetime()
  // In the capture phase, because some buttons stop this event.
  addEventListener('touchstart', handleTouchStart, { capture: true, passive: true, signal })
  addEventListener('touchend', handleTouchEnd, { signal })
}
