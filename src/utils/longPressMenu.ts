/**
 * Prevents the menu that browsers open after a long press with a finger: on Android for pictures, on touch screens with
 * Windows everywhere. On iPads, styles prevent it (`-webkit-touch-callout`), with the same exception for pictures. The
 * menu of the right mouse button still opens.
 */
export function preventMenuOnLongPress(): void {
  addEventListener('contextmenu', (event) => {
    // Only the poster and the certificates are data URLs. The user may want to save them with this menu. In text fields,
    // the menu is needed to paste.
    if (event.pointerType === 'touch' && !(event.target as Element).matches('img[src^="data:"], input, textarea'))
      event.preventDefault()
  })
}
