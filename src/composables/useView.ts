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
 * From that follows: a second tap meant for the view before does nothing; the next Tab leads into the view that has come,
 * or back to the button that led away; the phone's back key does what the arrow of the latest view does, and asks what it
 * asks; and where something would be lost, every other way out asks too (`guardHistory.ts`).
 */
import type { Layer } from '@/utils/layers'
import { getCurrentInstance, watch } from 'vue'
import { lay } from '@/utils/layers'
import { beforeLeavingDialog, closeComplaints, takeBackQuestions } from '@/utils/notice'
import { ignoreTaps } from '@/utils/taps'
import { useActive } from './useActive'
import { useLifetime } from './useLifetime'

interface Way extends Pick<Layer, 'ask' | 'loses'> {
  /** Leads back to the view before, after the question, where there is one. */
  close: () => unknown
  /** It is a part of what is on show, such as a field that opens for typing: what was said about that still holds. */
  within?: boolean
}

/** One question at a time, whoever asks. */
let question: Promise<boolean> | undefined
export function mayGo(ask: Way['ask'] = beforeLeavingDialog) {
  return question ??= ask().finally(() => question = undefined)
}

/** The latest button that had the focus, or was pressed: not every browser gives it the focus then. */
let latest: HTMLElement | undefined
const nowhere = () => false
/** Where Tab leads while nobody has the focus: what had it has gone with the view before. Tells whether somebody is there now. */
let lead: () => boolean = nowhere

export function followTab() {
  for (const type of ['focusin', 'click']) {
    addEventListener(type, ({ target }) => {
      const button = target instanceof Element && target.closest('button')
      if (button)
        latest = button
    }, true)
  }
  addEventListener('keydown', (event) => {
    if (event.key === 'Tab' && document.activeElement === document.body && lead())
      event.preventDefault()
  })
  // From there the browser goes on by itself.
  addEventListener('pointerdown', () => void (lead = nowhere), true)
}

/** `shown` gives something else for every view, and nothing for the screen's own. The result is for the arrow. */
export function useView(shown: () => unknown, way: Way) {
  const life = useLifetime()
  let forget = () => {}
  const host = getCurrentInstance()!.proxy!
  /** What led away from the screen's own view. */
  let left: HTMLElement | undefined

  function leadHere() {
    if (!shown())
      left?.focus()
    if (document.activeElement !== document.body)
      return true
    // The browser goes on from what had the focus last.
    const view: HTMLElement | null = host.$el instanceof HTMLElement ? host.$el : host.$el.parentElement
    view?.setAttribute('tabindex', '-1')
    view?.focus({ preventScroll: true })
    view?.removeAttribute('tabindex')
    return false
  }

  async function back() {
    const asked = shown()
    // A drill may have ended meanwhile, and its result isn't what the question was about.
    if (!way.ask || (await life.of(mayGo(way.ask)) && shown() === asked))
      way.close()
  }

  const active = useActive()
  watch(() => active.value && shown(), (now, before) => {
    if (!now)
      forget()
    else if (!before)
      forget = lay({ ...way, back })
    if (!now && !before)
      return
    ignoreTaps()
    if (!before)
      left = latest
    lead = leadHere
    if (!way.within)
      closeComplaints()
    // Whether to leave was asked of the view before.
    if (question)
      takeBackQuestions()
  }, { immediate: true, flush: 'post' })
  life.own(() => forget())

  return back
}
