import { Lifetime } from '@/utils/lifetime'

const tick = 150
const hurryAfter = 2000
/** Who lets go sooner has clicked or tapped; a finger that has rested this long isn't setting out on a slow swipe. */
const rest = 500
/** How far, in px, a finger strays while it rests. */
const slip = 10

/**
 * Listeners for a button that repeats its step while it is held, and hurries after two seconds. A click is one step,
 * be it quick or slow. A finger or a mouse that moves away ends the repeating; a finger that swipes the page from here
 * hasn't meant the button at all.
 */
export function repeatClick(life: Lifetime, step: () => void) {
  let press = new Lifetime(life)
  let touched = false

  function begin() {
    press.end()
    const start = performance.now()
    return { mine: press = new Lifetime(life), held: () => performance.now() - start, stepped: false }
  }

  function repeat(hold: ReturnType<typeof begin>) {
    const { mine, held } = hold
    mine.every(tick, () => {
      hold.stepped = true
      step()
      if (held() < hurryAfter)
        return
      const hurry = (held() + 333) / 333
      for (let more = 0; more < hurry; more++)
        life.after(333 / hurry, step)
    })
  }

  return {
    // After a touch the browser plays a mouse as well. A real one comes as a pointer of its own.
    pointerdown({ pointerType }: PointerEvent) {
      if (pointerType === 'mouse')
        touched = false
    },
    mousedown(event: MouseEvent) {
      if (event.button !== 0 || touched)
        return
      const hold = begin()
      const { mine, held } = hold
      repeat(hold)
      window.addEventListener('mousemove', () => mine.end(), { signal: mine.signal })
      // Heard after a slip too: a click by an unsteady hand is still a click.
      window.addEventListener('mouseup', () => {
        mine.end()
        if (!hold.stepped && held() < rest)
          step()
      }, { once: true, signal: life.signal })
    },
    touchstart(event: TouchEvent) {
      if (event.target !== event.currentTarget)
        return
      event.stopPropagation()
      touched = true
      const hold = begin()
      const { mine } = hold
      const from = event.changedTouches[0]!
      mine.after(rest - tick, () => repeat(hold))
      window.addEventListener('touchmove', ({ changedTouches: [to] }) => {
        if (Math.hypot(to!.clientX - from.clientX, to!.clientY - from.clientY) > slip)
          mine.end()
      }, { signal: mine.signal, passive: true })
      // The system has taken the finger, as for scrolling.
      window.addEventListener('touchcancel', () => mine.end(), { signal: mine.signal })
      window.addEventListener('touchend', () => {
        mine.end()
        if (!hold.stepped)
          step()
      }, { signal: mine.signal })
    },
  }
}
