/** Toasts, alerts and confirm dialogs. Screens call these functions, never those of a UI library. */
export { alert, beforeLeavingDialog, confirm, loadLeavingDialog, questionComes, takeBackQuestions } from './questions'
export { closeComplaints, countPresses, linkNotice, loadMessages, settleComplaints, toast } from './toasts'
