/** Taps that nobody can have meant. A keyboard's and a screen reader's always count. */

/** Nobody can have seen what is new on the screen and aimed at it in this time: such a tap was meant for what was there. */
const unseen = 400

/** Called where the screen is uncovered or its view changes, so that no list and no button needs it. */
export const ignoreTaps = () => document.body.animate({ pointerEvents: ['none', 'none'] }, unseen)

/** Made to be tapped again and again: ticks and choices, the controls of a form, page switchers, games. Keypads, steppers and beads don't wait for a click. */
const tireless = '[aria-pressed], [aria-checked], [role=group], nav, .el-pagination, .canvasGame > button'

/** Two taps of a finger on one spot belong together. Of a mouse the browser knows better. */
const doubleTap = { ms: 500, px: 40 }

/** From now on the second tap of a double tap does nothing. */
export function ignoreSecondTaps() {
  let byFinger = false
  let last = { timeStamp: -Infinity, clientX: 0, clientY: 0 }

  addEventListener('pointerdown', ({ pointerType }) => byFinger = pointerType === 'touch', true)
  addEventListener('click', (event) => {
    if (!event.detail)
      return
    const { timeStamp, clientX, clientY } = event
    const isClose = timeStamp - last.timeStamp < doubleTap.ms && Math.hypot(clientX - last.clientX, clientY - last.clientY) < doubleTap.px
    last = { timeStamp, clientX, clientY }
    if ((event.detail === 1 && !(byFinger && isClose)) || !(event.target as Element).closest('button, a') || (event.target as Element).closest(tireless))
      return
    event.preventDefault()
    event.stopImmediatePropagation()
  }, true)
}
