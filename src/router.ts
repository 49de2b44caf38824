/** The routes of this edition. Loads a screen when it is first opened, and requires a sign-in. */
import type { Component } from 'vue'
import type { RouteLocationNormalized, RouteRecordRaw } from 'vue-router'
import type { Lifetime } from './utils/lifetime'
import { createRouter, createWebHashHistory, isNavigationFailure, loadRouteLocation, NavigationFailureType, START_LOCATION } from 'vue-router'
import { installNavigationGuards } from './composables/navigationGuards'
import { editionId } from './config/buildSettings'
import { frameRoutes, homeRouteNames } from './config/routes'
import { useStore } from './store'
import { layers, registerCancellableNavigation } from './utils/layers'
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
    return { name: 'login', replace: true }
  if (store.token && to.name === 'login') {
    store.firstVisiblePer = true
    return { path: '/', replace: true }
  }
})

/** The route that the user has requested last. */
let latestTarget: RouteLocationNormalized

/** Loads the files of the next screen. The current screen stays usable in the meantime. */
router.beforeEach((to, from) => {
  useStore().isScreenLoading = true
  latestTarget = to
  const navigationLife = registerCancellableNavigation()
  if (from === START_LOCATION)
    return loadFirstScreen(to)
  // Return false only if the user stays on the current screen. The router itself cancels an older navigation.
  const cancelled = new Promise<boolean>(resolve => navigationLife.onEnd(() => resolve(latestTarget !== to)))
  return Promise.race([loadNextScreen(to, navigationLife), cancelled])
})

/** Retries until the screen is loaded, because there is no current screen to stay on when the application starts. */
async function loadFirstScreen(to: RouteLocationNormalized): Promise<boolean> {
  for (let failures = 1; ; failures++) {
    try {
      return !!await loadRouteLocation(to)
    }
    catch {
      await waitBeforeRetry(failures)
    }
  }
}

/** Returns false if the screen can't be loaded. The user then stays on the current screen. */
async function loadNextScreen(to: RouteLocationNormalized, navigationLife: Lifetime): Promise<boolean> {
  try {
    return !!await loadRouteLocation(to)
  }
  catch {
    void handleMissingScreen(to, navigationLife)
    return false
  }
}

/**
 * Shows why a screen can't be loaded. If its files are missing because a newer version of the application was deployed,
 * reloads the page instead, which then opens the screen.
 */
async function handleMissingScreen(to: RouteLocationNormalized, navigationLife: Lifetime) {
  const reason = await navigationLife.unlessEnded(findLoadingErrorReason())
  if (reason !== 'newer') {
    toast('error', loadingErrorMessages[reason])
    return
  }
  router.options.history.push(to.fullPath)
  // Remove all layers, so that the reload needs no confirmation. The user has already confirmed this navigation.
  layers.length = 0
  location.reload()
}

router.afterEach((to, _from, failure) => {
  const store = useStore()
  if (!failure)
    store.rtCtlVisibleAside = !to.meta.invisibleAside
  // If a newer navigation has cancelled this one, the screen of the newer navigation is still loading.
  if (!isNavigationFailure(failure, NavigationFailureType.cancelled))
    store.isScreenLoading = false
})
