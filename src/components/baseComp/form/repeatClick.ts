import { Lifetime } from '@/utils/lifetime'

/** Time between two steps in ms. */
const repeatInterval = 150
/** In ms. After this time, the steps become faster. */
const fastAfter = 2000
/**
 * In ms. A shorter press is a click or a tap. For a finger, the repeated steps begin only after this time, because a
 * shorter touch may be the start of a slow swipe.
 */
const holdTime = 500
/** In px. A finger that moves further is swiping. */
const maxFingerMovement = 10

interface HoldToRepeatListeners {
  pointerdown: (event: PointerEvent) => void
  mousedown: (event: MouseEvent) => void
  touchstart: (event: TouchEvent) => void
}

/**
 * Returns event listeners for a button that repeats `step` while the user holds the button. After two seconds, the
 * steps become faster. A click or a tap is one step.
 *
 * The steps end when the mouse or the finger moves. A swipe that starts on the button causes no step, unless the user
 * has held the button before.
 */
export function repeatClick(life: Lifetime, step: () => void): HoldToRepeatListeners {
  let currentPress = new Lifetime(life)
  let isAfterTouch = false

  function startPress() {
    currentPress.end()
    const start = performance.now()
    return { pressLifetime: currentPress = new Lifetime(life), getPressTime: () => performance.now() - start, hasStepped: false }
  }

  function repeat(press: ReturnType<typeof startPress>) {
    const { pressLifetime, getPressTime } = press
    pressLifetime.runEvery(repeatInterval, () => {
      press.hasStepped = true
      step()
      if (getPressTime() < fastAfter)
        return
      const extraSteps = (getPressTime() + 333) / 333
      for (let count = 0; count < extraSteps; count++)
        life.runAfter(333 / extraSteps, step)
    })
  }

  return {
    // After a touch, mouse events are ignored, because the browser simulates them. They count again after the
    // `pointerdown` event of a real mouse.
    pointerdown({ pointerType }: PointerEvent) {
      if (pointerType === 'mouse')
        isAfterTouch = false
    },
    mousedown(event: MouseEvent) {
      if (event.button !== 0 || isAfterTouch)
        return
      const press = startPress()
      const { pressLifetime, getPressTime } = press
      repeat(press)
      window.addEventListener('mousemove', () => pressLifetime.end(), { signal: pressLifetime.signal })
      // This listener stays when the mouse moves, because a click with an unsteady hand still counts.
      window.addEventListener('mouseup', () => {
        pressLifetime.end()
        if (!press.hasStepped && getPressTime() < holdTime)
          step()
      }, { once: true, signal: life.signal })
    },
    touchstart(event: TouchEvent) {
      if (event.target !== event.currentTarget)
        return
      event.stopPropagation()
      isAfterTouch = true
      const press = startPress()
      const { pressLifetime } = press
      const start = event.changedTouches[0]!
      pressLifetime.runAfter(holdTime - repeatInterval, () => repeat(press))
      window.addEventListener('touchmove', ({ changedTouches: [position] }) => {
        if (Math.hypot(position!.clientX - start.clientX, position!.clientY - start.clientY) > maxFingerMovement)
          pressLifetime.end()
      }, { signal: pressLifetime.signal, passive: true })
      // The browser now uses the touch for something else, for example to scroll the page.
      window.addEventListener('touchcancel', () => pressLifetime.end(), { signal: pressLifetime.signal })
      window.addEventListener('touchend', () => {
        pressLifetime.end()
        if (!press.hasStepped)
          step()
      }, { signal: pressLifetime.signal })
    },
  }
}
