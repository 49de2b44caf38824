import { userSettings } from './userSettings'

/** Somebody else may have signed in since. */
export const placeOf = (name: string) => `${userSettings().user?.account}/${name}`

/** What the present entry in the history keeps for the user who comes back to it. */
export const kept = (name: string): unknown => history.state?.kept?.[placeOf(name)]

export function keep(name: string, value: string | number) {
  history.replaceState({ ...history.state, kept: { ...history.state?.kept, [placeOf(name)]: value } }, '')
}
