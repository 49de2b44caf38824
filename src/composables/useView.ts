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
import { getLastUsedButton, onTabWithoutFocus, startTabOrderAt } from '@/utils/tabFocus'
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

/**
 * `getOpenView` must return a different value for each view, and undefined or false if no view is open. Returns the
 * function for the back arrow of the view.
 */
export function useView(getOpenView: () => unknown, options: ViewOptions): () => Promise<void> {
  const life = useLifetime()
  const isActive = useIsScreenActive()
  const component = getCurrentInstance()!.proxy!
  let removeLayer = () => {}
  /** The button that the user pressed before the view opened. */
  let openingButton: HTMLElement | undefined

  async function goBack() {
    const viewToClose = getOpenView()
    if (options.confirmLeaving) {
      const isConfirmed = await life.unlessEnded(askBeforeLeaving(options.confirmLeaving))
      // Another view may have opened during the confirm dialog, such as the result of a drill. Don't close that view.
      if (!isConfirmed || getOpenView() !== viewToClose)
        return
    }
    options.close()
  }

  /** Returns true if the browser must not move the focus any further. */
  function moveFocusHere(): boolean {
    if (!getOpenView())
      openingButton?.focus()
    if (document.activeElement !== document.body)
      return true
    // `$el` is a text node if the component has several root elements.
    const root: Node = component.$el
    startTabOrderAt(root instanceof HTMLElement ? root : root.parentElement)
    return false
  }

  watch(() => isActive.value && getOpenView(), (newView, oldView) => {
    if (!newView && !oldView)
      return
    if (!newView) {
      removeLayer()
    }
    else if (!oldView) {
      removeLayer = pushLayer({ ...options, onBackButton: goBack })
      openingButton = getLastUsedButton()
    }
    ignoreTapsBriefly()
    onTabWithoutFocus(moveFocusHere)
    if (!options.isPartOfScreen)
      closeWarningsAndErrors()
    // Close the confirm dialog, because it was about leaving the old view.
    if (openConfirmation)
      cancelDialogs()
  }, { immediate: true, flush: 'post' })
  life.onEnd(() => removeLayer())

  return goBack
}
