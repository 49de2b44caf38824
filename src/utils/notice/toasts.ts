/** Toasts: short messages that disappear automatically. */
import { memoize } from 'es-toolkit'
import { h } from 'vue'

/** Loads the code of the toasts. Call it early, so that a toast can also report that the network connection is lost. */
export const preloadToasts = (): Promise<typeof import('./message')> => import('./message')

let visibleLinkNotice: { close: () => void } | undefined

/**
 * Shows a notice with a link, and closes the previous one. If `url` is empty, the link is plain text. A permanent
 * notice has a close button, others disappear after 5 s. Returns a function that closes the notice.
 */
export async function showLinkNotice(text: string, linkText: string, url: string, isPermanent: boolean): Promise<() => void> {
  const { ElMessage } = await preloadToasts()
  visibleLinkNotice?.close()
  visibleLinkNotice = ElMessage({
    type: 'warning',
    message: h('b', [text, ' ', h('a', { href: url || undefined, target: '_blank', rel: 'noopener', style: 'text-decoration: underline' }, linkText)]),
    duration: isPermanent ? 0 : 5000,
    showClose: isPermanent,
  })
  return visibleLinkNotice.close
}

/**
 * Grows with every tap, click, key press and text input. Used to find out whether the user did something after a
 * message.
 */
let inputCount = 0
/** Starts to count the user's inputs. `closeWarnings` and `closeWarningsAndErrors` need this. */
export function startCountingUserInputs(): void {
  for (const eventName of ['pointerdown', 'keydown', 'input'])
    addEventListener(eventName, () => inputCount++, true)
}

/** The visible warnings and error messages, each with the value of `inputCount` before it was shown. */
const openProblemMessages = new Map<{ close: () => void }, { type: 'warning' | 'error', inputCountBefore: number }>()

/**
 * Closes the warnings and error messages that were shown before the user's latest input. Called when the user has left
 * the view or was successful.
 */
export function closeWarningsAndErrors(types: ('warning' | 'error')[] = ['warning', 'error']): void {
  for (const [message, { type, inputCountBefore }] of openProblemMessages) {
    if (types.includes(type) && inputCountBefore < inputCount)
      message.close()
  }
}

/** Value of `inputCount` when `closeWarnings` was last called. */
let inputCountAtLastClosing = 0

/** Closes only the warnings. Called after an input, because the user may have corrected the mistake. */
export function closeWarnings(): void {
  inputCountAtLastClosing = inputCount
  closeWarningsAndErrors(['warning'])
}

/** How often each message text was shown. */
const showCounts = new Map<string, number>()
/**
 * Returns the render function of a message. The UI library finds repeated messages by this function, so each text
 * always has the same one. The changing key creates the text again. So the user sees its animation again, and a screen
 * reader reads it again.
 */
const getMessageRenderer = memoize((text: string) => () => h('span', { key: showCounts.get(text), class: 'comes', style: 'display: inline-block' }, text))

/**
 * Shows a message for 5 s. If the same text is already visible, it isn't shown twice. Returns a function that closes
 * the message, unless the same text was shown again after this call.
 */
export async function toast(type: 'success' | 'warning' | 'error', text: string): Promise<(() => void) | void> {
  const inputCountBefore = inputCount
  const library = await preloadToasts().catch(() => undefined)
  // The UI library may load so slowly that the user has already corrected the mistake.
  if (type === 'warning' && inputCountBefore < inputCountAtLastClosing)
    return
  if (!library)
    return window.alert(text) // eslint-disable-line no-alert -- used if the UI library can't be loaded
  const showCount = (showCounts.get(text) ?? 0) + 1
  showCounts.set(text, showCount)
  const message = library.ElMessage({ type, message: getMessageRenderer(text), duration: 5000, offset: 8, grouping: true, onClose: () => openProblemMessages.delete(message) })
  // If the text was already visible, this is the same object as before. The functions below must not close it.
  openProblemMessages.delete(message)
  if (type === 'success') {
    closeWarningsAndErrors()
  }
  else {
    closeWarningsAndErrors(['warning'])
    openProblemMessages.set(message, { type, inputCountBefore })
  }
  return () => void (showCounts.get(text) === showCount && message.close())
}
