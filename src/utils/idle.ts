/** Settles once the page has nothing better to do, or a moment later where it never rests. */
export function idle() {
  const when = window.requestIdleCallback ?? requestAnimationFrame
  return new Promise<void>(resolve => when(() => resolve(), { timeout: 100 }))
}
