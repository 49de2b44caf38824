import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { layers, pushLayer } from '@/utils/layers'
import { toast } from '@/utils/notice'
import { showRequestError } from '@/utils/request'
import { useGuard } from './useGuard'

const overlay = vi.hoisted(() => ({ isVisible: false }))
vi.mock('vue', async importOriginal => ({ ...await importOriginal<object>(), onDeactivated() {} }))
vi.mock('@/store', () => ({
  useStore: () => ({
    showLoadingOverlay() {
      overlay.isVisible = true
      return () => overlay.isVisible = false
    },
  }),
}))
vi.mock('@/utils/notice', () => ({ toast: vi.fn() }))
vi.mock('@/utils/request', () => ({ showRequestError: vi.fn() }))

beforeEach(() => {
  layers.length = 0
})

const createGuard = () => effectScope().run(() => useGuard())!

/** Returns a request that succeeds or fails when the test says so. */
function createRequest() {
  let succeed!: () => void
  let fail!: (error: Error) => void
  const reply = new Promise<void>((resolve, reject) => [succeed, fail] = [resolve, reject])
  return { succeed, fail, send: () => reply }
}

it('runs one request at a time, and the next one after a failure', async () => {
  const guard = createGuard()
  const request = createRequest()
  const result = guard(request.send, { errorMessage: '保存失败' })
  expect(await guard(async () => {})).toBe(false)
  expect(overlay.isVisible).toBe(true)

  request.fail(new Error('offline'))
  expect(await result).toBe(false)
  expect(showRequestError).toHaveBeenCalledWith(new Error('offline'), '保存失败')
  expect(overlay.isVisible).toBe(false)
  expect(await guard(async () => {}, { successMessage: '保存成功' })).toBe(true)
  expect(toast).toHaveBeenCalledWith('success', '保存成功')
})

it.each([
  ['cancels a request that only reads data, without a message', true],
  ['doesn\'t cancel a request that changes data', false],
])('the back button %s', async (_, isCancellable) => {
  const guard = createGuard()
  pushLayer({ onBackButton() {} })
  const request = createRequest()
  const result = guard(request.send, { isCancellable, successMessage: '保存成功' })
  layers.at(-1)!.onBackButton()
  expect(overlay.isVisible).toBe(!isCancellable)
  request.succeed()
  expect(await result).toBe(!isCancellable)
  expect(toast).toHaveBeenCalledTimes(isCancellable ? 0 : 1)
  expect(layers).toHaveLength(1)
})
