import process from 'node:process'
import { drawFrom, seeded } from '@/utils/random'

export function hundred(make: () => unknown) {
  return () => {
    for (let question = 0; question < 100; question++)
      make()
  }
}

/** Runs each task again and again, with the same random numbers every time the bench runs. */
export function time(tasks: Record<string, () => unknown>, runs: number) {
  drawFrom(seeded(1))
  const results = Object.entries(tasks).map(([name, run]) => {
    const times = Array.from({ length: runs }, () => processorTime(run)).sort((a, b) => a - b)
    return { name, median: times[runs >> 1]!, slowest: times.at(-1)! }
  })
  drawFrom()
  return results
}

/** In milliseconds. Unlike a clock it leaves out what else the machine does. */
function processorTime(run: () => unknown) {
  const before = process.cpuUsage()
  run()
  const { user, system } = process.cpuUsage(before)
  return (user + system) / 1000
}
