/**
 * Waits until the browser is idle, at most 100 ms. Browsers that can't report this wait for the next animation frame.
 */
export function waitForBrowserIdle(): Promise<void> {
  const requestCallback = window.requestIdleCallback ?? requestAnimationFrame
  return new Promise<void>(resolve => requestCallback(() => resolve(), { timeout: 100 }))
}
