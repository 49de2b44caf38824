/** Stores values with the current entry of the browser history, so that a screen can restore them after "back". */
import { userSettings } from './userSettings'

/** Returns the key of a stored value. It contains the account, because another user may sign in later. */
export const placeOf = (name: string): string => `${userSettings().user?.account}/${name}`

/** Returns the value that was stored with the current history entry, or undefined. */
export const kept = (name: string): unknown => history.state?.kept?.[placeOf(name)]

export function keep(name: string, value: string | number) {
  history.replaceState({ ...history.state, kept: { ...history.state?.kept, [placeOf(name)]: value } }, '')
}
