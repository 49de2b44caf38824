/** What the present entry in the history keeps for whoever comes back to it. */
export const kept = (name: string): unknown => history.state?.kept?.[name]

export function keep(name: string, value: string | number) {
  history.replaceState({ ...history.state, kept: { ...history.state?.kept, [name]: value } }, '')
}
