/** Which screen stands at which address, and who may go there. */
import type { Component } from 'vue'
import type { RouteLocationNormalized, RouteRecordRaw } from 'vue-router'
import { createRouter, createWebHashHistory, isNavigationFailure, loadRouteLocation, NavigationFailureType, START_LOCATION } from 'vue-router'
import { guardHistory } from './composables/guardHistory'
import { editionId } from './config/build'
import { frameRoutes, homeRoute } from './config/routes'
import { useStore } from './store'
import { layers, setOut } from './utils/layers'
import { remedies, whyMissing } from './utils/missingFiles'
import { toast } from './utils/notice'
import { breather } from './utils/patience'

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
      ({ path, name, component: screen(folder), meta }),
    ),
  },
]
if (editionId === 'student')
  routes.push({ path: '/gamemain/:id', name: 'gamemain', component: screen('gamemain'), meta: { invisibleAside: true } })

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
})

/** Where the latest step leads. */
let heading: RouteLocationNormalized

/**
 * A screen that can't be fetched refuses the step: the user stays, and may try again. If only a newer program has it, the
 * page is opened anew, there.
 */
router.beforeEach((to, from) => {
  useStore().opens = true
  heading = to
  const step = setOut()
  // The router drops a step by itself when another one follows.
  const calledOff = new Promise<boolean>(resolve => step.own(() => resolve(heading !== to)))

  async function explain() {
    const reason = await step.of(whyMissing())
    if (reason !== 'newer')
      return toast('error', remedies[reason])
    router.options.history.push(to.fullPath)
    // Whoever goes there was asked about these before.
    layers.length = 0
    location.reload()
  }
  async function fetchScreen(failures = 1): Promise<boolean> {
    try {
      return !!await loadRouteLocation(to)
    }
    catch {
      // At the start there is nowhere to stay.
      if (from === START_LOCATION) {
        await breather(failures)
        return fetchScreen(failures + 1)
      }
      void explain()
      return false
    }
  }
  return from === START_LOCATION ? fetchScreen() : Promise.race([fetchScreen(), calledOff])
})

router.afterEach((to, _from, failure) => {
  const store = useStore()
  if (!failure)
    store.rtCtlVisibleAside = !to.meta.invisibleAside
  // Of two steps the second one still goes on.
  if (!isNavigationFailure(failure, NavigationFailureType.cancelled))
    store.opens = false
})
