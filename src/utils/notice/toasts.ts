/** What is said beside what somebody does, and goes by itself. */
import { memoize } from 'es-toolkit'
import { h } from 'vue'

/** What is said stands above all that covers the page. */
const onTop = { zIndex: 3002 }

/** The first screen stands without it. Fetched soon after, it can also tell that the network is gone. */
export const loadMessages = () => import('./message')

let linked: { close: () => void } | undefined

/**
 * A notice with a link to follow, where there is one; a notice that stays has a close button. It takes the place of the
 * one before. Gives what closes it.
 */
export async function linkNotice(text: string, link: string, url: string, stays: boolean) {
  const { ElMessage } = await loadMessages()
  linked?.close()
  linked = ElMessage({
    type: 'warning',
    message: h('b', [text, ' ', h('a', { href: url || undefined, target: '_blank', rel: 'noopener', style: 'text-decoration: underline' }, link)]),
    duration: stays ? 0 : 5000,
    showClose: stays,
    ...onTop,
  })
  return linked.close
}

/** How often somebody has pressed something, or typed it in another way. */
let presses = 0
export function countPresses() {
  for (const press of ['pointerdown', 'keydown', 'input'])
    addEventListener(press, () => presses++, true)
}

/** The visible warnings and failure messages, each with the number of presses before it was shown. */
const complaints = new Map<{ close: () => void }, { type: 'warning' | 'error', press: number }>()

/** Closes the messages of these types that were shown before the latest press. For when the user has left the view, or has succeeded. */
export function closeComplaints(types = ['warning', 'error']) {
  for (const [complaint, { type, press }] of complaints) {
    if (types.includes(type) && press < presses)
      complaint.close()
  }
}

/** Closes only warnings: what the user has typed or pressed since may have corrected the input. Failure messages stay. */
export const settleComplaints = () => closeComplaints(['warning'])

/** How often something has been said. */
const times = new Map<string, number>()
/** The kit knows the same words again by this. They are drawn anew each time, so that they are seen and heard to come again. */
const drawing = memoize((words: string) => () => h('span', { key: times.get(words), class: 'comes', style: 'display: inline-block' }, words))

/** The same words again stay where they are; they don't pile up. Gives what takes them back, unless they have been said again since. */
export async function toast(type: 'success' | 'warning' | 'error', message: string): Promise<(() => void) | void> {
  const press = presses
  const kit = await loadMessages().catch(() => undefined)
  if (!kit)
    return window.alert(message) // eslint-disable-line no-alert -- silence would be worse
  const time = (times.get(message) ?? 0) + 1
  times.set(message, time)
  const said = kit.ElMessage({ type, message: drawing(message), duration: 5000, offset: 8, grouping: true, onClose: () => complaints.delete(said), ...onTop })
  // The kit gives the same one for the same words.
  complaints.delete(said)
  if (type === 'success') {
    closeComplaints()
  }
  else {
    settleComplaints()
    complaints.set(said, { type, press })
  }
  return () => void (times.get(message) === time && said.close())
}
