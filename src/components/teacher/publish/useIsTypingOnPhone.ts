import type { Ref } from 'vue'
import { ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { portraitPhoneQuery } from '@/config/portraitPhone'
import { ignoreTapsBriefly } from '@/utils/taps'

/** Matches phones with an open on-screen keyboard. Without it, the page is higher, even below a browser's address bar. */
const keyboardQuery = `(max-height: 239.98px), ${portraitPhoneQuery} and (min-aspect-ratio: 3 / 4)`

/** Returns whether the user types in a field of the form while an on-screen keyboard leaves little space for it. */
export function useIsTypingOnPhone(getForm: () => HTMLElement | undefined): Readonly<Ref<boolean>> {
  const isTyping = ref(false)
  const { signal } = useLifetime()
  const hasFieldFocus = () => !!getForm()?.querySelector(':read-write:focus')

  // The keyboard changes the height of the page. In a small window without a keyboard, the focus alone changes nothing.
  window.addEventListener('resize', () => {
    isTyping.value = matchMedia(keyboardQuery).matches && hasFieldFocus()
  }, { signal })
  // Not on `focusout`: the layout would change during a tap, and the browser wouldn't click the tapped element.
  for (const event of ['click', 'keyup'])
    window.addEventListener(event, () => isTyping.value &&= hasFieldFocus(), { signal })

  watch(isTyping, () => {
    // The content has moved, so the next tap of a quick series would hit another element.
    ignoreTapsBriefly()
    document.activeElement?.scrollIntoView({ block: 'center' })
  }, { flush: 'post' })
  return isTyping
}
