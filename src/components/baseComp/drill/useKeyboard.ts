import type { Ref } from 'vue'
import { useLifetime } from '@/composables/useLifetime'

/**
 * While `place` is on show and nothing lies above it, the keyboard belongs to it, wherever the last click was. `take`
 * gets every key and tells whether it is one of its own. A text stays with its field, and Enter with the button that Tab
 * has led to. A key that is held down counts once; only taking away goes on.
 */
export function useKeyboard(place: Readonly<Ref<HTMLElement | null>>, take: (key: string) => boolean) {
  const isOnShow = () => place.value?.getClientRects().length && !place.value.closest('[inert]')

  function hear(event: KeyboardEvent) {
    const { key, repeat, target, defaultPrevented, ctrlKey, metaKey, altKey } = event
    if (defaultPrevented || ctrlKey || metaKey || altKey || (repeat && key !== 'Backspace'))
      return
    if ((target as Element).matches(key === 'Enter' ? 'button:not(:active), input, textarea' : 'input, textarea') || !isOnShow())
      return
    if (take(key))
      event.preventDefault()
  }

  // Before the key has changed anything, such as closed what lies above.
  addEventListener('keydown', hear, { capture: true, signal: useLifetime().signal })
}

function leave() {
  removeEventListener('mouseup', leave)
  removeEventListener('keydown', leave);
  (document.activeElement as HTMLElement | null)?.blur()
}

/** For the `mousedown` of what is answered there: a click leaves the keyboard at no button, so that Enter doesn't press it again. */
export function clickedAside(event: MouseEvent) {
  // Of a button no sooner than its press ends: Firefox shows none that was prevented.
  if (event.button === 0 && (event.target as Element).closest('button')) {
    addEventListener('mouseup', leave)
    // If Enter or Space is pressed before that, it must not click the button.
    addEventListener('keydown', leave)
    return
  }
  event.preventDefault()
  leave()
}
