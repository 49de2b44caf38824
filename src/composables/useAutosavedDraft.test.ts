import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { useAutosavedDraft } from './useAutosavedDraft'

const store = vi.hoisted(() => ({ user: undefined as { account: string } | undefined, showLoadingOverlay: () => () => {} }))
vi.mock('@/store', () => ({ useStore: () => store }))

/** The content of the browser's `localStorage`. */
let storedValues: Record<string, string>

beforeEach(() => {
  storedValues = {}
  vi.stubGlobal('localStorage', Object.defineProperties(storedValues, {
    getItem: { value: (key: string) => storedValues[key] ?? null },
    setItem: { value: (key: string, value: string) => storedValues[key] = value },
    removeItem: { value: (key: string) => delete storedValues[key] },
  }))
  vi.stubGlobal('navigator', { locks: createLocks() })
  vi.useFakeTimers()
  store.user = { account: 'anna' }
})

/** Simulates the browser's Web Locks, but only requests that don't wait for a lock. */
function createLocks() {
  const heldLocks = new Set<string>()
  return {
    async request(name: string, _: object, work: (lock: object | null) => unknown) {
      if (heldLocks.has(name))
        return work(null)
      heldLocks.add(name)
      await work({})
      heldLocks.delete(name)
    },
  }
}

/** Opens the screen in a new tab. Returns the homework that the screen shows, and a function that leaves the screen. */
async function openScreen() {
  const homework = reactive({ title: '', tasks: [] as string[] })
  const scope = effectScope()
  scope.run(() => useAutosavedDraft('homework', homework, () => homework.title === 'published', () => {}))
  await vi.runAllTimersAsync()
  async function leave() {
    scope.stop()
    await vi.runAllTimersAsync()
  }
  return { homework, leave }
}

/** Types a title, and waits until it is stored. */
async function typeTitle({ homework }: Awaited<ReturnType<typeof openScreen>>, title: string) {
  homework.title = title
  await nextTick()
  vi.advanceTimersByTime(1000)
}

it('deletes the draft when the user leaves the screen, but keeps it after a sign-out', async () => {
  const screen = await openScreen()
  await typeTitle(screen, 'first')
  await screen.leave()
  const nextScreen = await openScreen()
  expect(nextScreen.homework.title).toBe('')

  await typeTitle(nextScreen, 'second')
  store.user = undefined
  await nextScreen.leave()
  store.user = { account: 'ben' }
  const screenOfBen = await openScreen()
  expect(screenOfBen.homework.title).toBe('')
  store.user = { account: 'anna' }
  expect((await openScreen()).homework.title).toBe('second')
})

it('continues the latest draft that isn\'t open in another tab', async () => {
  const tabs = [await openScreen(), await openScreen(), await openScreen()]
  for (const [index, tab] of tabs.entries())
    await typeTitle(tab, `draft ${index}`)
  // The browser is closed. This releases all locks, but the drafts stay on the device.
  vi.stubGlobal('navigator', { locks: createLocks() })
  expect((await openScreen()).homework.title).toBe('draft 2')
  expect((await openScreen()).homework.title).toBe('draft 1')
})

it.each([
  ['of another structure', '{"written":1,"state":{"title":"old"}}'],
  ['with a field of another type', '{"written":1,"state":{"title":"old","tasks":{}}}'],
  ['that is corrupt', '{"written":1,"sta'],
])('begins an empty homework instead of using a draft %s', async (_, storedDraft) => {
  storedValues['beadwise-homework-anna/1'] = storedDraft
  const { homework } = await openScreen()
  expect(homework).toEqual({ title: '', tasks: [] })
})
