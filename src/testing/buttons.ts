/** Finds and clicks the buttons of a mounted component. */
import type { DOMWrapper, VueWrapper } from '@vue/test-utils'
import { flushPromises } from '@vue/test-utils'

/** Returns the first button with this name: its label for screen readers, or else its text. */
export function findButton(page: VueWrapper, name: string): DOMWrapper<HTMLButtonElement> | undefined {
  return page.findAll('button').find(button => (button.attributes('aria-label') ?? button.text()) === name)
}

/** Clicks buttons with the mouse, one after the other, and updates the page after each. */
export async function clickButtons(page: VueWrapper, ...names: string[]): Promise<void> {
  for (const name of names) {
    const button = findButton(page, name)
    if (!button || button.element.disabled)
      throw new Error(`The button "${name}" is missing or disabled`)
    for (const eventName of ['pointerdown', 'pointerup', 'click'])
      void button.trigger(eventName, { pointerType: 'mouse', detail: 1 })
    await flushPromises()
  }
}
