/** What the program says to its user outside of a screen. Screens call these, never a control kit. */
import { h } from 'vue'

/** The first screen stands without it. Fetched soon after, it can also tell that the network is gone. */
export const loadMessages = () => import('./message')

/** A notice with a link to follow, where there is one; a notice that stays has a close button. */
export async function linkNotice(text: string, link: string, url: string, stays: boolean) {
  const { ElMessage } = await loadMessages()
  ElMessage({
    type: 'warning',
    message: h('b', [text, ' ', h('a', { href: url || undefined, target: '_blank', rel: 'noopener', style: 'text-decoration: underline' }, link)]),
    duration: stays ? 0 : 5000,
    showClose: stays,
  })
}

/** The same words again keep the first one on show; they don't pile up. */
export async function toast(type: 'success' | 'warning' | 'error', message: string) {
  const kit = await loadMessages().catch(() => undefined)
  // A page never asks a second time for a script that failed.
  if (!kit)
    return window.alert(message) // eslint-disable-line no-alert -- silence would be worse
  kit.ElMessage({ type, message, duration: 5000, offset: 8, grouping: true })
}

const loadBoxes = () => import('./messageBox').catch(() => undefined)

/** A box goes with the screen that it stands on, and the kit tells nobody: that is like closing it. */
function answered(box: Promise<unknown>): Promise<boolean | undefined> {
  const leaves = new Promise<undefined>(resolve => addEventListener('hashchange', () => resolve(undefined), { once: true }))
  return Promise.race([box.then(() => true, how => how === 'cancel' ? false : undefined), leaves])
}

/** A question with two answers: true for the first, false for the second, nothing for whoever closes it. */
export async function confirm(message: string, { title, ok, cancel }: { title: string, ok: string, cancel: string }): Promise<boolean | undefined> {
  const kit = await loadBoxes()
  // The browser's own box knows the first answer only.
  if (!kit)
    return window.confirm(`${message}\n${ok}？`) || undefined // eslint-disable-line no-alert -- as above
  return answered(kit.ElMessageBox.confirm(message, title, { type: 'warning', confirmButtonText: ok, cancelButtonText: cancel, distinguishCancelAndClose: true }))
}

/** A message that waits to be read. */
export async function alert(message: string, title = '提示') {
  const kit = await loadBoxes()
  if (!kit)
    return window.alert(message) // eslint-disable-line no-alert -- as above
  await answered(kit.ElMessageBox.alert(message, title, { confirmButtonText: '确定' }))
}

/** Whoever can't be kept waiting for the question fetches it before. */
export const loadLeavingDialog = () => import('./phoneDialog')

/** The phone-style question before something on show is left. It stays until it is answered, also when the back key asked it, and stands above a covered screen. */
export async function beforeLeavingDialog(message = '请确认是否离开？'): Promise<boolean> {
  const kit = await loadLeavingDialog().catch(() => undefined)
  if (!kit)
    return window.confirm(message) // eslint-disable-line no-alert -- as above
  // The kit takes a layer, though its types don't say so.
  const above = { zIndex: 3001 }
  return kit.showConfirmDialog({ title: '提示', message, closeOnPopstate: false, ...above }).then(() => true, () => false)
}
