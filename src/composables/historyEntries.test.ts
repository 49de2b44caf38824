/** Tests the back button and the back arrow with the real router and layers, and a simulated browser history. */
import type { Router } from 'vue-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { getHistoryStateValue, setHistoryStateValue } from '@/utils/historyState'
import { layers, pushLayer, registerCancellableNavigation } from '@/utils/layers'
import { beforeLeavingDialog } from '@/utils/notice'
import { createSeededRandom, pickRandom, randomInt, setRandomSource } from '@/utils/random'
import { installNavigationGuards } from './navigationGuards'
import { useGoBack } from './useGoBack'

let router: Router
let tabHistory: TabHistory
vi.mock('vue-router', async importOriginal => ({ ...await importOriginal<object>(), useRouter: () => router }))
vi.mock('@/store', () => ({ useStore: () => ({ token: 'a' }) }))
vi.mock('@/utils/notice', () => ({ beforeLeavingDialog: vi.fn(async () => true), cancelDialogs() {} }))

/**
 * Simulates the history of a browser tab. As in a browser, `go` returns before the history has moved, and promises
 * continue after each event listener, before the next listener is called.
 */
class TabHistory {
  /** One event target for each listener. */
  readonly #targets: EventTarget[] = []
  readonly #entries: { state: unknown, url: string }[] = [{ state: null, url: '' }]
  #index = 0
  constructor(readonly location: { hash: string }) {}

  addEventListener = (...parameters: Parameters<EventTarget['addEventListener']>) => {
    const target = new EventTarget()
    target.addEventListener(...parameters)
    this.#targets.push(target)
  }

  async #dispatchPopstate() {
    const { state } = this
    for (const target of [...this.#targets]) {
      target.dispatchEvent(Object.assign(new Event('popstate'), { state }))
      for (let count = 0; count < 40; count++)
        await null
    }
  }

  get length() {
    return this.#entries.length
  }

  get state() {
    return this.#entries[this.#index]!.state
  }

  pushState(state: unknown, _: string, url: string) {
    this.#entries.splice(++this.#index, Infinity)
    this.replaceState(state, _, url)
  }

  replaceState(state: unknown, _: string, url = this.location.hash) {
    this.#entries[this.#index] = { state: structuredClone(state), url }
    this.location.hash = url
  }

  /** Opens an address that the user has typed. */
  openAddress(url: string) {
    this.pushState(null, '', url)
    void this.#dispatchPopstate()
  }

  back() {
    this.go(-1)
  }

  /** The browser asks whether to leave the page, and the user stays. */
  askBeforeLeavingPage() {
    this.#targets.forEach(target => target.dispatchEvent(new Event('beforeunload')))
  }

  go(offset: number) {
    setTimeout(() => {
      if (!this.#entries[this.#index + offset])
        return
      this.#index += offset
      this.location.hash = this.#entries[this.#index]!.url
      void this.#dispatchPopstate()
    })
  }
}

function openTab() {
  const location = { hash: '', host: '', pathname: '/', search: '' }
  tabHistory = new TabHistory(location)
  const { addEventListener } = tabHistory
  vi.stubGlobal('window', { history: tabHistory, location, addEventListener })
  vi.stubGlobal('location', location)
  vi.stubGlobal('history', tabHistory)
  vi.stubGlobal('addEventListener', addEventListener)
  vi.stubGlobal('document', { addEventListener() {}, body: { animate() {} } })
  layers.length = 0
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(beforeLeavingDialog).mockReset()
  openTab()
})

const getPath = () => router.currentRoute.value.path

/** Opens the screens one after the other, as links do. The first screen is the first entry of the browser history. */
async function openScreens(...paths: string[]) {
  router = createRouter({
    history: createWebHashHistory(),
    routes: [
      { path: '/publish', component: {}, meta: { beforeRedirectConfirm: true } },
      { path: '/', redirect: '/home' },
      { path: '/:screen*', component: {} },
    ],
  })
  installNavigationGuards(router)
  router.beforeEach(to => to.path !== '/login' || { path: '/', replace: true })
  for (const path of paths) {
    await router.push(path)
    await vi.runAllTimersAsync()
  }
}

/** Opens a dialog that the back button closes. Returns a function that closes it. */
async function openDialog() {
  const close = pushLayer({ onBackButton: () => close() })
  await vi.runAllTimersAsync()
  return close
}

async function pressBackButton(times = 1) {
  for (let press = 0; press < times; press++)
    history.back()
  await vi.runAllTimersAsync()
}

it('the back button first closes a dialog and then leaves the screen, and a list keeps its page number', async () => {
  await openScreens('/home', '/list')
  setHistoryStateValue('list', 2)
  await openDialog()
  expect(getHistoryStateValue('list')).toBe(2)
  await pressBackButton()
  expect(layers).toEqual([])
  expect(getPath()).toBe('/list')
  expect(getHistoryStateValue('list')).toBe(2)
  await pressBackButton()
  expect(getPath()).toBe('/home')
})

it.each([
  ['the previous screen', ['/home', '/list', '/publish'], '/list'],
  ['the home screen if the page was opened at this address', ['/publish'], '/home'],
])('after a confirmation, the back button leaves an unfinished homework and opens %s', async (_, paths, expectedPath) => {
  await openScreens(...paths)
  vi.mocked(beforeLeavingDialog).mockResolvedValueOnce(false)
  await pressBackButton()
  expect(getPath()).toBe('/publish')
  await pressBackButton()
  expect(getPath()).toBe(expectedPath)
  // The next screen has no unfinished work, so the user can leave this screen without a confirmation.
  await router.push('/set')
  expect(beforeLeavingDialog).toHaveBeenCalledTimes(2)
})

it('each unfinished homework needs its own confirmation', async () => {
  await openScreens('/home', '/publish')
  await pressBackButton()
  await router.push('/publish')
  vi.mocked(beforeLeavingDialog).mockResolvedValueOnce(false)
  await router.push('/home')
  expect(getPath()).toBe('/publish')
})

it('pressing the back button several times quickly while a dialog is open doesn\'t leave the screen', async () => {
  await openScreens('/home', '/list', '/set')
  await openDialog()
  await pressBackButton(3)
  expect(getPath()).toBe('/set')
})

it.each([
  ['skips a screen that was replaced by the current one', ['/home', '/work'], '/home'],
  ['doesn\'t open a replaced screen if there is no screen before it', ['/work'], '/result'],
])('the back button %s', async (_, paths, expectedPath) => {
  await openScreens(...paths)
  const closeDialog = await openDialog()
  closeDialog()
  await router.replace('/result')
  await pressBackButton()
  expect(getPath()).toBe(expectedPath)
})

it('links still work if the browser has cancelled a move in the history to ask whether to leave the page', async () => {
  await openScreens('/home', '/list')
  await openDialog()
  const pressBack = tabHistory.go.bind(tabHistory, -1)
  // The application can't return to the second entry of the screen.
  vi.spyOn(tabHistory, 'go').mockImplementationOnce(() => tabHistory.askBeforeLeavingPage())
  pressBack()
  await vi.runAllTimersAsync()
  void router.push('/set')
  await vi.runAllTimersAsync()
  expect(getPath()).toBe('/set')
})

/** Each navigation to another screen takes a second. As in the application, opening a dialog cancels it. */
function slowDownScreens() {
  let latestTarget: unknown
  router.beforeEach((to, from) => {
    latestTarget = to
    const life = registerCancellableNavigation()
    return to.path === from.path || new Promise<boolean>((resolve) => {
      setTimeout(resolve, 1000, true)
      life.onEnd(() => resolve(latestTarget !== to))
    })
  })
}

it('the back button opens the previous screen while the first screen is loading, and then closes a dialog', async () => {
  // The entries of the tab before it was reloaded.
  history.replaceState({ position: 0, current: '/home' }, '', '#/home')
  history.pushState({ position: 1, current: '/list', back: '/home' }, '', '#/list')
  await openScreens()
  slowDownScreens()
  void router.push('/list')
  await pressBackButton()
  await openDialog()
  await pressBackButton()
  expect([layers, getPath()]).toEqual([[], '/home'])
})

it('the back button closes a dialog, even if a typed address has deleted the history entry of the screen', async () => {
  await openScreens('/home', '/list', '/set')
  slowDownScreens()
  for (const leave of [() => history.back(), () => history.back(), () => tabHistory.openAddress('#/work')]) {
    leave()
    await vi.advanceTimersByTimeAsync(20)
  }
  // Opening a dialog cancels the navigation.
  await openDialog()
  await pressBackButton()
  expect([layers, getPath()]).toEqual([[], '/set'])
})

/** The screens that the user has visited, and the index of one of them. */
interface Visit { paths: string[], index: number }

const createNextVisit = ({ paths, index }: Visit, path: string): Visit => ({ paths: [...paths.slice(0, index + 1), path], index: index + 1 })

function getPreviousVisit({ paths, index }: Visit): Visit {
  let previousIndex = index - 1
  while (paths[previousIndex] === paths[index])
    previousIndex--
  return { paths, index: previousIndex }
}

it('after any taps while screens are loading, the back button opens the screens that the user has seen before', async () => {
  for (let seed = 0; seed < 400; seed++) {
    setRandomSource(createSeededRandom(seed))
    openTab()
    await openScreens('/a', '/b')
    slowDownScreens()
    // The dialogs of a screen are closed when another screen opens.
    router.afterEach((_, from) => void (getPath() !== from.path && layers.splice(0)))

    let visible: Visit = { paths: ['/a', '/b'], index: 1 }
    /** The screen that opens when it has loaded. */
    let next = visible
    /** The position of the browser history. "Back" and typed addresses change it before the screen has loaded. */
    let position = visible
    const steps: string[] = []
    for (let count = randomInt(1, 8); count > 0; count--) {
      const path = pickRandom(['/a', '/b', '/c', '/home'])
      const isOtherScreen = ![visible, position].some(({ paths, index }) => paths[index] === path)
      const actions = {
        openDialog() {
          pushLayer({ onBackButton: () => layers.pop() })
          next = position = visible
        },
        tapLink() {
          // The address "/" leads to /home.
          void router.push(path === '/home' ? '/' : path)
          position = visible
          next = path === getPath() ? visible : createNextVisit(visible, path)
        },
        replaceScreen() {
          void router.replace(`/new${count}`)
          position = visible
          next = createNextVisit({ ...visible, index: visible.index - 1 }, `/new${count}`)
        },
        ...(layers.length || getPreviousVisit(position).index >= 0) && {
          pressBack() {
            history.back()
            next = position = layers.length ? visible : getPreviousVisit(position)
          },
        },
        ...isOtherScreen && {
          typeAddress() {
            // The addresses "/" and "/login" lead to /home.
            tabHistory.openAddress(path === '/home' ? pickRandom(['#/', '#/login']) : `#${path}`)
            // The typed address deletes all later entries. The current screen gets the entry of this address instead.
            if (position.index < visible.index)
              visible = createNextVisit(position, getPath())
            next = position = createNextVisit(position, path)
          },
        },
      }
      const [name, runAction] = pickRandom(Object.entries(actions))
      const pause = count === 1 ? 3000 : pickRandom([20, 3000])
      steps.push(`${name} ${path}, ${pause} ms`)
      runAction()
      await vi.advanceTimersByTimeAsync(pause)
      if (pause === 3000 || next.paths[next.index] === getPath())
        visible = position = next
    }

    layers.length = 0
    for (; visible.index >= 0; visible = getPreviousVisit(visible)) {
      await openDialog()
      await pressBackButton()
      expect([steps, getPath(), layers]).toEqual([steps, visible.paths[visible.index], []])
      await pressBackButton()
    }
  }
})

it('the back arrow leaves the screen only once, even with a double tap or an open layer', async () => {
  await openScreens('/home', '/list', '/set')
  await openDialog()
  const goBack = effectScope().run(() => useGoBack())!
  goBack()
  goBack()
  await vi.runAllTimersAsync()
  expect(getPath()).toBe('/list')
})
