import { expect, it, vi } from 'vitest'
import { loadOnce } from './loadOnce'

it('loads again only if loading has failed', async () => {
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('beads')
  const startedLoads = new Map<string, Promise<string>>()
  const loadTwice = () => Promise.allSettled([1, 2].map(() => loadOnce(startedLoads, 'picture', load)))

  expect(await loadTwice()).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }])
  expect(load).toHaveBeenCalledTimes(1)
  expect(await loadTwice()).toMatchObject([{ value: 'beads' }, { value: 'beads' }])
  await loadTwice()
  expect(load).toHaveBeenCalledTimes(2)
})
