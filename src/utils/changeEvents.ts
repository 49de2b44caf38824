/**
 * Delays the `change` event of a text field until the user releases the mouse button.
 *
 * When the user types and then presses a button, the text field loses the focus and fires `change`. The new value may
 * change the layout and move the button away from the pointer. Then the browser wouldn't click the button.
 */
export function delayChangeEventsUntilMouseUp(): void {
  let isMouseDown = false
  let changedField: EventTarget | null = null

  // Touches work too, because the browser also sends mouse events for them. Other mouse buttons don't click anything.
  // If the user presses another text field, don't delay: the change may update that field before the user types there.
  addEventListener('mousedown', ({ button, target }) => void (isMouseDown = button === 0 && !(target as Element).matches(':read-write')), true)
  addEventListener('change', (event) => {
    if (!isMouseDown)
      return
    event.stopImmediatePropagation()
    changedField = event.target
  }, true)

  function sendDelayedChange() {
    const field = changedField
    changedField = null
    isMouseDown = false
    field?.dispatchEvent(new Event('change', { bubbles: true }))
  }
  // There is no `mouseup` after the start of a drag or a context menu, or if the button is released outside the window.
  // In the last case, the next key press ends the delay.
  for (const eventName of ['mouseup', 'dragstart', 'contextmenu', 'keydown'])
    addEventListener(eventName, sendDelayedChange, true)
}
