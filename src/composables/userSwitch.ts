/**
 * Keeps each tab on the user who is signed in on the device. If another user signs in in another tab, this tab closes
 * the old user's screen and shows a message with the new user's name. This also works after the browser has suspended
 * or unloaded this tab.
 */
import type { Router } from 'vue-router'
import { nextTick } from 'vue'
import { START_LOCATION } from 'vue-router'
import { editionId } from '@/config/buildSettings'
import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { tabStorage } from '@/utils/storage'

/**
 * Storage key of the account that last used this tab. Each edition has its own key, because editions may share an
 * origin.
 */
const lastAccountKey = `${editionId}Account`

/**
 * Returns a callback that must be called when another tab has signed a user in or out. The callback shows the sign-in
 * screen and calls `loadUserFromDevice` to update the store. If a user is signed in now, it opens the home screen.
 */
export function createUserSwitchHandler(router: Router): (loadUserFromDevice: () => void) => Promise<void> {
  const store = useStore()
  const saveLastAccount = () => store.user && tabStorage.setItem(lastAccountKey, store.user.account)

  /** Returns whether another user has signed in since this tab was last used. Shows a message if so. */
  function checkForNewUser(): boolean {
    const lastAccount = tabStorage.getItem(lastAccountKey)
    if (!lastAccount || !store.user || store.user.account === lastAccount)
      return false
    saveLastAccount()
    void toast('warning', `现在登录的是${store.user.name}`)
    return true
  }

  router.beforeEach((_, from) => from === START_LOCATION && checkForNewUser() ? '/' : true)
  router.afterEach(saveLastAccount)

  return async (loadUserFromDevice) => {
    store.signOut()
    await router.replace({ name: 'login' })
    // Wait until the old screen is unmounted. This cancels its pending work before the new user is loaded.
    await nextTick()
    loadUserFromDevice()
    if (!store.token)
      return
    checkForNewUser()
    void router.replace('/')
  }
}
