/** Lets the steps that somebody makes in the history follow what lies over a screen. What becomes of each says `utils/layers.ts`. */
import type { RouteLocationNormalized, Router } from 'vue-router'
import type { Layer, Step } from '@/utils/layers'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { inDesktopShell } from '@/utils/desktopShell'
import { followLayers, lay, layers, outcome } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { takeBackQuestions } from '@/utils/notice'
import { ignoreTaps } from '@/utils/taps'
import { mayGo } from './useView'

export function guardHistory(router: Router) {
  const entries = router.options.history
  const address = () => router.currentRoute.value.fullPath

  /** Where the screen stands in the history. */
  let place = 0
  /** Ends when a refused step has been taken back. */
  let way = new Lifetime()
  way.end()

  /** What follows comes after the step has been taken back, and the latest counts. */
  function refuse(then: () => unknown) {
    way.end()
    way = new Lifetime()
    addEventListener('popstate', () => {
      // The router takes back one step. Whoever presses on in a hurry has made several.
      const further = place - history.state.position
      if (further)
        return entries.go(further, false)
      way.end()
      void then()
      addEntry()
    }, { signal: way.signal })
    return false
  }

  /**
   * Whose second entry this is. With a dialog over /a the entries are "/a, /a over /a". Once /b has replaced the second they
   * are "/a, /b over /a", and a step back from /b passes over /a.
   */
  let over: string | undefined

  function addEntry() {
    if (!way.ended)
      return
    if (layers.length && history.state.over !== address()) {
      // It tells the same way back as the screen's own entry.
      const { kept, back } = history.state
      entries.push(address(), { kept, back, over: address() })
    }
    over = history.state.over
    place = history.state.position
  }
  followLayers(() => void nextTick(addEntry))

  /** How far somebody has just gone in the history. An address that was typed is one entry further. */
  let gone = 0
  entries.listen((_to, _from, { delta }) => gone = delta || 1)

  function stepTo(to: RouteLocationNormalized, from: RouteLocationNormalized): Step {
    const by = gone
    gone = 0
    if (to.fullPath !== from.fullPath)
      return { by, to: by === -1 && to.fullPath === over ? 'replaced' : undefined, out: !useStore().token }
    // Whoever calls off a step to another screen comes to the second entry of this one, and is where it should be.
    return { by: history.state.over === from.fullPath ? 0 : by, to: 'itself' }
  }

  /** Holds until somebody has arrived, also by an address that leads on to another. */
  let agreed = false
  /** Whoever has pressed several times is asked once, and goes once. */
  let wanted: (() => unknown) | undefined
  async function askAndGo(go: () => unknown, ask?: Layer['ask']) {
    wanted = go
    agreed = await mayGo(ask)
    if (agreed)
      wanted?.()
    wanted = undefined
  }

  router.beforeEach((to, from) => {
    const step = stepTo(to, from)
    const what = agreed ? 'made' : outcome(step, layers)
    if (what === 'made')
      return true
    // The router takes a refused step back by itself, but for an address that leads on to another.
    if (to.redirectedFrom && step.by)
      entries.go(-step.by, false)
    if (what === 'on') {
      // What was replaced isn't shown again, unless there is nothing before it.
      if (step.to === 'replaced' && history.state.back)
        return refuse(() => entries.go(-2))
      entries.go(-1)
      return true
    }
    if (what === 'back')
      return refuse(layers.at(-1)!.back)
    // The question stands on the screen that it is about, where the back key can take it back.
    return step.by ? refuse(() => askAndGo(() => entries.go(step.by), what.ask)) : mayGo(what.ask)
  })

  /** The layer of a screen that is a piece of work itself. */
  const work: Layer = {
    loses: () => true,
    back: () => askAndGo(() => history.state.back ? entries.go(-2) : router.replace('/')),
  }

  /**
   * Whoever closes the page or loads it anew leaves the screen as well, and the browser alone can ask them. A homework in the
   * making outlives the page. In a desktop shell nobody is asked: there the window just wouldn't close.
   */
  function askInBrowser(event: BeforeUnloadEvent) {
    if (!useStore().token || !layers.some(layer => layer !== work && layer.loses?.()))
      return
    event.preventDefault()
    // Engines before Chromium 119 go by this alone.
    event.returnValue = true
  }
  if (!inDesktopShell)
    addEventListener('beforeunload', askInBrowser)

  let forget = () => {}
  router.onError(() => void (agreed = false))
  router.afterEach(async (to, from, failure) => {
    agreed = false
    if (failure)
      return
    if (to.path !== from.path) {
      way.end()
      ignoreTaps()
      takeBackQuestions()
      forget()
      forget = to.meta.beforeRedirectConfirm ? lay(work) : () => {}
    }
    // The views of the screen before go with it.
    await nextTick()
    addEntry()
  })
}
