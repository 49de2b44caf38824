// @vitest-environment happy-dom

import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { runInBackground } from '@/utils/backgroundWork'
import { reloadVisibleData, useAutoReload } from './useAutoReload'

let hasRefusedSignIn = false
vi.mock('@/utils/request', async importOriginal => ({ ...await importOriginal<object>(), hasRefusedSignIn: () => hasRefusedSignIn }))

const second = 1000
const hour = 3600 * second

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it('repeats a failed refresh until the data arrives, the user refuses to sign in again, or the screen is closed', async () => {
  const load = vi.fn(async () => true)
  const refresh = vi.fn(async () => false)
  let autoReload!: ReturnType<typeof useAutoReload>
  const screen = mount({
    setup() {
      autoReload = useAutoReload(load, refresh)
      void autoReload.startLoading()
      return () => null
    },
  })
  await vi.advanceTimersByTimeAsync(12 * hour)
  expect(refresh).not.toHaveBeenCalled()

  // The user returns to the page several times, and each time the service can't be reached.
  for (let count = 0; count < 3; count++) {
    reloadVisibleData()
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(refresh).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(10 * second)
  expect(refresh).toHaveBeenCalledTimes(4)
  expect(autoReload.hasLoadingFailed.value).toBe(false)

  // When the device is online again, the waiting retry and `App.vue` both want to refresh the data.
  let sendReply!: (isLoaded: boolean) => void
  refresh.mockReturnValueOnce(new Promise(resolve => sendReply = resolve))
  dispatchEvent(new Event('online'))
  reloadVisibleData()
  await vi.advanceTimersByTimeAsync(0)
  expect(refresh).toHaveBeenCalledTimes(5)
  sendReply(true)
  await vi.advanceTimersByTimeAsync(hour)
  expect(refresh).toHaveBeenCalledTimes(5)

  hasRefusedSignIn = true
  reloadVisibleData()
  await vi.advanceTimersByTimeAsync(hour)
  expect(refresh).toHaveBeenCalledTimes(6)
  load.mockResolvedValueOnce(false)
  void runInBackground(autoReload.startLoading)
  await vi.advanceTimersByTimeAsync(hour)
  expect(load).toHaveBeenCalledTimes(2)
  hasRefusedSignIn = false

  reloadVisibleData()
  await vi.advanceTimersByTimeAsync(0)
  screen.unmount()
  await vi.advanceTimersByTimeAsync(hour)
  expect(refresh).toHaveBeenCalledTimes(7)
  expect(load).toHaveBeenCalledTimes(2)
})
