import type { Page } from '@playwright/test'

/** Puts the device away, or takes it up again. */
export function putAway(page: Page, away = true) {
  return page.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, away)
}
