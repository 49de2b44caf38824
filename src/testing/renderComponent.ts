/**
 * Renders Vue components in unit tests, without a browser. There is no layout, so every element has the same size.
 * Tests that need a real browser are in the folder `tests`.
 */
import type { Component } from 'vue'
import { createPinia } from 'pinia'
import { vi } from 'vitest'
import { createRenderer } from 'vue'
import { Lifetime } from '@/utils/lifetime'

type EventListener = (event: object) => void

class Element {
  parent?: Element
  children: Element[] = []
  style = {}
  readonly attributes = new Map<string, unknown>()
  /** Event listeners by attribute name, such as "onClick". */
  readonly listeners = new Map<string, EventListener | EventListener[]>()
  clientWidth = 1000
  clientHeight = 500
  offsetWidth = 1000
  offsetHeight = 500
  constructor(readonly tag = '', public text = '') {}

  /** Without this name, `useTemplateRef` would mistake the element for a plain object and make it read-only. */
  get [Symbol.toStringTag]() {
    return 'HTMLElement'
  }

  animate() {
    return { cancel() {}, pause() {}, play() {} }
  }

  focus() {}

  /**
   * Clicks the element with the mouse. A disabled button ignores the click, as in a browser. The events don't reach the
   * parent elements, so click the element that has the listener.
   */
  click() {
    if (this.attributes.get('disabled'))
      return
    for (const type of ['pointerdown', 'pointerup', 'click']) {
      const event = { type, button: 0, detail: 1, pointerType: 'mouse', currentTarget: this }
      for (const listener of [this.listeners.get(`on${type[0]!.toUpperCase()}${type.slice(1)}`) ?? []].flat())
        listener(event)
    }
  }

  get textContent(): string {
    return this.text + this.children.map(child => child.textContent).join('')
  }

  /** The element and its descendants as text, with all attributes. Tests compare it to detect any visible change. */
  get markup(): string {
    const attributes = [...this.attributes].map(([name, value]) => `${name}=${typeof value === 'object' ? JSON.stringify(value) : value}`)
    return `<${[this.tag, ...attributes].join(' ')}>${this.text}${this.children.map(({ markup: text }) => text).join('')}`
  }

  /** Returns the first descendant with this tag name. */
  findByTag(tag: string): Element | undefined {
    for (const child of this.children) {
      const found = child.tag === tag ? child : child.findByTag(tag)
      if (found)
        return found
    }
  }

  /** Returns the first button with this name: its label for screen readers, or else its text. */
  findButton(name: string): Element | undefined {
    return this.findAll(({ tag, attributes, textContent }) => tag === 'button' && (attributes.get('aria-label') ?? textContent.trim()) === name)[0]
  }

  /** Returns all descendants for which `isMatch` returns true. */
  findAll(isMatch: (element: Element) => boolean): Element[] {
    return this.children.flatMap(child => [...isMatch(child) ? [child] : [], ...child.findAll(isMatch)])
  }

  remove() {
    const siblings = this.parent?.children ?? []
    siblings.splice(siblings.indexOf(this), this.parent ? 1 : 0)
  }
}

const { createApp } = createRenderer<Element, Element>({
  createElement: tag => new Element(tag),
  createText: text => new Element('', text),
  createComment: () => new Element(),
  setText: (element, text) => void (element.text = text),
  setElementText: (element, text) => void (element.children = [new Element('', text)]),
  insert(child, parent, before) {
    child.remove()
    child.parent = parent
    parent.children.splice(before ? parent.children.indexOf(before) : parent.children.length, 0, child)
  },
  remove: element => element.remove(),
  parentNode: element => element.parent ?? null,
  nextSibling: element => element.parent?.children[element.parent.children.indexOf(element) + 1] ?? null,
  patchProp: (element, name, _, value) => (name.startsWith('on') ? element.listeners : element.attributes).set(name, value),
})

/** Replaces the global objects of a browser, such as `localStorage`. Call this function before `vi.useFakeTimers()`. */
export function stubBrowserGlobals(): void {
  const storedValues = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storedValues.get(key) ?? null,
    setItem: (key: string, value: string) => storedValues.set(key, value),
    removeItem: (key: string) => storedValues.delete(key),
  })
  vi.stubGlobal('document', {})
  // These tests never press a key, so listeners aren't needed.
  vi.stubGlobal('addEventListener', () => {})
  // Every picture is loaded immediately.
  vi.stubGlobal('Image', class {
    complete = true
    onload = () => {}
    constructor() {
      queueMicrotask(() => this.onload())
    }
  })
  vi.stubGlobal('getComputedStyle', () => ({ fontSize: '16px' }))
  vi.stubGlobal('requestAnimationFrame', (callback: () => void) => new Lifetime().runAfter(16, callback))
  vi.stubGlobal('IntersectionObserver', class {
    observe() {}
    disconnect() {}
  })
  vi.stubGlobal('ResizeObserver', class {
    constructor(readonly observe: () => void) {}
    disconnect() {}
  })
}

/** Renders a component. Returns an element that contains the component, and a function that unmounts the component. */
export function renderComponent(component: Component, props: Record<string, unknown>): { page: Element, leave: () => void } {
  const page = new Element()
  const app = createApp(component, props).use(createPinia())
  app.mount(page)
  return { page, leave: () => app.unmount() }
}
