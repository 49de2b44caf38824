/**
 * Prevents the menu that browsers on Android open after a long press on a picture. On iPads, a style prevents it
 * (`-webkit-touch-callout`). The menu of the right mouse button still opens.
 */
export function preventPictureMenuOnLongPress(): void {
  addEventListener('contextmenu', (event) => {
    // Only the poster and the certificates are data URLs. The user may want to save them with this menu.
    if (event.pointerType === 'touch' && (event.target as Element).matches('img:not([src^="data:"])'))
      event.preventDefault()
  })
}
