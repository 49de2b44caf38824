/**
 * What covers the page, or a part of it: dialogs, questions, requests that are waited for. Fingers and keys reach the
 * latest alone. The browser keeps them from all that lies below, which is `inert`, and whoever was there goes on there
 * afterwards. What stands beside the application on the page, such as messages and the lists of the control kits,
 * stays within reach.
 */
import { layers } from './layers'

interface Cover {
  /** That of a control kit isn't known, and stands beside the application. */
  element?: HTMLElement
  /** Where somebody was before, and goes on afterwards. */
  user: HTMLElement | null
}

const covers: Cover[] = []
let below: HTMLElement[] = []

/** What comes to the page meanwhile lies below as well. */
let newcomers: MutationObserver | undefined

/** What is fixed covers the page; anything else, such as a certificate beside the menu, what it was placed in. */
function placeOf(element: HTMLElement, page: HTMLElement): HTMLElement {
  if (getComputedStyle(element).position === 'fixed')
    return page
  // The browser's own `offsetParent` may also be one that is zoomed.
  let place = element.parentElement!
  while (place !== page && getComputedStyle(place).position === 'static')
    place = place.parentElement!
  return place
}

function settle() {
  newcomers?.disconnect()
  newcomers = new MutationObserver(settle)
  const app = document.getElementById('app')!
  const latest = covers.at(-1)?.element
  const before = below
  below = []
  if (latest && app.contains(latest)) {
    const covered = placeOf(latest, app)
    for (let at = latest; at !== covered; at = at.parentElement!) {
      const parent = at.parentElement!
      newcomers.observe(parent, { childList: true })
      below.push(...([...parent.children] as HTMLElement[]).filter(element => element !== at))
    }
  }
  else if (covers.length) {
    below.push(app)
  }
  before.filter(element => !below.includes(element)).forEach(element => element.inert = false)
  below.forEach(element => element.inert = true)
}

/** From now on Escape does what the phone's back key does, where something covers the page. A list that is open in there has its own. */
export function followEscape() {
  addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.isComposing || !covers.length || (event.target as Element).ariaExpanded === 'true')
      return
    event.stopPropagation()
    void layers.at(-1)?.back()
  }, true)
}

/** Without an element it is one of a control kit. The result uncovers the page. */
export function cover(element?: HTMLElement): () => void {
  const own: Cover = { element, user: document.activeElement as HTMLElement | null }
  covers.push(own)
  settle()
  element?.focus({ preventScroll: true })
  const isHere = (place: Element | null) => element?.contains(place) || !document.getElementById('app')!.contains(place)

  return () => {
    const at = covers.indexOf(own)
    covers.splice(at, 1)
    settle()
    // What lies above, such as the request that has closed a dialog, gives the focus back for both.
    const above = covers[at]
    if (above && isHere(above.user))
      above.user = own.user
    // Whoever has gone on elsewhere stays there.
    if (above || !isHere(document.activeElement))
      return
    // On a touch screen a field would bring back its keyboard.
    if (!own.user?.matches('input, textarea') || !matchMedia('(pointer: coarse)').matches)
      own.user?.focus({ preventScroll: true })
  }
}
