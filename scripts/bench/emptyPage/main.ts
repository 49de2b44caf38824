/**
 * An almost empty page with Vue, a router, a store, a toast and a confirm dialog. The benchmark compares our sign-in
 * screen with it.
 */
import { ElMessage } from 'element-plus/es/components/message/index'
import { createPinia, defineStore } from 'pinia'
import { showConfirmDialog } from 'vant/es/dialog'
import { createApp, h } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'

const useStore = defineStore('floor', { state: () => ({ count: 0 }) })
const page = { render: () => h('button', { onClick: () => showConfirmDialog({}).then(() => ElMessage(String(useStore().count++))) }, 'OK') }

createApp(RouterView)
  .use(createPinia())
  .use(createRouter({ history: createWebHashHistory(), routes: [{ path: '/', component: page }] }))
  .mount('#app')
