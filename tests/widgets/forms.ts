import { createPinia } from 'pinia'
import { createApp } from 'vue'
import Forms from './Forms.vue'
import '@/style/index.css'
import '@/style/fonts'

createApp(Forms).use(createPinia()).mount('#app')
