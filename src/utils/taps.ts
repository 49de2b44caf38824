/**
 * Ignores taps that the user didn't intend: taps on an element that appeared a moment ago, and the second tap of a
 * double tap if the first one has started an action. Clicks from a keyboard or screen reader are never ignored, but a
 * key that is held down clicks only once.
 */

/** In ms. Nobody can see a new element and tap it in this time, so the tap was intended for the previous content. */
const reactionTime = 400

/**
 * Ignores all taps for a moment. Called when a view changes. Elements that stay in the same place, such as the button
 * for the next page, set `pointer-events` themselves and still react.
 */
export const ignoreTapsBriefly = (): Animation => document.body.animate({ pointerEvents: ['none', 'none'] }, reactionTime)

/**
 * Called before the content changes without a tap: while a loading overlay is visible, or when data is updated in the
 * background. Call the returned function after the change. If elements were added or removed, it ignores taps for a
 * moment.
 */
export function ignoreTapsAfterChanges(): () => void {
  const app = document.getElementById('app')!
  let hasChanged = false
  function checkRecords(records: MutationRecord[]) {
    // Direct children of `#app` don't count, because the loading overlay itself is one of them.
    hasChanged ||= records.some(({ target, addedNodes, removedNodes }) =>
      target !== app && [...addedNodes, ...removedNodes].some(node => node instanceof Element))
  }
  const observer = new MutationObserver(checkRecords)
  observer.observe(app, { childList: true, subtree: true })
  return () => {
    checkRecords(observer.takeRecords())
    observer.disconnect()
    if (hasChanged)
      ignoreTapsBriefly()
  }
}

/** Returns whether two taps are a double tap. For a mouse, the browser counts the clicks. For a finger, it doesn't. */
function isDoubleTap(firstTap: PointerEvent, { pointerType, detail: clickCount, timeStamp, clientX, clientY }: PointerEvent) {
  if (pointerType === 'mouse')
    return clickCount > 1
  return timeStamp - firstTap.timeStamp < 500 && Math.hypot(clientX - firstTap.clientX, clientY - firstTap.clientY) < 40
}

/** The latest tap. Undefined if it hit nothing or was ignored. */
let latestTap: PointerEvent | undefined
/** The tap whose action must not be repeated by a double tap. */
let tapWithAction: PointerEvent | undefined

/**
 * Ignores the next tap if it forms a double tap with the latest one. Called by actions that must not run twice, such as
 * sending, adding or deleting.
 */
export const ignoreSecondTapOfDoubleTap = (): void => void (tapWithAction = latestTap)

/** Ignores repeated Enter keys while Enter is held down, and taps that `ignoreSecondTapOfDoubleTap` announced. */
export function preventRepeatedClicks(): void {
  addEventListener('keydown', (event) => {
    // In a multi-line text field, holding Enter down may add several lines.
    if (event.key !== 'Enter' || !event.repeat || event.target instanceof HTMLTextAreaElement)
      return
    event.preventDefault()
    // Otherwise the held key would also confirm a dialog that has just opened.
    event.stopPropagation()
  }, true)
  addEventListener('click', (event) => {
    // `detail` is 0 for clicks from a keyboard or screen reader.
    if (!event.detail)
      return
    const isIgnored = tapWithAction && isDoubleTap(tapWithAction, event)
    tapWithAction = undefined
    latestTap = isIgnored || event.target === document.documentElement ? undefined : event
    if (isIgnored) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }, true)
}
