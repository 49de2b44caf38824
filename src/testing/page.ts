/**
 * Draws a component without a browser, for what a screen says and when. Nothing is laid out: every box has the same
 * size. What can be seen, touched or heard is tested in `tests/`.
 */
import type { Component } from 'vue'
import { createPinia } from 'pinia'
import { vi } from 'vitest'
import { createRenderer } from 'vue'
import { Lifetime } from '@/utils/lifetime'

class Element {
  parent?: Element
  children: Element[] = []
  style = {}
  readonly attributes = new Map<string, unknown>()
  clientWidth = 1000
  clientHeight = 500
  offsetWidth = 1000
  offsetHeight = 500
  constructor(readonly tag = '', public text = '') {}

  animate() {
    return { cancel() {}, pause() {}, play() {} }
  }

  focus() {}

  get textContent(): string {
    return this.text + this.children.map(child => child.textContent).join('')
  }

  /** All that makes it look as it does. */
  get look(): string {
    const attributes = [...this.attributes].map(([name, value]) => `${name}=${typeof value === 'object' ? JSON.stringify(value) : value}`)
    return `<${[this.tag, ...attributes].join(' ')}>${this.text}${this.children.map(({ look }) => look).join('')}`
  }

  find(tag: string): Element | undefined {
    for (const child of this.children) {
      const found = child.tag === tag ? child : child.find(tag)
      if (found)
        return found
    }
  }

  all(wanted: (element: Element) => boolean): Element[] {
    return this.children.flatMap(child => [...wanted(child) ? [child] : [], ...child.all(wanted)])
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
  patchProp: (element, name, _, value) => typeof value !== 'function' && element.attributes.set(name, value),
})

/** What a page offers beside its elements. Call it before the fake timers of a test. */
export function stubPage() {
  const stored = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
  })
  vi.stubGlobal('document', {})
  // Nobody types here.
  vi.stubGlobal('addEventListener', () => {})
  // Every picture is there at once.
  vi.stubGlobal('Image', class {
    complete = true
    onload = () => {}
    constructor() {
      queueMicrotask(() => this.onload())
    }
  })
  vi.stubGlobal('getComputedStyle', () => ({ fontSize: '16px' }))
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => new Lifetime().after(16, draw))
  vi.stubGlobal('IntersectionObserver', class {
    observe() {}
    disconnect() {}
  })
  vi.stubGlobal('ResizeObserver', class {
    constructor(readonly observe: () => void) {}
    disconnect() {}
  })
}

export function draw(component: Component, props: Record<string, unknown>) {
  const page = new Element()
  const app = createApp(component, props).use(createPinia())
  app.mount(page)
  return { page, leave: () => app.unmount() }
}
