/**
 * Runs before each unit test file that renders components. Adds what `happy-dom` lacks: there is no layout, so every
 * element has the same size, and every picture is loaded immediately.
 */
import { config, disableAutoUnmount, enableAutoUnmount } from '@vue/test-utils'
import { Window } from 'happy-dom'
import { createPinia } from 'pinia'
import { afterEach } from 'vitest'
import { connectUser } from '../src/utils/userSettings'

// In the application, `main.ts` connects the settings of the signed-in user.
connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))
// Each mounted component has its own store, like a page that was just opened.
config.global.plugins = [app => app.use(createPinia())]
// The previous test file may have run in the same worker.
disableAutoUnmount()
enableAutoUnmount(afterEach)

for (const [name, value] of Object.entries({ clientWidth: 1000, clientHeight: 500, offsetWidth: 1000, offsetHeight: 500 }))
  Object.defineProperty(HTMLElement.prototype, name, { value, configurable: true })

// The animations of `happy-dom` ignore simulated time.
HTMLElement.prototype.animate = () => ({ cancel() {}, pause() {}, play() {} }) as Animation

// Since version 25, Node has its own `localStorage` and `sessionStorage`, and Vitest doesn't replace them.
const { localStorage, sessionStorage } = new Window()

Object.assign(globalThis, {
  localStorage,
  sessionStorage,
  // Otherwise requests would be sent to a server on this computer.
  fetch: async () => { throw new TypeError('Failed to fetch') },
  Image: class {
    complete = true
    onload = () => {}
    constructor() {
      queueMicrotask(() => this.onload())
    }
  },
  ResizeObserver: class {
    constructor(readonly observe: () => void) {}
    disconnect() {}
  },
})
