/** 口诀训练: chains in which ticked formulas are worked as themselves. */
import type { FormulaTag } from './formulaGroups'
import type { StrokeRequest } from '@/utils/formulas/chain/strokes'
import type { FormulaRule } from '@/utils/formulas/rules'
import { repeated } from '@/utils/formulas'
import { NewFormulas } from '@/utils/formulas/chain'
import { singleMoves } from '@/utils/formulas/families'
import { pickerOrders } from '@/utils/formulas/pickerOrders'
import { flatten } from '@/utils/formulas/rules'
import { dealer, shuffle } from '@/utils/random'
import { another } from './attempt'
import { ordered } from './rowOrder'

export type Tick = Pick<FormulaTag, 'parentLabel' | 'label'>

/** The numbers of a chain: all of one length (参数1), or of several lengths in the order of a sort code (参数2). */
export type ChainNumbers
  = | { strokes: number, digits: number, /** All places of a number show one digit. */ same: boolean }
    | { lengths: readonly number[], sort: number, /** Other formulas come too, and not only direct moves. */ advanced: boolean }

interface Practised {
  name: string
  /** A carry is ticked as a whole and has a formula for either family. */
  formulas: FormulaRule[]
  /** One of the direct moves from 6 on, which share a lesson. */
  move?: number
}

function practised(order: number, { parentLabel, label }: Tick): Practised {
  const group = pickerOrders.old[order]!.find(({ label: [own] }) => own === parentLabel)
  const move = parentLabel === '09b' ? singleMoves.find(value => value === Number(label)) : undefined
  const formulas = group?.formulas.filter(formula => label === parentLabel || formula.label === (move ? '69b' : label))
  if (!formulas?.length)
    throw new Error('请选择口诀子项')
  return { name: move ? label : formulas.length > 1 ? group!.name : formulas[0]!.name, formulas, move }
}

interface Plan {
  request: () => StrokeRequest
  /** How often every digit is written: 444 works the formula of 4 on its last rod. */
  repeat: number
  /** What helps where there is no chain. */
  advice: string
}

function plan(numbers: ChainNumbers): Plan {
  if ('lengths' in numbers) {
    const { lengths, sort, advanced } = numbers
    const wish = { type: sort === 1 ? 3 : 4, largestFirst: sort === 2, otherFormulas: advanced ? 1 : 0 } as const
    return { request: () => ({ ...wish, param2: ordered(lengths, sort) }), repeat: 1, advice: '请增加笔数、位数或更改多笔排序' }
  }
  const { strokes, digits, same } = numbers
  return {
    request: () => ({ type: 1, strokes, digits: same ? 1 : digits }),
    repeat: same ? digits : 1,
    advice: strokes === 1 ? '请增加笔数' : same ? '请关闭多档同数' : '请增加笔数或位数',
  }
}

/** Every call gives a chain for the next of the ticks, which take turns; one that has no chain is told with what helps. */
export function tickedChains(order: number, ticks: readonly Tick[], numbers: ChainNumbers): () => number[] {
  const sequence = flatten<FormulaRule>(pickerOrders.old[order]!)
  const next = dealer(ticks.map(tick => practised(order, tick)))
  const { request, repeat, advice } = plan(numbers)
  const chainOf = ({ name, formulas, move }: Practised) => {
    // A carry needs two rods, which one repeated digit doesn't give it.
    const possible = repeat > 1 ? formulas.filter(({ preNumbers }) => !preNumbers) : formulas
    // The search may miss a rare chain once.
    for (const formula of [...shuffle(possible), ...possible, ...possible]) {
      const engine = new NewFormulas(order, sequence.indexOf(formula) + 1, { ...request(), move })
      engine.getQA()
      if (engine.strokeResult.length)
        return repeated(engine.strokeResult.map(({ num }) => num), repeat)
    }
    throw new Error(`“${name}”没有合适的题目，${advice}`)
  }
  const asked = new Set<string>()
  return () => {
    const formula = next()
    return another(asked, () => chainOf(formula))
  }
}
