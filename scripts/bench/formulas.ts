/** How long a chain takes that practises a formula, and how soon a request that has no answer gives up. */
import { NewFormulas } from '@/utils/formulas/chain'
import { time } from './time'

function chain(index: number, strokes: number, digits: number) {
  return () => new NewFormulas(0, index, { type: 1, strokes, digits }).getQA()
}

export function benchFormulas() {
  return [
    ...time({ 'formula chain, 10 strokes of 2 digits (1000 chains)': chain(20, 10, 2) }, 1000),
    ...time({
      'formula chain, 50 strokes of 10 digits': chain(20, 50, 10),
      'formula chain that rarely works out, 8 strokes of 1 digit': chain(37, 8, 1),
      'formula chain that does not exist': chain(42, 11, 1),
    }, 100),
  ]
}
