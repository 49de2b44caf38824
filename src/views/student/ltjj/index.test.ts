// @vitest-environment happy-dom
import type { DemonstrationAbacus } from '@/components/baseComp/abacus/canvas'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import FingerAbacusSet from '@/components/baseComp/abacus/FingerAbacusSet.vue'
import { clickButtons } from '@/testing/buttons'
import { demonstrationRodCount } from '@/utils/abacus/abacusOperands'
import { setConfigList } from '@/utils/abacus/abacusSettings'
import { Lifetime } from '@/utils/lifetime'
import WorkedExamples from './index.vue'

/** What the child has seen and heard. */
const log = vi.hoisted(() => [] as string[])
vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))
vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
vi.mock('@/composables/blockPageWhileVisible', () => ({ blockPageWhileVisible() {} }))
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => log.push(text) }))
vi.mock('@/utils/audios', () => ({
  AudioCtrl: { getAC: () => ({ speak: async (words: string[]) => log.push(words.join('')), stopSound() {}, pauseSound() {}, playSound() {} }) },
}))

// The real module draws on a canvas, which doesn't exist here.
const showDemonstrationAbacus = vi.hoisted(() => vi.fn())
vi.mock('@/components/baseComp/abacus/canvas', () => ({ showDemonstrationAbacus }))
function createAbacus(): Partial<DemonstrationAbacus> {
  const digits = Array.from<number>({ length: demonstrationRodCount }).fill(0)
  return {
    board: { digits } as DemonstrationAbacus['board'],
    setPaused() {},
    handsLoaded: Promise.resolve(),
    changeSkin: skin => void log.push(skin),
    loadPictures: async skin => void log.push(skin),
    async animateStep(moves, { seconds, fingering }) {
      moves.forEach(({ rod, num }) => digits[rod] = num)
      log.push(`${digits.join('')} ${seconds}s ${fingering}`)
      await new Lifetime().wait(1000 * seconds)
    },
    stop() {},
    resetRods: () => digits.fill(0),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  log.length = 0
  showDemonstrationAbacus.mockImplementation(async () => createAbacus())
})
afterEach(() => vi.useRealTimers())

it('demonstrates a typed calculation with the fingering, bead style, speed and multiplication order that the child has chosen', async () => {
  const page = mount(() => [h(FingerAbacusSet, { visible: true }), h(WorkedExamples)])
  async function demonstrate() {
    await clickButtons(page, '自选例题')
    // The dialog opens empty, even if the child has typed a calculation before.
    expect(page.get('.choice p').text()).toBe('')
    await clickButtons(page, '5', 'x', '3', '确定')
    await vi.advanceTimersByTimeAsync(5000)
    return log.splice(0)
  }
  expect(await demonstrate()).toEqual(['zhifayanshi_ic_bead_cyan', '5x3', '15000000000 1.5s 1'])
  await clickButtons(page, setConfigList[2]!.text, '绿色', '快', '后乘')
  expect(await demonstrate()).toEqual(['zhifayanshi_ic_bead_green', '5x3', '00000000010 0.8s 3', '00000000015 0.8s 3'])
})

it('stops a demonstration when the child clears the abacus, and can then start it from the beginning', async () => {
  const page = mount(WorkedExamples)
  await clickButtons(page, '自选例题', '1', '+', '2', '确定')
  await vi.advanceTimersByTimeAsync(2000)
  const firstStep = ['1', '00000000100 1.5s 1']
  expect(log.splice(0)).toEqual(['zhifayanshi_ic_bead_cyan', ...firstStep])
  await clickButtons(page, '清盘')
  await vi.advanceTimersByTimeAsync(5000)
  expect(log).toEqual([])
  await clickButtons(page, '指法演示')
  await vi.advanceTimersByTimeAsync(5000)
  expect(log).toEqual([...firstStep, '+2', '00000000300 1.5s 1'])
})

it('shows a message at each attempt if the abacus can\'t be loaded', async () => {
  showDemonstrationAbacus.mockRejectedValue(new Error('offline'))
  const page = mount(WorkedExamples)
  await clickButtons(page, '自选例题', '7', '确定')
  await vi.advanceTimersByTimeAsync(2000)
  await clickButtons(page, '指法演示')
  await vi.advanceTimersByTimeAsync(2000)
  const message = '算盘加载失败，请重新打开本页'
  expect(log).toEqual([message, message])
})
