/** Which screen stands at which address, and who may go there. */
import type { Component } from 'vue'
import type { NavigationGuard, RouteRecordRaw } from 'vue-router'
import { createRouter, createWebHashHistory, loadRouteLocation, useRouter } from 'vue-router'
import { guardHistory } from './composables/guardHistory'
import { editionId } from './config/build'
import { frameRoutes, homeRoute } from './config/routes'
import { useStore } from './store'
import { toast } from './utils/notice'

/** The screens of this edition, each loaded when it is first entered. The sign-in is there from the start. */
const screens = {
  ...import.meta.glob(['@screens/*/index.vue', '!@screens/login/*']),
  ...import.meta.glob<Component>('@screens/login/index.vue', { eager: true, import: 'default' }),
}
function screen(name: string) {
  const found = Object.entries(screens).find(([file]) => file.endsWith(`/${name}/index.vue`))
  if (!found)
    throw new Error(`views/${editionId}/${name} is missing`)
  return found[1]
}

/**
 * A screen that can't be fetched refuses the step: the user stays, and may try again. A page never asks a second time for
 * a script that failed, so as soon as there is a network again it is opened anew, on that screen.
 */
const beforeEnter: NavigationGuard = (to, from) => {
  const { currentRoute, options } = useRouter()

  async function openAnew() {
    const reachable = from.name && await fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(({ ok }) => ok, () => false)
    if (!reachable)
      return toast('error', '网络连接失败，请检查网络')
    // Whoever has gone elsewhere meanwhile stays there.
    if (currentRoute.value !== from)
      return
    options.history.push(to.fullPath)
    location.reload()
  }
  return loadRouteLocation(to).then(() => true, () => {
    void openAnew()
    return false
  })
}

const frame = `/${editionId}`

const routes: RouteRecordRaw[] = [
  { path: '/', name: 'index', redirect: `${frame}/${homeRoute[editionId]}` },
  { path: '/:elsewhere(.*)*', redirect: '/' },
  // It keeps no other screen alive, so what an earlier user saw is gone by the next sign-in.
  { path: '/login', name: 'login', component: screen('login') },
  { path: '/test', name: 'test', component: () => import('./views/test/index.vue') },
  {
    path: frame,
    name: editionId,
    component: screen('frame'),
    children: Object.entries(frameRoutes[editionId]).map(([name, { path = name, screen: folder = name, ...meta }]) =>
      ({ path, name, component: screen(folder), meta, beforeEnter }),
    ),
  },
]
if (editionId === 'student')
  routes.push({ path: '/gamemain/:id', name: 'gamemain', component: screen('gamemain'), meta: { invisibleAside: true }, beforeEnter })

export const router = createRouter({ history: createWebHashHistory(), routes })

guardHistory(router)

router.beforeEach((to) => {
  const store = useStore()
  if (!store.token && to.name !== 'login')
    return { name: 'login' }
  if (store.token && to.name === 'login') {
    store.firstVisiblePer = true
    return { path: '/', replace: true }
  }
  store.rtCtlVisibleAside = !to.meta.invisibleAside
})
