/** Runs one drill, named by `row` in the window, and notes what it tells its host. For tests; in no build. */
import type { CalcOptionsRow } from '@/config/exercise'
import { createPinia } from 'pinia'
import { createApp, h, reactive, ref } from 'vue'
import { usePageScale } from '@/composables/usePageScale'
import { useStore } from '@/store'
import { connectUser } from '@/utils/userSettings'
import '@/style/index.css'
import '@/style/fonts'

declare global {
  interface Window {
    row: CalcOptionsRow
    events: unknown[]
    /** Takes the drill off the page. */
    leave: () => void
  }
}

const drills = import.meta.glob<{ default: object }>('/src/components/student/calcPractice/*/index.vue')
const { default: drill } = await drills[`/src/components/student/calcPractice/${window.row.data.calcType}/index.vue`]!()

window.row = reactive(window.row)
window.events = []
const running = ref(true)
window.leave = () => void (running.value = false)
connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))

createApp({
  setup() {
    usePageScale()
    const store = useStore()
    return () => [
      running.value && h(drill, {
        data: window.row,
        onBack: (stop: () => void) => {
          window.events.push('back')
          stop()
        },
        onEndcalc: (seconds: number) => window.events.push(seconds),
      }),
      store.isLoading && h('div', { class: 'overlay', role: 'status' }),
    ]
  },
}).use(createPinia()).mount('#app')
