/**
 * Makes the Tab key continue in the current view after the view has changed. The browser can't do this, because the
 * focused element was in the old view.
 */

/** The last button that was focused or clicked. Some browsers don't focus a button when it is clicked. */
let lastUsedButton: HTMLElement | undefined
export const getLastUsedButton = (): HTMLElement | undefined => lastUsedButton

let moveFocusToView: (() => boolean) | undefined
/**
 * Until the next click, or until a button gets the focus, calls `moveFocus` when the Tab key is pressed and no element
 * has the focus. `moveFocus` must move the focus into the current view, and return true if the browser must not move the
 * focus any further.
 */
export const onTabWithoutFocus = (moveFocus: () => boolean): void => void (moveFocusToView = moveFocus)

/** Makes the browser move the focus to the first control in `view` when it handles the current press of the Tab key. */
export function startTabOrderAt(view: HTMLElement | null): void {
  view?.setAttribute('tabindex', '-1')
  view?.focus({ preventScroll: true })
  view?.removeAttribute('tabindex')
}

/** Installs the listeners of this module. */
export function moveTabFocusToNewView(): void {
  for (const type of ['focusin', 'click']) {
    addEventListener(type, ({ target }) => {
      const button = target instanceof Element && target.closest('button')
      if (!button)
        return
      lastUsedButton = button
      // From now on the browser knows where the Tab key continues, even if this button disappears.
      moveFocusToView = undefined
    }, true)
  }
  addEventListener('keydown', (event) => {
    if (event.key === 'Tab' && document.activeElement === document.body && moveFocusToView?.())
      event.preventDefault()
  })
  // After a click, the Tab key continues from the clicked position. The browser does this itself.
  addEventListener('pointerdown', () => moveFocusToView = undefined, true)
}
