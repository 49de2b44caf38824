import type { Element } from './readQuestions'
import { vi } from 'vitest'
import { getText } from './readQuestions'

/**
 * Clicks buttons one after the other, and updates the page after each. The names are labels for screen readers, or else
 * the texts of the buttons. Call `vi.useFakeTimers()` before the test.
 */
export async function clickButtons(page: Element, ...names: string[]): Promise<void> {
  for (const name of names) {
    const [button] = page.findAll(element => element.tag === 'button' && (element.attributes.get('aria-label') ?? getText(element)) === name)
    button!.click()
    await vi.advanceTimersByTimeAsync(0)
  }
}
