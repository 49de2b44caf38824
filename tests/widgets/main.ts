/**
 * Test page with all widgets. `?show=name` shows one scene of `scenes.ts` alone, `?theme=dark` selects the dark theme.
 * Tests use these variables of `window`:
 * - `heard`: the events that the widgets have emitted
 * - `widget`: the component of the only scene, with the methods that it exposes
 * - `host`: the properties of this component, can be changed
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import Page from './Page.vue'
import '@/style/index.css'
import '@/style/fonts'

localStorage.setItem('pageTheme', new URLSearchParams(location.search).get('theme') ?? 'light')
createApp(Page).use(createPinia()).mount('#app')
