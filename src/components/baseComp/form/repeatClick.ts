import { Lifetime } from '@/utils/lifetime'

/** Time between two steps in ms. */
const repeatInterval = 150
/** In ms. After this time, the steps become faster. */
const fastAfter = 2000
/** In ms. While the steps are fast, each interval gets one more extra step for every 333 ms of the press. */
const accelerationTime = 333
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

/** One press of the button. It ends when the button is released, or when the mouse or the finger moves. */
class Press {
  /** Ends with the press. `buttonLifetime` only ends when the button is removed from the page. */
  readonly lifetime: Lifetime
  /** Whether `repeatStep` has already made a step. */
  hasRepeated = false
  readonly #startTime = performance.now()

  constructor(readonly buttonLifetime: Lifetime, readonly step: () => void) {
    this.lifetime = new Lifetime(buttonLifetime)
  }

  /** In ms. */
  get duration(): number {
    return performance.now() - this.#startTime
  }

  end() {
    this.lifetime.end()
  }

  /** Repeats the step until the press ends. */
  repeatStep() {
    this.lifetime.runEvery(repeatInterval, () => {
      this.hasRepeated = true
      this.step()
      if (this.duration >= fastAfter)
        this.#makeExtraSteps()
    })
  }

  /**
   * Makes extra steps, more of them the longer the press lasts: 8 after 2.1 s, 11 after 3 s. They all follow together,
   * less than 50 ms after the regular step, even if the press ends before.
   */
  #makeExtraSteps() {
    const speed = (this.duration + accelerationTime) / accelerationTime
    const extraSteps = Math.ceil(speed)
    const delay = accelerationTime / speed
    for (let count = 0; count < extraSteps; count++)
      this.buttonLifetime.runAfter(delay, this.step)
  }
}

/**
 * Repeats the step until the mouse moves or the button is released. A press that ends before the first repeated step
 * is a click. If the mouse has moved, the press must also be shorter than `holdTime`.
 */
function followMouse(press: Press) {
  press.repeatStep()
  window.addEventListener('mousemove', () => press.end(), { signal: press.lifetime.signal })
  // Moving the mouse ends the press, but not this listener, because a click with an unsteady hand still counts.
  window.addEventListener('mouseup', () => {
    press.end()
    if (!press.hasRepeated && press.duration < holdTime)
      press.step()
  }, { once: true, signal: press.buttonLifetime.signal })
}

/**
 * Makes the first repeated step after `holdTime`. A touch that ends before is a tap. If the finger swipes, the press
 * and all its listeners end, so a swipe is never a tap.
 */
function followFinger(press: Press, start: Touch) {
  const { signal } = press.lifetime
  press.lifetime.runAfter(holdTime - repeatInterval, () => press.repeatStep())
  /** Adds a listener for the finger on the button. It ignores other fingers and a resting palm. */
  const addFingerListener = (eventName: 'touchmove' | 'touchcancel' | 'touchend', handle: (finger: Touch) => void) =>
    window.addEventListener(eventName, ({ changedTouches }) => {
      const finger = [...changedTouches].find(({ identifier }) => identifier === start.identifier)
      if (finger)
        handle(finger)
    }, { signal, passive: true })
  addFingerListener('touchmove', ({ clientX, clientY }) => {
    if (Math.hypot(clientX - start.clientX, clientY - start.clientY) > maxFingerMovement)
      press.end()
  })
  // The browser now uses the touch for something else, for example to scroll the page.
  addFingerListener('touchcancel', () => press.end())
  addFingerListener('touchend', () => {
    press.end()
    if (!press.hasRepeated)
      press.step()
  })
}

/**
 * Returns event listeners for a button that repeats `step` while the user holds the button. After two seconds, the
 * steps become faster. A click or a tap is one step.
 *
 * The steps end when the mouse or the finger moves. A swipe that starts on the button causes no step, unless the user
 * has held the button before.
 */
export function repeatClick(life: Lifetime, step: () => void): HoldToRepeatListeners {
  let latestPress: Press | undefined
  // After a touch, mouse events are ignored, because the browser simulates them. They count again after the
  // `pointerdown` event of a mouse or a pen. A pen that also sends touch events sends them after this event.
  let isAfterTouch = false

  function startPress(): Press {
    latestPress?.end()
    latestPress = new Press(life, step)
    return latestPress
  }

  return {
    pointerdown({ pointerType }) {
      if (pointerType !== 'touch')
        isAfterTouch = false
    },
    mousedown({ button }) {
      if (button === 0 && !isAfterTouch)
        followMouse(startPress())
    },
    touchstart(event) {
      if (event.target !== event.currentTarget)
        return
      event.stopPropagation()
      isAfterTouch = true
      followFinger(startPress(), event.changedTouches[0]!)
    },
  }
}
