import { Lifetime } from '@/utils/lifetime'

const tick = 150
/** A press that ends sooner is a tap. */
const tap = 200
const hurryAfter = 2000

/**
 * Listeners for a button that repeats its step while it is held, and hurries after two seconds. A finger or a mouse
 * that moves away ends the repeating.
 */
export function repeatClick(life: Lifetime, step: () => void) {
  let repeating = new Lifetime(life)
  let touched = false

  function press(release: string, ...strays: string[]) {
    const start = performance.now()
    const held = () => performance.now() - start
    repeating.end()
    const mine = repeating = new Lifetime(life)

    mine.every(tick, () => {
      step()
      if (held() < hurryAfter)
        return
      const hurry = (held() + 333) / 333
      for (let more = 0; more < hurry; more++)
        life.after(333 / hurry, step)
    })
    for (const stray of strays)
      window.addEventListener(stray, () => mine.end(), { signal: mine.signal })
    // Heard after a stray too: a tap by an unsteady hand is still a tap.
    window.addEventListener(release, () => {
      mine.end()
      if (held() < tap)
        step()
    }, { once: true, signal: life.signal })
  }

  return {
    mousedown(event: MouseEvent) {
      // After a touch the browser plays a mouse as well.
      if (event.button === 0 && !touched)
        press('mouseup', 'mousemove')
    },
    touchstart(event: TouchEvent) {
      if (event.target !== event.currentTarget)
        return
      event.stopPropagation()
      touched = true
      press('touchend', 'touchmove', 'touchcancel')
    },
  }
}
