/** The routes of this edition. Loads a screen when it is first opened, and requires a sign-in. */
import type { Component } from 'vue'
import type { RouteLocationNormalized, RouteRecordRaw } from 'vue-router'
import { createRouter, createWebHashHistory, isNavigationFailure, loadRouteLocation, NavigationFailureType, START_LOCATION } from 'vue-router'
import { installNavigationGuards } from './composables/navigationGuards'
import { editionId } from './config/buildSettings'
import { frameRoutes, homeRouteNames } from './config/routes'
import { useStore } from './store'
import { layers, startNavigationLifetime } from './utils/layers'
import { findLoadingErrorReason, loadingErrorMessages } from './utils/loadingErrors'
import { toast } from './utils/notice'
import { waitBeforeRetry } from './utils/retry'

/** All screens of this edition. The sign-in screen is part of the first download, the others are lazy-loaded. */
const screens = {
  ...import.meta.glob(['@screens/*/index.vue', '!@screens/login/*']),
  ...import.meta.glob<Component>('@screens/login/index.vue', { eager: true, import: 'default' }),
}
function findScreen(name: string) {
  const screenEntry = Object.entries(screens).find(([file]) => file.endsWith(`/${name}/index.vue`))
  if (!screenEntry)
    throw new Error(`views/${editionId}/${name} is missing`)
  return screenEntry[1]
}

const framePath = `/${editionId}`

const routes: RouteRecordRaw[] = [
  { path: '/', name: 'index', redirect: `${framePath}/${homeRouteNames[editionId]}` },
  { path: '/:elsewhere(.*)*', redirect: '/' },
  // Not a child of the frame route, so that a sign-out also destroys the kept-alive screens of the old user.
  { path: '/login', name: 'login', component: findScreen('login') },
  { path: '/test', name: 'test', component: () => import('./views/test/index.vue') },
  {
    path: framePath,
    name: editionId,
    component: findScreen('frame'),
    children: Object.entries(frameRoutes[editionId]).map(([name, { path = name, screen: folder = name, ...meta }]) =>
      ({ path, name, component: findScreen(folder), meta }),
    ),
  },
]
if (editionId === 'student')
  routes.push({ path: '/gamemain/:id', name: 'gamemain', component: findScreen('gamemain'), meta: { invisibleAside: true } })

export const router = createRouter({ history: createWebHashHistory(), routes })

installNavigationGuards(router)

router.beforeEach((to) => {
  const store = useStore()
  if (!store.token && to.name !== 'login')
    return { name: 'login' }
  if (store.token && to.name === 'login') {
    store.firstVisiblePer = true
    return { path: '/', replace: true }
  }
})

/** The route that the user has requested last. */
let latestTarget: RouteLocationNormalized

/**
 * Loads the files of the next screen. If this fails, the user stays on the current screen. If the files are missing
 * because a newer version of the application was deployed, the page is reloaded and opens the next screen.
 */
router.beforeEach((to, from) => {
  useStore().isScreenLoading = true
  latestTarget = to
  const navigationLife = startNavigationLifetime()
  // Return false only if the user stays on the current screen. The router itself cancels an older navigation.
  const cancelled = new Promise<boolean>(resolve => navigationLife.onEnd(() => resolve(latestTarget !== to)))

  async function handleMissingScreen() {
    const reason = await navigationLife.unlessEnded(findLoadingErrorReason())
    if (reason !== 'newer')
      return toast('error', loadingErrorMessages[reason])
    router.options.history.push(to.fullPath)
    // Remove all layers, so that the reload needs no confirmation. The user has already confirmed this navigation.
    layers.length = 0
    location.reload()
  }
  async function loadScreen(failures = 1): Promise<boolean> {
    try {
      return !!await loadRouteLocation(to)
    }
    catch {
      // When the application starts, there is no current screen to stay on. So retry until the screen is loaded.
      if (from === START_LOCATION) {
        await waitBeforeRetry(failures)
        return loadScreen(failures + 1)
      }
      void handleMissingScreen()
      return false
    }
  }
  return from === START_LOCATION ? loadScreen() : Promise.race([loadScreen(), cancelled])
})

router.afterEach((to, _from, failure) => {
  const store = useStore()
  if (!failure)
    store.rtCtlVisibleAside = !to.meta.invisibleAside
  // If a newer navigation has cancelled this one, the screen of the newer navigation is still loading.
  if (!isNavigationFailure(failure, NavigationFailureType.cancelled))
    store.isScreenLoading = false
})
