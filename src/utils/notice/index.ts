/** Toasts, alerts and confirm dialogs. Screens call these functions, never those of a UI library. */
export { alert, beforeLeavingDialog, cancelDialogs, confirm, isDialogLoading, preloadLeavingDialog } from './dialogs'
export { closeWarnings, closeWarningsAndErrors, preloadToasts, showLinkNotice, startCountingUserInputs, toast } from './toasts'
