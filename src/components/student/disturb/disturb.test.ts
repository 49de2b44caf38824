// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import Disturb from './index.vue'

beforeEach(() => {
  vi.useFakeTimers()
  setRandomSource(createSeededRandom(1))
})
afterEach(() => {
  vi.useRealTimers()
  setRandomSource()
})

/** Renders the component. `completed` contains the "complete" events. `pass` lets this many seconds pass. */
function renderDisturb(initialProps: InstanceType<typeof Disturb>['$props']) {
  const props = reactive(initialProps)
  const completedEvents: unknown[] = []
  const page = mount(() => h(Disturb, { ...props, onComplete: event => completedEvents.push(event) }))
  return { props, page, completed: completedEvents, pass: (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000 + 20) }
}

it('hides a number after its display time, and emits "complete"', async () => {
  const { props, page, completed, pass } = renderDisturb({ value: '-1234.567', stayDuration: 1 })
  await pass(0.9)
  expect([page.text(), completed]).toEqual(['-1,234.567', []])
  await pass(0.1)
  expect([page.text(), completed]).toEqual(['', [{ symbol: '-', txt: '1234.567', qtxt: '-1,234.567', stxt: '-1234.567', cumulNum: '' }]])

  // The same number again. The suffix makes the value different, so that the change is detected.
  Object.assign(props, { value: '-1234.567_different_1', isShowNumber: false, cumulNum: '7', showImageAnswer: true })
  await pass(0.5)
  expect(page.text()).toBe('')
  expect(page.findAll('.beads')).toHaveLength(1)
})

it('pauses a moving number while "stop" is true', async () => {
  const { props, completed, pass } = renderDisturb({ value: '5', layout: 'insideRadiation', radiationDistance: 'short', delay: 1, stayDuration: 1 })
  await pass(1)
  Object.assign(props, { stop: true })
  await pass(10)
  Object.assign(props, { stop: false })
  // 0.35 s until the number appears + 0.5 s delay + 1 s movement + 0.15 s at the end = 2 s. The first second is over.
  await pass(0.9)
  expect(completed).toEqual([])
  await pass(0.1)
  expect(completed).toHaveLength(1)
})

it.each([['color', ['color']], ['graph', ['graph']], ['random', ['color', 'graph']]] as const)('marks the digits of operands in scrolling rows (showMode: %s)', async (showMode, expectedMarks) => {
  const operands = ['12', '-3', '45', '-6', '7', '8']
  const { page, completed, pass } = renderDisturb({ value: operands, layout: 'roll', showMode, delay: 0, duration: 1, stayDuration: 1 })
  await pass(0)
  const marks = page.findAll('.plus, .minus').map(digit => digit.classes()[1])
  expect(new Set(marks)).toEqual(new Set(expectedMarks))
  await pass(10.4)
  expect(completed).toEqual([])
  await pass(0.1)
  expect(completed).toEqual([operands])
})
