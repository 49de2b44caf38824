/** What waits for an answer. One question at a time: the next one comes when the one on show is over. */
import { nextTick, ref } from 'vue'
import { cover } from '../covers'
import { lay } from '../layers'
import { Lifetime } from '../lifetime'

/** What takes back each question on show. */
const questions = new Set<() => void>()
/** A question is about the screen that it stands on, and goes with it. */
export const takeBackQuestions = () => questions.forEach(takeBack => takeBack())

/** Its kit is being fetched. The page can be used meanwhile. */
export const questionComes = ref(false)
/** Whoever asks for something else meanwhile isn't asked this any more. */
let forget: () => unknown = () => {}
/** Settles when the one on show, or the last of those that wait for it, is over: a kit closes all of its own together. */
let turn: Promise<unknown> = Promise.resolve()

/**
 * Shows a question of one of the kits. The phone's back key takes it back, and so does whoever leads to another screen:
 * then there is no answer. The kits tell nobody of that.
 */
async function ask<Kit, Answer>(loading: Promise<Kit | undefined>, show: (kit?: Kit) => Answer | Promise<Answer>, close: (kit: Kit) => void, mustBeRead = false): Promise<Answer | undefined> {
  const life = new Lifetime()
  const takeBack = () => life.end()
  const takenBack = new Promise<undefined>(resolve => life.own(() => resolve(undefined)))
  /** Until it is on show. */
  const coming = new Lifetime(life)
  if (!mustBeRead) {
    forget()
    forget = () => coming.ended || takeBack()
  }
  questions.add(takeBack)
  life.own(() => questions.delete(takeBack))
  const before = turn
  turn = Promise.all([before, takenBack])

  async function pose() {
    await life.of(before)
    life.own(lay({ back: takeBack }))
    questionComes.value = true
    coming.own(() => questionComes.value = false)
    const kit = await life.of(loading)
    coming.end()
    const uncover = cover()
    // By then the kit has given the focus back to nobody.
    life.own(() => void nextTick(uncover))
    const answered = life.own(() => kit && close(kit))
    const answer = await show(kit)
    answered()
    return answer
  }
  const answer = await Promise.race([pose(), takenBack])
  life.end()
  return answer
}

const loadBoxes = () => import('./messageBox').catch(() => undefined)
type Boxes = typeof import('./messageBox')
const closeBox = ({ ElMessageBox }: Boxes) => ElMessageBox.close()

/** A question with two answers: true for the first, false for the second, nothing for whoever closes it. */
export function confirm(message: string, { title, ok, cancel }: { title: string, ok: string, cancel: string }): Promise<boolean | undefined> {
  return ask(loadBoxes(), kit => kit
    ? kit.ElMessageBox.confirm(message, title, { type: 'warning', confirmButtonText: ok, cancelButtonText: cancel, distinguishCancelAndClose: true }).then(() => true, how => how === 'cancel' ? false : undefined)
    // The browser's own box knows the first answer only.
    : window.confirm(`${message}\n${ok}？`) || undefined, // eslint-disable-line no-alert -- as above
  closeBox)
}

/** A message that waits to be read. */
export async function alert(message: string, title = '提示') {
  await ask(loadBoxes(), kit => kit
    ? kit.ElMessageBox.alert(message, title, { confirmButtonText: '确定' }).then(() => {}, () => {})
    : window.alert(message), // eslint-disable-line no-alert -- as above
  closeBox, true)
}

/** Whoever can't be kept waiting for the question fetches it before. */
export const loadLeavingDialog = () => import('./phoneDialog')

/** The phone-style question before something on show is left. It stands above a covered screen. */
export async function beforeLeavingDialog(message = '请确认是否离开？'): Promise<boolean> {
  // The kit takes a layer, though its types don't say so.
  const above = { zIndex: 3001 }
  return !!await ask(loadLeavingDialog().catch(() => undefined), kit => kit
    ? kit.showConfirmDialog({ title: '提示', message, closeOnPopstate: false, ...above }).then(() => true, () => false)
    : window.confirm(message), // eslint-disable-line no-alert -- as above
  kit => kit.closeDialog())
}
