/** Taps that nobody can have meant. A keyboard's and a screen reader's always count, but a key that is held down presses once. */

/** Nobody can have seen what is new on the screen and aimed at it in this time: such a tap was meant for what was there. */
const unseen = 400

/** Called where a view changes. What stays in its place then, such as the way to the next page, takes taps by its own `pointer-events`. */
export const ignoreTaps = () => document.body.animate({ pointerEvents: ['none', 'none'] }, unseen)

/** Called where the page is covered, or where news come by themselves. The result ends that: if something has come or gone there meanwhile, that is new as well. */
export function noteChanges() {
  const app = document.getElementById('app')!
  let changed = false
  function note(records: MutationRecord[]) {
    // What covers the page stands beside the screen.
    changed ||= records.some(({ target, addedNodes, removedNodes }) =>
      target !== app && [...addedNodes, ...removedNodes].some(node => node instanceof Element))
  }
  const observer = new MutationObserver(note)
  observer.observe(app, { childList: true, subtree: true })
  return () => {
    note(observer.takeRecords())
    observer.disconnect()
    if (changed)
      ignoreTaps()
  }
}

/** Of a mouse the browser knows itself. Two taps of a finger on one spot belong together. */
function isDoubled(first: PointerEvent, { pointerType, detail, timeStamp, clientX, clientY }: PointerEvent) {
  if (pointerType === 'mouse')
    return detail > 1
  return timeStamp - first.timeStamp < 500 && Math.hypot(clientX - first.clientX, clientY - first.clientY) < 40
}

/** The latest tap, if it was heard: one that hit nothing, or was passed over, counts for no other. */
let latest: PointerEvent | undefined
let done: PointerEvent | undefined

/** What the latest tap does, such as sending, adding or taking away, isn't done again by the second half of a double tap. */
export const onlyOnce = () => void (done = latest)

export function followTaps() {
  addEventListener('keydown', (event) => {
    // In a text it makes one line after the other.
    if (event.key !== 'Enter' || !event.repeat || event.target instanceof HTMLTextAreaElement)
      return
    event.preventDefault()
    // A question that has just come would take it for an answer.
    event.stopPropagation()
  }, true)
  addEventListener('click', (event) => {
    if (!event.detail)
      return
    const passes = done && isDoubled(done, event)
    done = undefined
    latest = passes || event.target === document.documentElement ? undefined : event
    if (passes) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }, true)
}
