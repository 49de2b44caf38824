/**
 * Every widget in its states, for looks and for the browser tests; part of no build.
 * `?show=name` shows one scene alone, `?theme=dark` the dark theme. What a widget emits is kept in `window.heard`;
 * the widget shown alone is `window.widget`, and what its host binds `window.host`.
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import Page from './Page.vue'
import '@/style/index.css'
import '@/style/fonts'

localStorage.setItem('pageTheme', new URLSearchParams(location.search).get('theme') ?? 'light')
createApp(Page).use(createPinia()).mount('#app')
