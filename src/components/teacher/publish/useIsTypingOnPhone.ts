import type { Ref } from 'vue'
import { ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { portraitPhoneQuery } from '@/config/portraitPhone'
import { ignoreTapsBriefly } from '@/utils/taps'

/** Matches pages that are so low that a phone's on-screen keyboard must be open. */
const lowPageQuery = `(max-height: 239.98px), ${portraitPhoneQuery} and (min-aspect-ratio: 3 / 4)`
/** Matches all phones with an open keyboard, and phones in portrait orientation also without a keyboard. */
const phoneQuery = `(max-height: 299.98px), ${portraitPhoneQuery}`
/** A keyboard covers a larger share of the page than this, and a browser's address bar a smaller share. */
const minKeyboardShare = 0.25

/** Returns whether the user types in a field of the form while an on-screen keyboard leaves little space for it. */
export function useIsTypingOnPhone(getForm: () => HTMLElement | undefined): Readonly<Ref<boolean>> {
  const isTyping = ref(false)
  const { signal } = useLifetime()
  const hasFieldFocus = () => !!getForm()?.querySelector(':read-write:focus')

  let { innerWidth: width, innerHeight: fullHeight } = window
  // The keyboard changes the height of the page. In a small window without a keyboard, the focus alone changes nothing.
  window.addEventListener('resize', () => {
    // If the width has changed, the phone may have been turned, so the earlier height doesn't count any more.
    fullHeight = innerWidth === width ? Math.max(fullHeight, innerHeight) : innerHeight
    width = innerWidth
    const isMuchLower = innerHeight < fullHeight * (1 - minKeyboardShare)
    const isKeyboardOpen = matchMedia(lowPageQuery).matches || (isMuchLower && matchMedia(phoneQuery).matches)
    isTyping.value = isKeyboardOpen && hasFieldFocus()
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
