/** Settles once the page has nothing better to do. */
export function idle() {
  return new Promise<void>(resolve => (window.requestIdleCallback ?? requestAnimationFrame)(() => resolve()))
}
