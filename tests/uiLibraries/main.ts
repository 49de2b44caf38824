/** Test page with the controls of Element Plus and Vant. `?show=dialog` shows only a dialog, for example. */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { closeModalOnEscape } from '@/utils/modals'
import Page from './Page.vue'
import '@/style/index.css'
import '@/style/fonts'
import 'element-plus/dist/index.css'
import 'vant/lib/index.css'

closeModalOnEscape()
createApp(Page).use(createPinia()).mount('#app')
