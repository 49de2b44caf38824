/** Alerts and confirm dialogs. Only one of them is visible at a time. The next one opens after it is closed. */
/* eslint-disable no-alert -- the browser's own dialogs are used if the UI library can't be loaded */
import { nextTick, ref } from 'vue'
import { pushLayer } from '../layers'
import { Lifetime } from '../lifetime'
import { blockPageBehindModal } from '../modals'

/** For each visible or waiting dialog, a function that cancels it. */
const cancelFunctions = new Set<() => void>()
/** Cancels all alerts and confirm dialogs. Called when the user leaves the screen or view that they belong to. */
export const cancelDialogs = (): void => cancelFunctions.forEach(cancel => cancel())

/** True while the code of a dialog is loading. The page can still be used during this time. */
export const isDialogLoading = ref(false)
/** Cancels the latest confirm dialog if it isn't visible yet. Called when another confirm dialog is requested. */
let cancelWaitingDialog = () => {}
/** Resolves when the visible dialog and all waiting dialogs are closed. */
let allDialogsClosed: Promise<unknown> = Promise.resolve()

interface Dialog<Library, Answer> {
  /** The UI library. Undefined if its code couldn't be loaded. */
  loadingLibrary: Promise<Library | undefined>
  show: (library: Library) => Promise<Answer>
  /** Shows the browser's own dialog instead. Called if the UI library couldn't be loaded. */
  showFallback: () => Answer
  close: (library: Library) => void
  /** True if a confirm dialog that is requested later must not cancel this dialog. */
  mustBeRead?: boolean
}

/**
 * Opens a dialog of a UI library and returns the answer. Returns undefined if the dialog is cancelled, because the user
 * has pressed the phone's back button or has navigated to another screen. The promise of the UI library never resolves
 * in this case.
 *
 * A dialog that isn't visible yet is also cancelled when a confirm dialog is requested, unless `mustBeRead` is true.
 */
async function openDialog<Library, Answer>(dialog: Dialog<Library, Answer>): Promise<Answer | undefined> {
  const dialogLife = new Lifetime()
  const cancel = () => dialogLife.end()
  const cancelled = new Promise<undefined>(resolve => dialogLife.onEnd(() => resolve(undefined)))
  /** Ends when the dialog becomes visible. */
  const waitingLife = new Lifetime(dialogLife)
  if (!dialog.mustBeRead) {
    cancelWaitingDialog()
    cancelWaitingDialog = () => {
      if (!waitingLife.hasEnded)
        cancel()
    }
  }
  cancelFunctions.add(cancel)
  dialogLife.onEnd(() => cancelFunctions.delete(cancel))
  // Open only one dialog at a time, because the UI library's `close` function closes all its dialogs.
  const earlierDialogsClosed = allDialogsClosed
  allDialogsClosed = Promise.all([earlierDialogsClosed, cancelled])

  const answered = showAfterEarlierDialogs(dialog, earlierDialogsClosed, dialogLife, waitingLife)
  const answer = await Promise.race([answered, cancelled])
  dialogLife.end()
  return answer
}

/** Shows a dialog when the earlier ones are closed and its code is loaded. Ends `waitingLife` when it is visible. */
async function showAfterEarlierDialogs<Library, Answer>(
  dialog: Dialog<Library, Answer>,
  earlierDialogsClosed: Promise<unknown>,
  dialogLife: Lifetime,
  waitingLife: Lifetime,
): Promise<Answer> {
  await dialogLife.unlessEnded(earlierDialogsClosed)
  dialogLife.onEnd(pushLayer({ onBackButton: () => dialogLife.end() }))
  isDialogLoading.value = true
  waitingLife.onEnd(() => isDialogLoading.value = false)
  const library = await dialogLife.unlessEnded(dialog.loadingLibrary)
  waitingLife.end()
  const unblockPage = blockPageBehindModal()
  // Restore the focus one tick later, because the UI library removes the focus when it closes the dialog.
  dialogLife.onEnd(() => void nextTick(unblockPage))
  const removeCloseCallback = dialogLife.onEnd(() => library && dialog.close(library))
  const answer = await (library ? dialog.show(library) : dialog.showFallback())
  removeCloseCallback()
  return answer
}

type MessageBoxModule = typeof import('./messageBox')
const loadMessageBox = () => import('./messageBox').catch(() => undefined)
const closeMessageBox = ({ ElMessageBox }: MessageBoxModule) => ElMessageBox.close()

/**
 * Shows a dialog with two buttons. Returns true for `ok`, false for `cancel`, and undefined if it is closed otherwise.
 */
export function confirm(message: string, { title, ok, cancel }: { title: string, ok: string, cancel: string }): Promise<boolean | undefined> {
  return openDialog({
    loadingLibrary: loadMessageBox(),
    show({ ElMessageBox }) {
      const buttons = { confirmButtonText: ok, cancelButtonText: cancel, distinguishCancelAndClose: true }
      return ElMessageBox.confirm(message, title, { type: 'warning', ...buttons })
        .then(() => true, action => action === 'cancel' ? false : undefined)
    },
    // The browser's own dialog can't distinguish "cancel" from "close", so both return undefined.
    showFallback: () => window.confirm(`${message}\n${ok}？`) || undefined,
    close: closeMessageBox,
  })
}

/** Shows a message in a dialog, and waits until the user closes it. */
export async function alert(message: string, title = '提示'): Promise<void> {
  await openDialog({
    loadingLibrary: loadMessageBox(),
    show: ({ ElMessageBox }) => ElMessageBox.alert(message, title, { confirmButtonText: '确定' }).then(() => {}, () => {}),
    showFallback: () => window.alert(message),
    close: closeMessageBox,
    mustBeRead: true,
  })
}

/** Loads the code of `beforeLeavingDialog` early, so that the dialog later opens without delay. */
export const preloadLeavingDialog = (): Promise<typeof import('./phoneDialog')> => import('./phoneDialog')

/**
 * Shows a confirm dialog in phone style, and returns whether the user confirms. The default message asks whether the
 * user wants to leave.
 */
export async function beforeLeavingDialog(message = '请确认是否离开？'): Promise<boolean> {
  // The UI library accepts these options, although its types don't include them.
  const untypedOptions = {
    // Above the loading overlay.
    'zIndex': 3001,
    // The UI library uses the title as if it were the id of an element, so screen readers would find no name.
    'aria-labelledby': undefined,
    'aria-label': message,
  }
  const isConfirmed = await openDialog({
    loadingLibrary: preloadLeavingDialog().catch(() => undefined),
    show: library => library.showConfirmDialog({ title: '提示', message, closeOnPopstate: false, ...untypedOptions })
      .then(() => true, () => false),
    showFallback: () => window.confirm(message),
    close: library => library.closeDialog(),
  })
  return !!isConfirmed
}
