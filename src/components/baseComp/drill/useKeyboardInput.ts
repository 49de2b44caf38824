import type { Ref } from 'vue'
import { useLifetime } from '@/composables/useLifetime'

/**
 * Calls `handleKey` for each key press while `element` is visible and not blocked by a dialog. The element doesn't need
 * the focus. `handleKey` must return whether it has used the key.
 *
 * Ignores keys that are typed into a text field, and Enter on a focused button. If the user holds a key down, only
 * Backspace is repeated.
 */
export function useKeyboardInput(element: Readonly<Ref<HTMLElement | null>>, handleKey: (key: string) => boolean): void {
  const isReachable = () => element.value?.getClientRects().length && !element.value.closest('[inert]')

  function handleKeyDown(event: KeyboardEvent) {
    const { key, repeat, target, defaultPrevented, ctrlKey, metaKey, altKey } = event
    if (defaultPrevented || ctrlKey || metaKey || altKey || (repeat && key !== 'Backspace'))
      return
    if ((target as Element).matches(key === 'Enter' ? 'button:not(:active), input, textarea' : 'input, textarea') || !isReachable())
      return
    if (handleKey(key))
      event.preventDefault()
  }

  // `capture` calls this listener first. Otherwise one key press could close a dialog and then also reach this element.
  addEventListener('keydown', handleKeyDown, { capture: true, signal: useLifetime().signal })
}

function removeFocus() {
  removeEventListener('mouseup', removeFocus)
  removeEventListener('keydown', removeFocus);
  (document.activeElement as HTMLElement | null)?.blur()
}

/** Call this on `mousedown`. Without it, a clicked button keeps the focus, and Enter would click the button again. */
export function removeFocusAfterClick(mousedownEvent: MouseEvent): void {
  // The button keeps the focus until the mouse button is released. If `mousedown` were prevented, Firefox wouldn't show
  // the button as pressed.
  if (mousedownEvent.button === 0 && (mousedownEvent.target as Element).closest('button')) {
    addEventListener('mouseup', removeFocus)
    // Also remove the focus if a key is pressed first. Otherwise Enter or Space would click the button.
    addEventListener('keydown', removeFocus)
    return
  }
  mousedownEvent.preventDefault()
  removeFocus()
}
