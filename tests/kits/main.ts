/** Every control of both kits, for looks and for the browser tests; part of no build. `?show=name` shows one scene alone. */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { followEscape } from '@/utils/covers'
import Page from './Page.vue'
import '@/style/index.css'
import '@/style/fonts'
import 'element-plus/dist/index.css'
import 'vant/lib/index.css'

followEscape()
createApp(Page).use(createPinia()).mount('#app')
