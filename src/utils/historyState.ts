/** Stores values with the current entry of the browser history, so that a screen can restore them after "back". */
import { getUserSettings } from './userSettings'

/** Returns the key of a stored value. It contains the account, because another user may sign in later. */
export const getHistoryStateKey = (name: string): string => `${getUserSettings().user?.account}/${name}`

/** Returns the value that was stored with the current history entry, or undefined. */
export const getHistoryStateValue = (name: string): unknown => history.state?.kept?.[getHistoryStateKey(name)]

export function setHistoryStateValue(name: string, value: string | number): void {
  history.replaceState({ ...history.state, kept: { ...history.state?.kept, [getHistoryStateKey(name)]: value } }, '')
}
