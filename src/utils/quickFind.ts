/**
 * Prevents Firefox from opening its search bar when / or ' is typed outside a text field. The search bar would receive
 * the next digits that a child types as an answer. The user can still open it with Ctrl+F.
 */
export function preventQuickFind(): void {
  addEventListener('keydown', (event) => {
    const { key, ctrlKey, metaKey, altKey, target } = event
    const isQuickFindKey = (key === '/' || key === '\'') && !ctrlKey && !metaKey && !altKey
    if (isQuickFindKey && !(target as Element).matches(':read-write'))
      event.preventDefault()
  })
}
