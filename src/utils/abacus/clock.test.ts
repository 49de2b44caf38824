import { expect, it } from 'vitest'
import { Clock } from './clock'

it('moves only while it runs, and ends a move with its last step', async () => {
  const clock = new Clock()
  const seen: number[] = []
  const move = clock.run(2, progress => seen.push(progress)).then(() => seen.push(-1))
  clock.tick(0.5)
  clock.running = false
  clock.tick(1)
  clock.running = true
  clock.tick(0.5)
  clock.tick(5)
  clock.tick(1)
  await move
  expect(seen).toEqual([0.25, 0.5, 1, -1])
})

it('lets nobody go on whose move was dropped, and runs again afterwards', async () => {
  const clock = new Clock()
  const seen: string[] = []
  void clock.run(1, () => seen.push('dropped')).then(() => seen.push('went on'))
  clock.running = false
  clock.clear()
  const next = clock.run(1, () => seen.push('next'))
  clock.tick(1)
  await next
  expect(seen).toEqual(['next'])
})
