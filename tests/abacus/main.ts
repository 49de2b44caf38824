/**
 * Test page for the abacus components. The URL parameter `show` is the name of the component, `times` is the number of
 * abacuses. Other parameters are passed to the component as properties. Tests use these variables of `window`:
 * - `abacus`: the last abacus, with the methods that it exposes
 * - `heard`: the emitted events
 * - `inputs`: the properties, can be changed
 * - `visible`: whether the abacuses exist, can be changed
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
import { usePageScaling } from '@/composables/usePageScaling'
import Ltjj from '@/views/student/ltjj/index.vue'
import '@/style/index.css'
import '@/style/fonts'

const { show = 'PAbacus', theme = 'light', times = '1', ...parameters } = Object.fromEntries(new URLSearchParams(location.search))
const component = ({ Abacus, AbacusBox, FingerAbacusSet, Ltjj, PAbacus, TouchAbacus } as Record<string, Component>)[show]!
const parseParameter = (name: string, text: string) => ['speed', 'columnNum', 'precision'].includes(name) ? Number(text) : text === 'true' || (text !== 'false' && text)
const inputs = ref(Object.fromEntries(Object.entries(parameters).map(([name, text]) => [name, parseParameter(name, text)])))

localStorage.setItem('pageTheme', theme)
const visible = ref(true)
const heard: unknown[][] = []
Object.assign(window, { visible, inputs, heard })

createApp({
  setup() {
    usePageScaling()
    const createListener = (event: string) => (...args: unknown[]) => void heard.push([event, ...args])
    return () => visible.value && Array.from({ length: Number(times) }, () => h(component, {
      ...inputs.value,
      'ref': (abacus: unknown) => void Object.assign(window, { abacus }),
      'onReady': createListener('ready'),
      'onChangeCurrent': createListener('worked'),
      'onInput': createListener('input'),
      'onUpdate:propAbacusStyle': createListener('style'),
      'onUpdate:propAbacusSpeed': createListener('speed'),
    }))
  },
}).use(createPinia()).use(createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })).mount('#app')
