import { Lifetime } from '@/utils/lifetime'

const tick = 150
const hurryAfter = 2000
/** A mouse that is let go sooner has clicked. */
const click = 200
/** A finger that has rested this long isn't setting out on a slow swipe. */
const rest = 500
/** How far, in px, a finger strays while it rests. */
const slip = 10

/**
 * Listeners for a button that repeats its step while it is held, and hurries after two seconds. A finger or a mouse
 * that moves away ends the repeating; a finger that swipes the page from here hasn't meant the button at all.
 */
export function repeatClick(life: Lifetime, step: () => void) {
  let press = new Lifetime(life)
  let touched = false

  function begin() {
    press.end()
    const start = performance.now()
    return { mine: press = new Lifetime(life), held: () => performance.now() - start }
  }

  function repeat({ mine, held }: ReturnType<typeof begin>) {
    mine.every(tick, () => {
      step()
      if (held() < hurryAfter)
        return
      const hurry = (held() + 333) / 333
      for (let more = 0; more < hurry; more++)
        life.after(333 / hurry, step)
    })
  }

  return {
    mousedown(event: MouseEvent) {
      // After a touch the browser plays a mouse as well.
      if (event.button !== 0 || touched)
        return
      const { mine, held } = begin()
      repeat({ mine, held })
      window.addEventListener('mousemove', () => mine.end(), { signal: mine.signal })
      // Heard after a slip too: a click by an unsteady hand is still a click.
      window.addEventListener('mouseup', () => {
        mine.end()
        if (held() < click)
          step()
      }, { once: true, signal: life.signal })
    },
    touchstart(event: TouchEvent) {
      if (event.target !== event.currentTarget)
        return
      event.stopPropagation()
      touched = true
      const { mine, held } = begin()
      const from = event.changedTouches[0]!
      mine.after(rest - tick, () => repeat({ mine, held }))
      window.addEventListener('touchmove', ({ changedTouches: [to] }) => {
        if (Math.hypot(to!.clientX - from.clientX, to!.clientY - from.clientY) > slip)
          mine.end()
      }, { signal: mine.signal, passive: true })
      // The system has taken the finger, as for scrolling.
      window.addEventListener('touchcancel', () => mine.end(), { signal: mine.signal })
      window.addEventListener('touchend', () => {
        mine.end()
        if (held() < rest)
          step()
      }, { signal: mine.signal })
    },
  }
}
