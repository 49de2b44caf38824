/**
 * A tab works for the user who is signed in on the device. Another tab may sign in somebody else, also while this one
 * sleeps or after a tablet has put it away: then nothing of the one before is left on show, and the next one is told.
 */
import type { Router } from 'vue-router'
import { nextTick } from 'vue'
import { START_LOCATION } from 'vue-router'
import { editionId } from '@/config/build'
import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { tabStorage } from '@/utils/storage'

/** Under it lies the account for which this tab was last used. The editions may come from one place. */
const key = `${editionId}Account`

/** The result is called when another tab has signed somebody in or out; `takeOver` gives this tab the user of the device. */
export function followUser(router: Router) {
  const store = useStore()
  const note = () => store.user && tabStorage.setItem(key, store.user.account)

  /** Tells whether it is somebody else, and says so. */
  function hasChanged() {
    const last = tabStorage.getItem(key)
    if (!last || !store.user || store.user.account === last)
      return false
    note()
    void toast('warning', `现在登录的是${store.user.name}`)
    return true
  }

  router.beforeEach((_, from) => from === START_LOCATION && hasChanged() ? '/' : true)
  router.afterEach(note)

  let following = false
  return async (takeOver: () => void) => {
    if (following)
      return
    following = true
    store.signOut()
    await router.replace({ name: 'login' })
    // By then the screen has gone with all that it was about to do.
    await nextTick()
    following = false
    takeOver()
    if (!store.token)
      return
    hasChanged()
    void router.replace('/')
  }
}
