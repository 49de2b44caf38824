/**
 * Modals: dialogs and loading overlays that block the page, or a part of it. Only the latest modal reacts to taps and
 * keys, because the elements behind it are `inert`. Elements outside `#app`, such as toasts and the dropdown lists of
 * the UI libraries, are never blocked.
 */
import { layers } from './layers'

interface Modal {
  /** Undefined for a dialog of a UI library. Such a dialog is outside `#app`. */
  element?: HTMLElement
  /** Element that had the focus before the modal opened. It gets the focus back when the modal closes. */
  previousFocus: HTMLElement | null
}

const openModals: Modal[] = []
let blockedElements: HTMLElement[] = []

/** Detects elements that are added behind an open modal, because they must be blocked too. */
let newElementObserver: MutationObserver | undefined

/**
 * Returns the area that a modal blocks. A modal with `position: fixed` blocks the whole application. Any other modal
 * blocks the closest positioned element around it, for example the part of the page beside the menu.
 */
function findBlockedArea(modal: HTMLElement, app: HTMLElement): HTMLElement {
  if (getComputedStyle(modal).position === 'fixed')
    return app
  // `offsetParent` isn't usable here, because it also stops at elements with CSS `zoom`.
  let ancestor = modal.parentElement!
  while (ancestor !== app && getComputedStyle(ancestor).position === 'static')
    ancestor = ancestor.parentElement!
  return ancestor
}

/** Returns the elements around a modal, from its parent up to the area that it blocks. */
function findParentsInBlockedArea(modal: HTMLElement, app: HTMLElement): HTMLElement[] {
  const blockedArea = findBlockedArea(modal, app)
  const parents: HTMLElement[] = []
  for (let element = modal; element !== blockedArea; element = element.parentElement!)
    parents.push(element.parentElement!)
  return parents
}

/** Blocks everything behind the latest modal, and unblocks all other elements. */
function updateBlockedElements() {
  newElementObserver?.disconnect()
  newElementObserver = new MutationObserver(updateBlockedElements)
  const previouslyBlocked = blockedElements
  const app = document.getElementById('app')!
  const modal = openModals.at(-1)?.element
  if (modal && app.contains(modal)) {
    const parents = findParentsInBlockedArea(modal, app)
    const children = parents.flatMap(parent => [...parent.children] as HTMLElement[])
    blockedElements = children.filter(child => !child.contains(modal))
    for (const parent of parents)
      newElementObserver.observe(parent, { childList: true })
  }
  else {
    blockedElements = openModals.length ? [app] : []
  }
  // Set the attribute, not the property. Browsers before Chromium 102 know neither, but `useKeyboardInput` checks the
  // attribute.
  previouslyBlocked.filter(element => !blockedElements.includes(element)).forEach(element => element.removeAttribute('inert'))
  blockedElements.forEach(element => element.setAttribute('inert', ''))
}

/**
 * While a modal is open, makes the Escape key do the same as the phone's back button. An open dropdown list handles
 * Escape itself, and so does an input method (IME). In Safari, only the code 229 shows that the IME has used the key.
 */
export function closeModalOnEscape(): void {
  addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.isComposing || event.keyCode === 229 || !openModals.length || (event.target as Element).ariaExpanded === 'true')
      return
    event.stopPropagation()
    void layers.at(-1)?.onBackButton()
  }, true)
}

/**
 * Blocks the page behind a modal and moves the focus into the modal. Call it without `modalElement` for a dialog of a
 * UI library. Returns a function that unblocks the page and restores the focus.
 */
export function blockPageBehindModal(modalElement?: HTMLElement): () => void {
  const modal: Modal = { element: modalElement, previousFocus: document.activeElement as HTMLElement | null }
  openModals.push(modal)
  updateBlockedElements()
  modalElement?.focus({ preventScroll: true })
  const isInModalOrOutsideApp = (node: Element | null) => modalElement?.contains(node) || !document.getElementById('app')!.contains(node)

  return () => {
    const index = openModals.indexOf(modal)
    const modalAbove = openModals.at(index + 1)
    openModals.splice(index, 1)
    updateBlockedElements()
    if (modalAbove) {
      // The modal above this one restores the focus for both. Example: a request closes its dialog while the loading
      // overlay of the request is still visible.
      if (isInModalOrOutsideApp(modalAbove.previousFocus))
        modalAbove.previousFocus = modal.previousFocus
    }
    // Don't take the focus away from another element that the user has selected in the meantime.
    else if (isInModalOrOutsideApp(document.activeElement)) {
      restoreFocus(modal.previousFocus)
    }
  }
}

function restoreFocus(element: HTMLElement | null) {
  // On a touch screen, don't focus a text field, because that would open the on-screen keyboard.
  if (element?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches)
    return
  element?.focus({ preventScroll: true })
}
