import { createPinia } from 'pinia'
import { expect, it } from 'vitest'
import { useStore } from '@/store'
import { showWithoutInterrupting } from './avoidInterruptions'

/** Simulates a drill during which Anna should get a message. Returns whether the message is shown after the drill. */
async function isShownAfterDrill(userAfterDrill: 'Anna' | 'Ben'): Promise<boolean> {
  const store = useStore(createPinia())
  let isShown = false
  Object.assign(store, { token: 'Anna', visibleAside: false })
  const waitingMessage = showWithoutInterrupting(() => void (isShown = true))
  Object.assign(store, { token: userAfterDrill, visibleAside: true })
  await waitingMessage
  return isShown
}

it('shows a waiting message after the drill, but not to the next user', async () => {
  expect(await isShownAfterDrill('Anna')).toBe(true)
  expect(await isShownAfterDrill('Ben')).toBe(false)
})
