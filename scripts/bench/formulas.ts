import { NewFormulas } from '@/utils/formulas/newFormulas'
import { drawFrom, seeded } from '@/utils/random'

/** Times one way of making chains, each chain by itself. */
function time(name: string, rounds: number, make: () => NewFormulas) {
  const times = Array.from({ length: rounds }, () => {
    const start = performance.now()
    make().getQA()
    return performance.now() - start
  }).sort((a, b) => a - b)
  return { name, median: times[rounds >> 1]!, slowest: times.at(-1)!, unit: 'ms' as const }
}

/** How long a chain takes, and how soon a request that has no answer gives up. */
export function benchFormulas() {
  drawFrom(seeded(1))
  const results = [
    time('formula chain, 10 strokes of 2 digits (1000 chains)', 1000, () => new NewFormulas(0, 20, { type: 1, strokes: 10, digits: 2 })),
    time('formula chain, 50 strokes of 10 digits', 100, () => new NewFormulas(0, 20, { type: 1, strokes: 50, digits: 10 })),
    time('formula chain that does not exist', 20, () => new NewFormulas(0, 42, { type: 1, strokes: 11, digits: 1 })),
  ]
  drawFrom()
  return results
}
