/**
 * A press leaves the field where somebody was typing, and what was typed may move the page. The browser clicks only what
 * still lies there when the press ends; so the field tells of its change no sooner than that, just before the click.
 */
export function followPresses() {
  let isPressed = false
  let left: EventTarget | null = null

  // After a touch the browser plays a mouse. Other buttons than the first click nothing, and a field that is pressed is
  // typed in at once: what stands there has to have changed before.
  addEventListener('mousedown', ({ button, target }) => void (isPressed = button === 0 && !(target as Element).matches(':read-write')), true)
  addEventListener('change', (event) => {
    if (!isPressed)
      return
    event.stopImmediatePropagation()
    left = event.target
  }, true)

  function end() {
    const field = left
    left = null
    isPressed = false
    field?.dispatchEvent(new Event('change', { bubbles: true }))
  }
  // A press that drags something away, or opens a menu, has no other end; and whoever types again has let go somewhere else.
  for (const type of ['mouseup', 'dragstart', 'contextmenu', 'keydown'])
    addEventListener(type, end, true)
}
