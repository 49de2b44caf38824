/**
 * Prevents Firefox from dragging a copy of a picture or link. In other browsers, a style prevents it
 * (`-webkit-user-drag`), because Safari would click nothing after a prevented `dragstart`.
 */
export function preventDragging(): void {
  addEventListener('dragstart', (event) => {
    // Selected text can still be dragged. In a text field, the target is the field, elsewhere it is a text node.
    if (!(event.target instanceof Element) || event.target.matches('input, textarea'))
      return
    event.preventDefault()
    // Otherwise `delayChangeEventsUntilMouseUp`, which is called later, would expect no `mouseup` event after this one.
    event.stopImmediatePropagation()
  }, true)
}
