/** How long a set of 100 chains takes that practise a formula, and how soon a request that has no answer gives up. */
import { NewFormulas } from '@/utils/formulas/chain'
import { hundred, time } from './time'

function chain(index: number, strokes: number, digits: number) {
  return () => new NewFormulas(0, index, { type: 1, strokes, digits }).getQA()
}

export function benchFormulas() {
  return time({
    'formula chains, 10 strokes of 2 digits': hundred(chain(20, 10, 2)),
    'formula chains, 50 strokes of 10 digits': hundred(chain(20, 50, 10)),
    'formula chains that rarely work out, 8 strokes of 1 digit': hundred(chain(37, 8, 1)),
    'a formula chain that does not exist, until it is given up': chain(42, 11, 1),
  }, 50)
}
