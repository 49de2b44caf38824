/**
 * Waits until the browser is idle, at most 100 ms. Browsers without `requestIdleCallback` wait for the next animation
 * frame instead.
 */
export function waitForBrowserIdle(): Promise<void> {
  const requestCallback = window.requestIdleCallback ?? requestAnimationFrame
  return new Promise<void>(resolve => requestCallback(() => resolve(), { timeout: 100 }))
}
