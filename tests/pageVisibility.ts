import type { Page } from '@playwright/test'

/** Simulates that the user switches to another app, or returns to the page if `isHidden` is false. */
export function setPageHidden(page: Page, isHidden = true): Promise<void> {
  return page.evaluate((hidden) => {
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  }, isHidden)
}
