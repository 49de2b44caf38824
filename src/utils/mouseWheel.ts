/** In px. One notch of a mouse wheel is usually 100 px, or 50 px if the browser shows the page at 200 %. */
export const minNotchDistance = 40

/**
 * Returns a `wheel` listener that calls `scroll` once for each notch of a mouse wheel, with the distance in px. The
 * short distances that a touchpad sends are added up first.
 */
export function createWheelListener(scroll: (distance: number, event: WheelEvent) => void): (event: WheelEvent) => void {
  let distance = 0
  return (event) => {
    // With the Ctrl key, the browser zooms the page.
    if (event.ctrlKey)
      return
    event.preventDefault()
    distance += event.deltaX + event.deltaY
    if (Math.abs(distance) < minNotchDistance)
      return
    scroll(distance, event)
    distance = 0
  }
}
