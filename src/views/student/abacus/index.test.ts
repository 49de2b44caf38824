// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { clickButtons } from '@/testing/buttons'
import FreeAbacus from './index.vue'

/** What happened to the abacus on the screen. */
const log = vi.hoisted(() => [] as string[])
vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))
// The real module draws on a canvas, which doesn't exist here.
vi.mock('@/components/baseComp/abacus/canvas', () => ({
  showDraggableAbacus: async (_life: unknown, _host: unknown, { rodCount }: { rodCount: number }) => ({
    loadPictures: async (skin: string) => log.push(`${rodCount} rods with ${skin}`),
    resetRods: () => log.push(`clear ${rodCount}`),
  }),
}))

it('shows and clears an abacus of each size, with the beads that the child has chosen in the settings', async () => {
  vi.useFakeTimers()
  const page = mount(FreeAbacus)
  useStore().abacusStyle = 'green'
  await vi.advanceTimersByTimeAsync(0)
  await clickButtons(page, '清盘', '11档', '清盘')
  const beads = 'zhifayanshi_ic_bead_green'
  expect(log).toEqual([`9 rods with ${beads}`, 'clear 9', `11 rods with ${beads}`, 'clear 11'])
})
