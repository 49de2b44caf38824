/** Test page for the drills. Tests start a drill with `window.host.start()` and read its events from `window.host`. */
import type { CalcOptionsRow } from '@/config/exercise'
import { createPinia } from 'pinia'
import { createApp, h, reactive, shallowRef } from 'vue'
import { usePageScaling } from '@/composables/usePageScaling'
import { useStore } from '@/store'
import { AudioCtrl } from '@/utils/audios'
import { pauseTimersWhilePageIsHidden } from '@/utils/clock'
import { startCountingUserInputs } from '@/utils/notice'
import { connectUser } from '@/utils/userSettings'
import '@/style/index.css'
import '@/style/fonts'

const drillLoaders = import.meta.glob<{ default: object }>('/src/components/student/calcPractice/*/index.vue')
const currentDrill = shallowRef<{ drill: object, row: CalcOptionsRow, key: number }>()

const host = {
  row: undefined as CalcOptionsRow | undefined,
  /** "back" for each `back` event, and the number of seconds for each `endcalc` event. */
  events: [] as unknown[],
  async start(row: CalcOptionsRow, { theme = 'light', sound = false } = {}) {
    localStorage.setItem('pageTheme', theme)
    AudioCtrl.getAC().soundSwitch(sound)
    const { default: drill } = await drillLoaders[`/src/components/student/calcPractice/${row.data.calcType}/index.vue`]!()
    host.row = reactive(row)
    currentDrill.value = { drill, row: host.row, key: (currentDrill.value?.key ?? 0) + 1 }
  },
  leave: () => void (currentDrill.value = undefined),
}
declare global {
  interface Window { host: typeof host }
}
window.host = host

pauseTimersWhilePageIsHidden()
startCountingUserInputs()
connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))

createApp({
  setup() {
    usePageScaling()
    const store = useStore()
    return () => [
      currentDrill.value && h(currentDrill.value.drill, {
        key: currentDrill.value.key,
        data: currentDrill.value.row,
        onBack: (stop: () => void) => {
          host.events.push('back')
          stop()
        },
        onEndcalc: (seconds: number) => host.events.push(seconds),
      }),
      store.isLoading && h('div', { class: 'overlay', role: 'status' }),
    ]
  },
}).use(createPinia()).mount('#app')
