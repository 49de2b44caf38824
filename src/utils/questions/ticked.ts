/** 口诀训练: chains in which ticked formulas are worked as themselves. */
import type { FormulaTag } from '@/config/dataConfig/served'
import type { StrokeRequest } from '@/utils/formulas/chain/strokes'
import type { FormulaRule } from '@/utils/formulas/rules'
import { FormulasQAGenerator } from '@/utils/formulas'
import { NewFormulas } from '@/utils/formulas/chain'
import { courseOf } from '@/utils/formulas/chain/course'
import { sameDigits } from '@/utils/formulas/chain/sameDigits'
import { singleMoves } from '@/utils/formulas/families'
import { pickerOrders } from '@/utils/formulas/pickerOrders'
import { flatten } from '@/utils/formulas/rules'
import { dealer, shuffle } from '@/utils/random'
import { another, complaint } from './attempt'
import { ordered } from './rowOrder'

export type Tick = Pick<FormulaTag, 'parentLabel' | 'label'>

/** 参数1: all numbers have one length. */
interface Uniform {
  strokes: number
  digits: number
  /** All places of a number show one digit. */
  same: boolean
}

/** 参数2: they have several, in the order of a sort code. */
interface Mixed {
  lengths: readonly number[]
  sort: number
  /** Other formulas come too, and not only direct moves. */
  advanced: boolean
}

export type ChainNumbers = Uniform | Mixed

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

/** How a question comes about; none when there is none for the formula. */
interface Plan {
  make: (formula: FormulaRule, move?: number) => number[]
  /** What helps where there is none. */
  advice: string
}

/** The formulas of an order up to one of them. */
function taughtUpTo(order: number, formula: FormulaRule) {
  const sequence = flatten<FormulaRule>(pickerOrders.old[order]!)
  return sequence.slice(0, sequence.indexOf(formula) + 1)
}

function chain(order: number, formula: FormulaRule, request: StrokeRequest) {
  const engine = new NewFormulas(order, taughtUpTo(order, formula).length, request)
  engine.getQA()
  return engine.strokeResult.map(({ num }) => num)
}

/** A single number only sets the beads on which a formula works later. */
function single(order: number, formula: FormulaRule, digits: number, same: boolean) {
  const taught = taughtUpTo(order, formula)
  const generator = new FormulasQAGenerator(taught.length, digits, 1, taught, undefined, same ? 1 : 0)
  return complaint(() => generator.buildStrokeSetting()) ? [] : generator.genQA(order).questions
}

function uniform(order: number, { strokes, digits, same }: Uniform): Plan {
  const make: Plan['make'] = (formula, move) => {
    if (!same)
      return chain(order, formula, { type: 1, strokes, digits, move })
    const course = courseOf(order, taughtUpTo(order, formula).length, move)
    // A single move is worked on what stands there already, wherever that can be had.
    const worked = move ? sameDigits(course, strokes, digits, 1) : []
    return worked.length ? worked : sameDigits(course, strokes, digits)
  }
  const advice = same ? '请关闭多档同数' : '请增加笔数或位数'
  return strokes > 1
    // A carry needs two rods, which one repeated digit doesn't give it.
    ? { make: (formula, move) => same && formula.preNumbers ? [] : make(formula, move), advice }
    : { make: (formula, move = 0) => formula.cfg || move < 0 ? single(order, formula, digits, same) : make(formula, move), advice }
}

function mixed(order: number, { lengths, sort, advanced }: Mixed): Plan {
  if (lengths.length === 1)
    return uniform(order, { strokes: 1, digits: lengths[0]!, same: false })
  const wish = { type: sort === 1 ? 3 : 4, largestFirst: sort === 2, otherFormulas: advanced ? 1 : 0 } as const
  return { make: (formula, move) => chain(order, formula, { ...wish, param2: ordered(lengths, sort), move }), advice: '请增加笔数、位数或更改多笔排序' }
}

/** Every call gives a chain for the next of the ticks, which take turns; one that has no chain is told with what helps. */
export function tickedChains(order: number, ticks: readonly Tick[], numbers: ChainNumbers): () => number[] {
  const next = dealer(ticks.map(tick => practised(order, tick)))
  const { make, advice } = 'lengths' in numbers ? mixed(order, numbers) : uniform(order, numbers)
  const chainOf = ({ name, formulas, move }: Practised) => {
    // The search may miss a rare chain once.
    for (const formula of [...shuffle(formulas), ...formulas, ...formulas]) {
      const chain = make(formula, move)
      if (chain.length)
        return chain
    }
    throw new Error(`“${name}”没有合适的题目，${advice}`)
  }
  const asked = new Set<string>()
  return () => {
    const formula = next()
    return another(asked, () => chainOf(formula))
  }
}
