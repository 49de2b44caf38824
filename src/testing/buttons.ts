import type { Element } from './readQuestions'
import { vi } from 'vitest'

/** Clicks buttons one after the other, and updates the page after each. Call `vi.useFakeTimers()` before the test. */
export async function clickButtons(page: Element, ...names: string[]): Promise<void> {
  for (const name of names) {
    page.findButton(name)!.click()
    await vi.advanceTimersByTimeAsync(0)
  }
}
