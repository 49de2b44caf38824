import type { VNode } from 'vue'
import { render } from 'vue'

/**
 * Renders a component as the first child of `parent`, calls `measure` with its element, and removes it again. Returns
 * the result of `measure`. The user never sees the component, because the browser draws nothing in between.
 *
 * The component is rendered outside the application, so it can't use the router or values from `provide`.
 */
export function measureComponent(component: VNode, parent: HTMLElement, measure: (element: HTMLElement) => number): number {
  const container = document.createElement('div')
  render(component, container)
  const element = container.firstElementChild as HTMLElement
  parent.prepend(element)
  const result = measure(element)
  render(null, container)
  return result
}
