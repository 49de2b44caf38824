/**
 * One abacus alone, or as many as `?times=` says. `?show=` names it, the other parameters are its inputs. The last one
 * is `window.abacus`, what it emits is kept in `window.heard`, and `window.visible` puts it up and takes it away.
 */
import type { Component } from 'vue'
import { createPinia } from 'pinia'
import { createApp, h, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import Abacus from '@/components/baseComp/abacus/Abacus.vue'
import AbacusBox from '@/components/baseComp/abacus/AbacusBox.vue'
import FingerAbacusSet from '@/components/baseComp/abacus/FingerAbacusSet.vue'
import PAbacus from '@/components/baseComp/abacus/PAbacus.vue'
import TouchAbacus from '@/components/baseComp/abacus/TouchAbacus.vue'
import { usePageScale } from '@/composables/usePageScale'
import Ltjj from '@/views/student/ltjj/index.vue'
import '@/style/index.css'
import '@/style/fonts'

const { show = 'PAbacus', theme = 'light', times = '1', ...given } = Object.fromEntries(new URLSearchParams(location.search))
const component = ({ Abacus, AbacusBox, FingerAbacusSet, Ltjj, PAbacus, TouchAbacus } as Record<string, Component>)[show]!
const read = (name: string, text: string) => ['speed', 'columnNum', 'precision'].includes(name) ? Number(text) : text === 'true' || (text !== 'false' && text)
const inputs = ref(Object.fromEntries(Object.entries(given).map(([name, text]) => [name, read(name, text)])))

localStorage.setItem('pageTheme', theme)
const visible = ref(true)
const heard: unknown[][] = []
Object.assign(window, { visible, inputs, heard })

createApp({
  setup() {
    usePageScale()
    const listen = (event: string) => (...args: unknown[]) => void heard.push([event, ...args])
    return () => visible.value && Array.from({ length: Number(times) }, () => h(component, {
      ...inputs.value,
      'ref': (abacus: unknown) => void Object.assign(window, { abacus }),
      'onReady': listen('ready'),
      'onChangeCurrent': listen('worked'),
      'onInput': listen('input'),
      'onUpdate:propAbacusStyle': listen('style'),
      'onUpdate:propAbacusSpeed': listen('speed'),
    }))
  },
}).use(createPinia()).use(createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })).mount('#app')
