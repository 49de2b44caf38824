// @vitest-environment happy-dom
import type { VueWrapper } from '@vue/test-utils'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clickButtons } from '@/testing/buttons'
import { visibleTimeClock } from '@/utils/clock'
import Timer from './index.vue'

vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))

/** The sounds that were played since the last check. */
const sounds = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({ AudioCtrl: { getAC: () => ({ sound: (name: string) => sounds.push(name), stopSound() {} }) } }))

let page: VueWrapper
beforeEach(() => {
  vi.useFakeTimers()
  page = mount(Timer)
})
afterEach(() => vi.useRealTimers())

const getTime = () => page.element.querySelector('[role=timer]')?.getAttribute('aria-label')
const advanceTime = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)

it('counts up, continues after a pause, and plays a sound once at the chosen time', async () => {
  await clickButtons(page, '5分钟', '开始计时')
  await advanceTime(9)
  await clickButtons(page, '暂停')
  await advanceTime(5)
  expect(getTime()).toBe('00:00:10')
  await clickButtons(page, '继续')
  await advanceTime(289)
  expect(sounds.splice(0)).not.toContain('timekeepend')
  await advanceTime(1)
  expect(sounds.splice(0)).toContain('timekeepend')
  await advanceTime(2)
  expect(sounds.splice(0)).toEqual(['chaaa', 'chaaa'])
  expect(getTime()).toBe('00:05:02')
})

it('stops at the end of the countdown, and can then start it again', async () => {
  await clickButtons(page, '5分钟', '开始限时')
  await advanceTime(310)
  expect(getTime()).toBe('00:00:00')
  await clickButtons(page, '继续')
  await advanceTime(9)
  expect(getTime()).toBe('00:04:50')
})

it('keeps running while another app is in front, but not after the child has closed the timer', async () => {
  await clickButtons(page, '开始限时')
  visibleTimeClock.pause()
  await advanceTime(9)
  visibleTimeClock.resume()
  expect(getTime()).toBe('00:29:50')
  await clickButtons(page, '返回上一页')
  sounds.length = 0
  await advanceTime(5)
  expect(sounds).toEqual([])
  expect(getTime()).toBeUndefined()
})
