import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { showWithoutInterrupting } from './composables/avoidInterruptions'
import { createUserSwitchHandler } from './composables/userSwitch'
import { currentEdition, editionId, serviceRoot } from './config/buildSettings'
import { eventBusKey } from './config/eventBusKey'
import { router } from './router'
import { useStore } from './store'
import { persistStore } from './store/persist'
import { delayChangeEventsUntilMouseUp } from './utils/changeEvents'
import { pauseTimersWhilePageIsHidden } from './utils/clock'
import { isInDesktopShell } from './utils/desktopShell'
import { preventDragging } from './utils/dragging'
import { eventBus } from './utils/eventBus'
import { waitForBrowserIdle } from './utils/idle'
import { cancelNavigation } from './utils/layers'
import { preventMenuOnLongPress } from './utils/longPressMenu'
import { closeModalOnEscape } from './utils/modals'
import { reloadFailedStyleSheets } from './utils/moduleLoader'
import { preloadToasts, startCountingUserInputs } from './utils/notice'
import { getNativePhoneApp } from './utils/phoneShell'
import { preventQuickFind } from './utils/quickFind'
import { setSessionCallbacks } from './utils/request'
import { showScrollShadows } from './utils/scrollShadows'
import { storage } from './utils/storage'
import { moveTabFocusToNewView } from './utils/tabFocus'
import { preventRepeatedClicks } from './utils/taps'
import { connectUser } from './utils/userSettings'
import './utils/polyfills'
import './style/index.css'

const app = createApp(App).use(createPinia())
const store = useStore()
document.addEventListener('deviceready', () => store.platform = getNativePhoneApp()?.platform ?? '')

// In the desktop shell, the user must sign in again after every start.
persistStore(store, `beadwise-${editionId}`, isInDesktopShell ? currentEdition.persisted : [...currentEdition.persisted, 'userInfo', 'token'], createUserSwitchHandler(router))

setSessionCallbacks({
  getToken: () => store.token,
  saveToken: token => void (store.token = token),
  onTokenRejected() {
    store.signOut()
    void router.replace({ name: 'login' })
  },
  signInAgain() {
    store.signOut()
    location.reload()
  },
  showWithoutInterrupting,
})

connectUser(() => ({ engine: store.speech, user: store.user, serviceRoot, scale: Number(store.scaleNum) }))

if (!storage.getItem('pageTheme'))
  storage.setItem('pageTheme', 'light')

preventRepeatedClicks()
preventMenuOnLongPress()
preventDragging()
if (editionId === 'student')
  preventQuickFind()
delayChangeEventsUntilMouseUp()
reloadFailedStyleSheets()
startCountingUserInputs()
addEventListener('input', cancelNavigation, true)
closeModalOnEscape()
moveTabFocusToNewView()
showScrollShadows()
pauseTimersWhilePageIsHidden()

// Browsers don't load a picture again after it has failed.
const importPictureRetries = () => import('./utils/missingPictures')
const retryMissingPictures = () => importPictureRetries().then(module => module.retryMissingPictures(), () => {})
addEventListener('error', ({ target }) => target instanceof HTMLImageElement && retryMissingPictures(), true)
addEventListener('online', retryMissingPictures)

app.config.globalProperties.$eventBusKey = eventBusKey
app.config.globalProperties.$bus = eventBus
app.use(router)
// Wait until the first screen is loaded. Until then, the user sees the static content of the HTML page.
void router.isReady().then(() => app.mount('#app'))

// Load the fonts and the code for messages and pictures after the first screen and its pictures, so that the first
// screen appears sooner. Until then, the text uses a system font.
const pageLoaded = new Promise(resolve => addEventListener('load', resolve, { once: true }))
void Promise.all([router.isReady(), pageLoaded]).then(waitForBrowserIdle).then(() => Promise.allSettled([
  preloadToasts(),
  import('./style/fonts'),
  importPictureRetries(),
  import('./utils/preload').then(({ keepDisplayedPictures }) => keepDisplayedPictures()),
]))

// Load the sound module only after the sign-in. This is slow on a cheap tablet and would disturb a child who is typing.
const removeHook = router.afterEach(async ({ name }, _, failure) => {
  if (failure || name === 'login')
    return
  removeHook()
  await waitForBrowserIdle()
  // Ignore a failure. The first screen that needs the sound module loads it again.
  import('./utils/audios').then(({ AudioCtrl }) => AudioCtrl.getAC(), () => {})
})
