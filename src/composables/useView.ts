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
 * In the history all open views together are one entry more with the same address. The back key leaves that entry.
 * The step is undone and the arrow's work done instead, so a view that stays is never left behind.
 */
import type { Router } from 'vue-router'
import { nextTick, onActivated, onDeactivated, ref, shallowReactive, watch } from 'vue'
import { beforeLeavingDialog } from '@/utils/notice'
import { ignoreTaps } from '@/utils/taps'
import { useLifetime } from './useLifetime'

interface Way {
  /** Leads back to the view before. */
  close: () => unknown
  /** Asked before that, where there is something to ask. */
  ask?: () => Promise<boolean>
  /** Something would be lost: whoever leaves the screen by another way is asked as well. */
  loses?: () => boolean
}

interface OpenView extends Way {
  back: () => Promise<void>
}

/** The latest last. */
const open = shallowReactive<OpenView[]>([])

/** One question at a time, whoever asks. */
let question: Promise<boolean> | undefined
function mayGo(ask: Way['ask'] = beforeLeavingDialog) {
  return question ??= ask().finally(() => question = undefined)
}

/** Whether the present screen may be left by a way that isn't its arrow. */
async function mayLeave() {
  const holder = open.find(view => view.loses?.())
  return !holder || mayGo(holder.ask)
}

/** `shown` gives something else for every view, and nothing for the screen's own. The result is for the arrow. */
export function useView(shown: () => unknown, way: Way) {
  const life = useLifetime()
  const view: OpenView = { ...way, back }

  async function back() {
    const asked = shown()
    // A drill may have ended meanwhile, and its result isn't what the question was about.
    if (!way.ask || (await life.of(mayGo(way.ask)) && shown() === asked))
      way.close()
  }

  function forget() {
    const at = open.indexOf(view)
    if (at >= 0)
      open.splice(at, 1)
  }

  // A screen may be kept alive behind another one.
  const active = ref(true)
  onActivated(() => active.value = true)
  onDeactivated(() => active.value = false)

  watch(() => active.value && shown(), (now, before) => {
    if (!now)
      forget()
    else if (!open.includes(view))
      open.push(view)
    if (now || before)
      ignoreTaps()
  }, { immediate: true, flush: 'post' })
  life.own(forget)

  return back
}

/** Lets the history and the ways out of a screen follow its views. */
export function guardViews(router: Router) {
  const entries = router.options.history
  const address = () => router.currentRoute.value.fullPath
  /** A step in the history has been asked for and isn't made yet. */
  let steps = false

  async function step() {
    steps = true
    await new Promise(made => addEventListener('popstate', made, { once: true }))
    steps = false
    settle()
  }

  /** Adds the entry of the open views, or leaves it. A replaced address keeps the mark of the one before, so that says whose it is. */
  function settle() {
    if (steps || !!open.length === (history.state.views === address()))
      return
    if (open.length) {
      // It tells the same way back as the screen's own entry.
      const { kept, back } = history.state
      entries.push(address(), { kept, back, views: address() })
    }
    else {
      void step()
      entries.go(-1, false)
    }
  }
  watch(() => open.length, settle, { flush: 'post' })

  router.beforeEach(async (to, from) => {
    if (to.fullPath !== from.fullPath)
      return (!from.meta.beforeRedirectConfirm || await mayGo()) && await mayLeave()
    const view = open.at(-1)
    if (!view)
      return
    // Once it is refused, the router takes the step back by itself.
    void step().then(view.back)
    return false
  })

  router.afterEach(async (to, from, failure) => {
    if (failure)
      return
    if (to.path !== from.path)
      ignoreTaps()
    // The views of the screen before go with it.
    await nextTick()
    settle()
  })
}
