// @vitest-environment client
import type { SetupContext } from 'vue'
import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import { createAbacusProps } from '@/utils/abacus/abacusSettings'
import FingerAbacusSet from './FingerAbacusSet.vue'

// The real dialog needs a browser.
vi.mock('../dialog/DialogShell.vue', () => ({ default: (_: object, { slots }: SetupContext) => slots.default?.() }))

it('all abacuses use the style, speed and multiplication order that the user chooses in the settings', () => {
  stubBrowserGlobals()
  const { page } = renderComponent(FingerAbacusSet, { visible: true })
  page.findAll(({ attributes }) => attributes.get('aria-label') === 'yellow')[0]!.click()
  page.findButton('慢')!.click()
  page.findButton('后乘')!.click()
  expect(createAbacusProps(useStore())).toEqual({ fingerType: '1', skin: 'zhifayanshi_ic_bead_yellow', speed: 2, multiOrder: 'lastMulti' })
})
