/** Lets the steps that somebody makes in the history follow what lies over a screen. What becomes of each says `utils/layers.ts`. */
import type { Router } from 'vue-router'
import type { Layer } from '@/utils/layers'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { isCovered } from '@/utils/covers'
import { followLayers, lay, layers, outcome } from '@/utils/layers'
import { takeBackQuestions } from '@/utils/notice'
import { ignoreTaps } from '@/utils/taps'
import { mayGo } from './useView'

export function guardHistory(router: Router) {
  const entries = router.options.history
  const address = () => router.currentRoute.value.fullPath

  /** The router takes a refused step back by itself, and what follows comes after that. */
  let returns = false
  function refuse(then: () => unknown) {
    returns = true
    addEventListener('popstate', () => {
      returns = false
      void then()
      addEntry()
    }, { once: true })
    return false
  }

  /** The second entry of a screen. An address that replaces it keeps its mark, so that says whose it is. */
  function addEntry() {
    if (returns || !layers.length || history.state.over === address())
      return
    // It tells the same way back as the screen's own entry.
    const { kept, back } = history.state
    entries.push(address(), { kept, back, over: address() })
  }
  followLayers(() => void nextTick(addEntry))

  /** How far somebody has just gone in the history. An address that was typed is one entry further. */
  let gone = 0
  entries.listen((_to, _from, { delta }) => gone = delta || 1)
  let agreed = false
  async function askAndGo(go: () => unknown, ask?: Layer['ask']) {
    agreed = await mayGo(ask)
    if (agreed)
      go()
  }

  router.beforeEach((to, from) => {
    const by = gone
    gone = 0
    if (agreed) {
      agreed = false
      return true
    }
    const what = outcome({ by, within: to.fullPath === from.fullPath }, layers)
    if (what === 'on')
      entries.go(-1)
    if (what === 'on' || what === 'made')
      return true
    if (what === 'back') {
      const latest = layers.at(-1)!
      return refuse(() => layers.includes(latest) && latest.back())
    }
    // The question stands on the screen that it is about, where the back key can take it back.
    return by ? refuse(() => askAndGo(() => entries.go(by), what.ask)) : mayGo(what.ask)
  })

  /** The layer of a screen that is a piece of work itself. Whom the service has signed out can't stay. */
  const work: Layer = {
    loses: () => !!useStore().token,
    back: () => askAndGo(() => history.state.back ? entries.go(-2) : router.replace('/')),
  }

  let forget = () => {}
  router.afterEach(async (to, from, failure) => {
    if (failure)
      return
    if (to.path !== from.path) {
      ignoreTaps()
      takeBackQuestions()
      forget()
      forget = to.meta.beforeRedirectConfirm ? lay(work) : () => {}
    }
    // The views of the screen before go with it.
    await nextTick()
    addEntry()
  })

  // It closes what covers a screen, as the back key does. A list that is open in there has its own.
  addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.isComposing || !isCovered() || (event.target as Element).ariaExpanded === 'true')
      return
    event.stopPropagation()
    void layers.at(-1)?.back()
  }, true)
}
