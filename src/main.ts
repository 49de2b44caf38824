import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { followUser } from './composables/followUser'
import { inTime } from './composables/quietMoment'
import { followTab } from './composables/useView'
import { edition, editionId, serviceRoot } from './config/build'
import { eventBusKey } from './config/eventBusKey'
import { router } from './router'
import { useStore } from './store'
import { persist } from './store/persist'
import { bus } from './utils/bus'
import { restOutOfSight } from './utils/clock'
import { followEscape } from './utils/covers'
import { inDesktopShell } from './utils/desktopShell'
import { followEdges } from './utils/edges'
import { idle } from './utils/idle'
import { fetchFirstStyles } from './utils/lateFiles'
import { stay } from './utils/layers'
import { followPictures } from './utils/missingPictures'
import { countPresses, loadMessages } from './utils/notice'
import { phoneShell } from './utils/phoneShell'
import { followPresses } from './utils/press'
import { connectSession } from './utils/request'
import { storage } from './utils/storage'
import { followTaps } from './utils/taps'
import { connectUser } from './utils/userSettings'
import './utils/engines'
import './style/index.css'

const app = createApp(App).use(createPinia())
const store = useStore()
document.addEventListener('deviceready', () => store.platform = phoneShell()?.platform ?? '')

// In the desktop shell, the user must sign in again after every start.
persist(store, `beadwise-${editionId}`, inDesktopShell ? edition.persisted : [...edition.persisted, 'userInfo', 'token'], followUser(router))

connectSession({
  token: () => store.token,
  take: token => void (store.token = token),
  expire() {
    store.signOut()
    void router.replace({ name: 'login' })
  },
  restart() {
    store.signOut()
    location.reload()
  },
  inTime,
})

connectUser(() => ({ engine: store.speech, user: store.user, serviceRoot, scale: Number(store.scaleNum) }))

if (!storage.getItem('pageTheme'))
  storage.setItem('pageTheme', 'light')

followTaps()
followPresses()
fetchFirstStyles()
followPictures()
countPresses()
addEventListener('input', stay, true)
followEscape()
followTab()
followEdges()
restOutOfSight()

app.config.globalProperties.$eventBusKey = eventBusKey
app.config.globalProperties.$bus = bus
app.use(router)
// Wait until the first screen is loaded. Until then, the user sees the static content of the HTML page.
void router.isReady().then(() => app.mount('#app'))

// Load the messages and fonts after the first screen and its pictures, so that the first screen appears sooner. Until
// then, the text uses a system font.
const pageLoaded = new Promise(resolve => addEventListener('load', resolve, { once: true }))
void Promise.all([router.isReady(), pageLoaded]).then(idle).then(() => Promise.allSettled([loadMessages(), import('./style/fonts')]))

// Load the sound after the sign-in screen. This is slow on a cheap tablet and would disturb a child who is typing.
const removeHook = router.afterEach(async ({ name }, _, failure) => {
  if (failure || name === 'login')
    return
  removeHook()
  await idle()
  // Ignore a failure. The sound module is loaded again when the first sound is played.
  import('./utils/audios').then(({ AudioCtrl }) => AudioCtrl.getAC(), () => {})
})
