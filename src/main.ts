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

// Inside the desktop shell a user signs in at every start.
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
// Until the first screen is there, what the page came with stays: something to read and to tap.
void router.isReady().then(() => app.mount('#app'))

// The rest loads once the first screen stands with its pictures, and rests; until then its text is in the system's font.
const loaded = new Promise(resolve => addEventListener('load', resolve, { once: true }))
void Promise.all([router.isReady(), loaded]).then(idle).then(() => Promise.allSettled([loadMessages(), import('./style/fonts')]))

// Opening the sound takes a cheap tablet long, and on the sign-in, where a child types, nothing sounds.
const stopWaiting = router.afterEach(async ({ name }, _, failure) => {
  if (failure || name === 'login')
    return
  stopWaiting()
  await idle()
  // If it doesn't come, the first who needs it asks again.
  import('./utils/audios').then(({ AudioCtrl }) => AudioCtrl.getAC(), () => {})
})
