import { vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'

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
