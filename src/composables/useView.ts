/**
 * A view replaces the content of a screen without changing the route, for example to show one student of a list. The
 * screen stores which view is open. For each place where views change, it calls `useView` once, with a function that
 * returns the open view and a function that closes it:
 *
 *     const opened = shallowRef<Student>()
 *     const goBack = useView(() => opened.value?.id, { close: () => opened.value = undefined })
 *
 *     <ClassList v-show="!opened" … />          keeps its page and scroll position
 *     <StudentDetail v-if="opened" @back="goBack" />
 *
 * `useView` then does the following:
 * - After a change of the view, it ignores taps for a moment, because they were meant for the old view.
 * - The Tab key moves the focus into the new view. After a view was closed, it moves the focus to the button that had
 *   opened this view.
 * - The phone's back button closes the latest view, in the same way as the view's own back arrow.
 * - If data would be lost, the user must confirm before leaving the screen (see `navigationGuards.ts`).
 */
import type { Layer } from '@/utils/layers'
import { getCurrentInstance, watch } from 'vue'
import { pushLayer } from '@/utils/layers'
import { beforeLeavingDialog, cancelDialogs, closeWarningsAndErrors } from '@/utils/notice'
import { ignoreTapsBriefly } from '@/utils/taps'
import { useIsScreenActive } from './useIsScreenActive'
import { useLifetime } from './useLifetime'

interface ViewOptions extends Pick<Layer, 'confirmLeaving' | 'hasUnsavedWork'> {
  /** Closes the view. If there is a confirm dialog, this is called after the user has confirmed. */
  close: () => unknown
  /** True for a small part of the screen, such as an input field. Messages then stay visible when it opens. */
  isPartOfScreen?: boolean
}

/** Result of the open confirm dialog. There is only one such dialog at a time. */
let openConfirmation: Promise<boolean> | undefined

/** Asks the user to confirm leaving a view or screen. Returns true if the user has confirmed. */
export function askBeforeLeaving(showDialog: () => Promise<boolean> = beforeLeavingDialog): Promise<boolean> {
  return openConfirmation ??= showDialog().finally(() => openConfirmation = undefined)
}

/** The last button that was focused or clicked. Some browsers don't focus a button when it is clicked. */
let lastUsedButton: HTMLElement | undefined
const keepFocus = () => false
/**
 * Called when the Tab key is pressed and no element has the focus, because the focused element was in the old view.
 * Moves the focus into the current view. Returns true if the browser must not move the focus any further.
 */
let moveFocusToView: () => boolean = keepFocus

/** Makes the Tab key continue in the current view after the view has changed. */
export function moveTabFocusToNewView(): void {
  for (const type of ['focusin', 'click']) {
    addEventListener(type, ({ target }) => {
      const button = target instanceof Element && target.closest('button')
      if (button)
        lastUsedButton = button
    }, true)
  }
  addEventListener('keydown', (event) => {
    if (event.key === 'Tab' && document.activeElement === document.body && moveFocusToView())
      event.preventDefault()
  })
  // After a click, the Tab key continues from the clicked position. The browser does this itself.
  addEventListener('pointerdown', () => void (moveFocusToView = keepFocus), true)
}

/**
 * `getOpenView` must return a different value for each view, and undefined or false if no view is open. Returns the
 * function for the back arrow of the view.
 */
export function useView(getOpenView: () => unknown, options: ViewOptions): () => Promise<void> {
  const life = useLifetime()
  let removeLayer = () => {}
  const component = getCurrentInstance()!.proxy!
  /** The button that the user pressed before the view opened. */
  let openingButton: HTMLElement | undefined

  function moveFocusHere(): boolean {
    if (!getOpenView())
      openingButton?.focus()
    if (document.activeElement !== document.body)
      return true
    // Focus the view for a moment. The browser then moves the focus to the first control in the view.
    const view: HTMLElement | null = component.$el instanceof HTMLElement ? component.$el : component.$el.parentElement
    view?.setAttribute('tabindex', '-1')
    view?.focus({ preventScroll: true })
    view?.removeAttribute('tabindex')
    return false
  }

  async function goBack() {
    const viewToClose = getOpenView()
    // Another view may have opened during the confirm dialog, such as the result of a drill. Don't close that view.
    if (!options.confirmLeaving || (await life.unlessEnded(askBeforeLeaving(options.confirmLeaving)) && getOpenView() === viewToClose))
      options.close()
  }

  const isActive = useIsScreenActive()
  watch(() => isActive.value && getOpenView(), (newView, oldView) => {
    if (!newView)
      removeLayer()
    else if (!oldView)
      removeLayer = pushLayer({ ...options, onBackButton: goBack })
    if (!newView && !oldView)
      return
    ignoreTapsBriefly()
    if (!oldView)
      openingButton = lastUsedButton
    moveFocusToView = moveFocusHere
    if (!options.isPartOfScreen)
      closeWarningsAndErrors()
    // Close the confirm dialog, because it was about leaving the old view.
    if (openConfirmation)
      cancelDialogs()
  }, { immediate: true, flush: 'post' })
  life.onEnd(() => removeLayer())

  return goBack
}
