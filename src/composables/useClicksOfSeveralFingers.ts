import type { Ref } from 'vue'
import { useLifetime } from './useLifetime'

/**
 * Clicks each button in `area` that is tapped while other fingers touch the screen. The browser itself fires `click`
 * only if a single finger touches the screen.
 */
export function useClicksOfSeveralFingers(area: Readonly<Ref<HTMLElement | null>>): void {
  /** For each finger on the screen, how often another finger was lifted since it touched the screen. */
  let otherTapCounts = new Map<number, number>()
  const getOtherTapCount = ({ identifier }: Touch) => otherTapCounts.get(identifier) ?? 0

  function handleTouchEnd(event: TouchEvent) {
    const finger = event.changedTouches[0]!
    const remainingFingers = [...event.touches]
    const otherTapCount = getOtherTapCount(finger)
    otherTapCounts = new Map(remainingFingers.map(touch => [touch.identifier, getOtherTapCount(touch) + 1]))

    const isOnlyFinger = !otherTapCount && !remainingFingers.length
    // For example the thumb that holds the tablet. It must not click a button when it is lifted.
    const isRestingFinger = otherTapCount > 1
    const button = (event.target as Element).closest('button:enabled')
    // Buttons that handle touches themselves have prevented the default action.
    if (isOnlyFinger || isRestingFinger || !button || !area.value?.contains(button) || event.defaultPrevented)
      return
    event.preventDefault()
    const { clientX, clientY } = finger
    // The finger may have slid off the button, or something else may cover the button now.
    if (button.contains(document.elementFromPoint(clientX, clientY)))
      button.dispatchEvent(new PointerEvent('click', { pointerType: 'touch', detail: 1, clientX, clientY, bubbles: true, cancelable: true }))
  }

  addEventListener('touchend', handleTouchEnd, { signal: useLifetime().signal })
}
