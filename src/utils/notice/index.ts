/** What the program says to its user outside of a screen. Screens call these, never a control kit. */
export { alert, beforeLeavingDialog, confirm, loadLeavingDialog, questionComes, takeBackQuestions } from './questions'
export { closeComplaints, countPresses, linkNotice, loadMessages, settleComplaints, toast } from './toasts'
