/**
 * Views that take the place of a screen's own, such as the tasks of a homework, a question or a step of a wizard.
 * The screen keeps them as it likes and says once for each place where they change what is shown there now, and what
 * the arrow of that view does:
 *
 *     const opened = shallowRef<Student>()
 *     const back = useView(() => opened.value?.id, { close: () => opened.value = undefined })
 *
 *     <ClassList v-show="!opened" … />          stays as it was left, with its page and its scroll position
 *     <StudentDetail v-if="opened" @back="back" />
 *
 * From that follows: a second tap meant for the view before does nothing; the phone's back key does what the arrow of
 * the latest view does, and asks what it asks; and where something would be lost, every other way out asks too.
 *
 * In the history all that lies over a screen, its views and what stands above them (`utils/layers.ts`), is one entry more
 * with the same address. The back key leaves that entry. The step is undone and the work of the latest layer done
 * instead, so a view that stays is never left behind.
 */
import type { RouteLocationNormalized, Router } from 'vue-router'
import type { Layer } from '@/utils/layers'
import { nextTick, onActivated, onDeactivated, ref, watch } from 'vue'
import { followLayers, lay, layers } from '@/utils/layers'
import { beforeLeavingDialog, takeBackQuestions } from '@/utils/notice'
import { ignoreTaps } from '@/utils/taps'
import { useLifetime } from './useLifetime'

interface Way extends Pick<Layer, 'ask' | 'loses'> {
  /** Leads back to the view before, after the question, where there is one. */
  close: () => unknown
}

/** One question at a time, whoever asks. */
let question: Promise<boolean> | undefined
function mayGo(ask: Way['ask'] = beforeLeavingDialog) {
  return question ??= ask().finally(() => question = undefined)
}

/** `shown` gives something else for every view, and nothing for the screen's own. The result is for the arrow. */
export function useView(shown: () => unknown, way: Way) {
  const life = useLifetime()
  let forget = () => {}

  async function back() {
    const asked = shown()
    // A drill may have ended meanwhile, and its result isn't what the question was about.
    if (!way.ask || (await life.of(mayGo(way.ask)) && shown() === asked))
      way.close()
  }

  // A screen may be kept alive behind another one.
  const active = ref(true)
  onActivated(() => active.value = true)
  onDeactivated(() => active.value = false)

  watch(() => active.value && shown(), (now, before) => {
    if (!now)
      forget()
    else if (!before)
      forget = lay({ ...way, back })
    if (!now && !before)
      return
    ignoreTaps()
    // Whether to leave was asked of the view before.
    if (question)
      takeBackQuestions()
  }, { immediate: true, flush: 'post' })
  life.own(() => forget())

  return back
}

/** Lets the history and the ways out of a screen follow what lies over it. */
export function guardViews(router: Router) {
  const entries = router.options.history
  const address = () => router.currentRoute.value.fullPath

  /** A step in the history that has been asked for and isn't made yet. */
  let step: Promise<void> | undefined
  function awaitStep() {
    return step = new Promise(made => addEventListener('popstate', made, { once: true })).then(() => {
      step = undefined
      settle()
    })
  }

  /** Adds the entry of the layers, or leaves it. A replaced address keeps the mark of the one before, so that says whose it is. */
  function settle() {
    if (step || !!layers.length === (history.state.views === address()))
      return
    if (layers.length) {
      // It tells the same way back as the screen's own entry.
      const { kept, back } = history.state
      entries.push(address(), { kept, back, views: address() })
    }
    else {
      void awaitStep()
      entries.go(-1, false)
    }
  }
  const count = ref(0)
  followLayers(() => count.value = layers.length)
  watch(count, settle, { flush: 'post' })

  /** Whether the screen may be left by a way that isn't the arrow of its view. */
  async function mayLeave(from: RouteLocationNormalized) {
    const holder = layers.find(layer => layer.loses?.())
    const may = (!from.meta.beforeRedirectConfirm || await mayGo()) && (!holder || await mayGo(holder.ask))
    // The question had its own entry.
    await nextTick()
    await step
    return may
  }

  /** How far somebody has just gone in the history, as with the back key. An address that was typed is one entry further. */
  let gone = 0
  entries.listen((_to, _from, { delta }) => gone = delta || 1)
  let isAgreed = false

  router.beforeEach(async (to, from) => {
    const delta = gone
    gone = 0
    const latest = layers.at(-1)
    if (to.fullPath === from.fullPath) {
      // Once it is refused, the router takes the step back by itself.
      if (latest)
        void awaitStep().then(latest.back)
      return !latest
    }
    if (isAgreed || !delta) {
      const may = isAgreed || await mayLeave(from)
      isAgreed = false
      return may
    }
    if (!from.meta.beforeRedirectConfirm && !layers.some(layer => layer.loses?.()))
      return
    // The question stands on the screen that it is about, where the back key can take it back.
    void awaitStep().then(async () => {
      isAgreed = await mayLeave(from)
      if (isAgreed)
        entries.go(delta)
    })
    return false
  })

  router.afterEach(async (to, from, failure) => {
    if (failure)
      return
    if (to.path !== from.path) {
      ignoreTaps()
      takeBackQuestions()
    }
    // The views of the screen before go with it.
    await nextTick()
    settle()
  })
}
