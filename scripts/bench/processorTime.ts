import process from 'node:process'
import { createSeededRandom, setRandomSource } from '@/utils/random'

/** Processor times of a task in milliseconds. */
export interface TaskTimes { name: string, median: number, slowest: number }

/** Returns a function that generates 100 questions. */
export function repeatHundredTimes(generateQuestion: () => unknown): () => void {
  return () => {
    for (let question = 0; question < 100; question++)
      generateQuestion()
  }
}

/**
 * Runs each task several times, and returns its median and its longest processor time. The random numbers are the same
 * each time the benchmark runs, so that the results can be compared.
 */
export function measureProcessorTimes(tasks: Record<string, () => unknown>, runs: number): TaskTimes[] {
  setRandomSource(createSeededRandom(1))
  const results = Object.entries(tasks).map(([name, task]) => {
    const times = Array.from({ length: runs }, () => measureProcessorTime(task)).sort((a, b) => a - b)
    return { name, median: times[runs >> 1]!, slowest: times.at(-1)! }
  })
  setRandomSource()
  return results
}

/** Returns the processor time of a task in milliseconds. Unlike clock time, it doesn't include other programs. */
function measureProcessorTime(task: () => unknown) {
  const before = process.cpuUsage()
  task()
  const { user, system } = process.cpuUsage(before)
  return (user + system) / 1000
}
