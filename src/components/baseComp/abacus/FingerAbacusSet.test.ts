// @vitest-environment happy-dom
import type { SetupContext } from 'vue'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { clickButtons } from '@/testing/buttons'
import { createAbacusProps } from '@/utils/abacus/abacusSettings'
import FingerAbacusSet from './FingerAbacusSet.vue'

// The real dialog needs a browser.
vi.mock('../dialog/DialogShell.vue', () => ({ default: (_: object, { slots }: SetupContext) => slots.default?.() }))

it('all abacuses use the style, speed and multiplication order that the user chooses in the settings', async () => {
  await clickButtons(mount(FingerAbacusSet, { props: { visible: true } }), '黄色', '慢', '后乘')
  expect(createAbacusProps(useStore())).toEqual({ fingerType: '1', skin: 'zhifayanshi_ic_bead_yellow', speed: 2, multiOrder: 'lastMulti' })
})
