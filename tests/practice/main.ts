/** Test page with the menu of the student edition, a screen that runs drills, and a second screen to navigate to. */
import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { installNavigationGuards } from '@/composables/navigationGuards'
import { usePageScaling } from '@/composables/usePageScaling'
import { useStore } from '@/store'
import { setSessionCallbacks } from '@/utils/request'
import Frame from '@/views/student/frame/index.vue'
import Host from './Host.vue'
import '@/style/index.css'
import '@/style/fonts'

const Root = {
  setup() {
    usePageScaling()
    const store = useStore()
    return () => [h(RouterView), store.isLoading && h('div', { class: 'overlay', role: 'status' })]
  },
}

const OtherScreen = { render: () => h('h1', '别的页面') }
const otherRouteNames = ['myWork', 'oneLessonOnePractice', 'abacusApplication', 'intellectGame', 'set', 'personal', 'allResult']
const router = createRouter({
  history: createWebHashHistory(),
  routes: [{
    path: '/',
    component: Frame,
    children: [{ path: 'host', component: Host }, ...otherRouteNames.map(name => ({ path: name, name, component: OtherScreen }))],
  }],
})

installNavigationGuards(router)

const app = createApp(Root).use(createPinia())
const store = useStore()
setSessionCallbacks({ getToken: () => store.token, saveToken() {}, onTokenRejected() {}, signInAgain() {}, showWithoutInterrupting: async showMessage => showMessage() })
void store.login('student1', '123456').then(() => app.use(router).mount('#app'))
