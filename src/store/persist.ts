/**
 * Saves some fields of the store on the device and keeps them the same in all tabs:
 *
 * - When this tab changes a field, `saveChange` writes it to the storage.
 * - When another tab has written to the storage, `loadChangesOfOtherTabs` copies the new values into the store.
 *
 * A suspended tab gets no `storage` events, so its store may be outdated when it changes a field. Therefore,
 * `saveChange` first reads what other tabs have stored, and keeps their changes. If another user has signed in
 * meanwhile, it doesn't save the old user's fields, but switches this tab to the new user.
 */
import type { Store } from 'pinia'
import type { Fields } from './storedFields'
import { toRaw } from 'vue'
import { isSameUser, isSignInComplete, mergeValues, readStoredFields, writeStoredFields } from './storedFields'
import { watchFields } from './watchFields'

/**
 * Loads the stored fields into the store and then keeps both the same. `onUserChanged` is called when another tab has
 * signed a user in or out. It must sign out the old user in this tab, and then call `loadUser` to load the new user into
 * the store. Until then, it isn't called again.
 */
export function persistStore(store: Store, storageKey: string, fields: readonly string[], onUserChanged: (loadUser: () => void) => void): void {
  const state = store.$state as Fields
  /** Returns the values of this tab, without the reactive proxies, which are slow for large records. */
  const getFields = (names: readonly string[]): Fields => Object.fromEntries(names.map(name => [name, toRaw(state[name])]))
  const initialFields = getFields(fields)
  const readStorage = () => readStoredFields(storageKey, initialFields)
  /** These fields belong to one user. They are written together, and only for the user who is signed in on the device. */
  const userFields = fields.filter(field => ['institutions', 'userInfo', 'token'].includes(field))
  let isSwitchingUser = false

  Object.assign(state, readStorage())
  /** Copies stored values into the store. This doesn't call `saveChange`. */
  const copyToStore = watchFields(state, fields, saveChange)
  // A suspended page gets no `storage` events, so it also checks for changes when it becomes visible again.
  for (const eventName of ['storage', 'visibilitychange', 'pageshow'])
    addEventListener(eventName, loadChangesOfOtherTabs)

  // From this tab to the storage

  /** Called immediately after this tab has changed a field. */
  function saveChange(field: string, valueBefore: unknown) {
    const storedFields = readStorage()
    if (!userFields.includes(field)) {
      const mergedValue = mergeValues(valueBefore, toRaw(state[field]), storedFields[field])
      writeChanges(storedFields, { [field]: mergedValue })
      copyToStore({ [field]: mergedValue })
      return
    }
    // A sign-in replaces the stored user. Any other change is saved only if no other tab has replaced the user.
    const isSignIn = field === 'token' && !!state.token
    const tokenBefore = field === 'token' ? valueBefore : state.token
    if (isSignIn || isSameUser(storedFields, tokenBefore))
      writeChanges(storedFields, getFields(userFields))
    else
      loadChangesOfOtherTabs()
  }

  /** Writes the changed fields and keeps the other stored fields. A field that isn't stored yet is added. */
  function writeChanges(storedFields: Fields, changedFields: Fields) {
    writeStoredFields(storageKey, { ...getFields(fields), ...storedFields, ...changedFields })
  }

  // From the storage to this tab

  /** Called when another tab has changed something, or may have done so while this tab was suspended. */
  function loadChangesOfOtherTabs() {
    const storedFields = readStorage()
    if (isSameUser(storedFields, state.token))
      copyToStore(storedFields)
    // If nobody is signed in here, wait until the sign-in in the other tab is complete.
    else if (state.token || isSignInComplete(storedFields))
      switchUser()
  }

  function switchUser() {
    // `onUserChanged` signs out the old user. This calls `saveChange`, which finds the new user and calls `switchUser`
    // again.
    if (isSwitchingUser)
      return
    isSwitchingUser = true
    onUserChanged(() => {
      isSwitchingUser = false
      const storedFields = readStorage()
      if (isSignInComplete(storedFields))
        copyToStore(storedFields)
    })
  }
}
