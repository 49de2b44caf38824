import type { Body, Generators } from './body'
import type { FormulaRule } from '@/utils/formulas/rules'
import type { StrokeRequest } from '@/utils/formulas/strokes'
import { NewFormulas } from '@/utils/formulas/chain'
import { singleMoves } from '@/utils/formulas/families'
import { flatten } from '@/utils/formulas/rules'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { lengthsOf } from '@/utils/questions/plmin'
import { dealer, shuffle } from '@/utils/random'
import { list, oneOf, refuse, text } from '../check'
import { checkRows, choice, isOn, quantity, whole } from './body'
import { ordered } from './chains'

/** The kinds of formulas that each list of the request chooses from, additions and subtractions. */
const families = {
  full_break_five: ['t5', 'b5'],
  advance_retreat: ['t10', 'b10'],
  combination: ['t69', 'b69'],
} as const

const carries: Record<string, string> = { '40_50': 't4050', '50_40': 'b4050', '90_100': 't90100', '100_90': 'b90100' }

/** What was ticked. A carry is ticked as a whole and has a formula for either family. */
interface Tick {
  name: string
  formulas: FormulaRule[]
  /** One of the direct moves from 6 on, which share a lesson. */
  move?: number
}

function ticked(body: Body, order: number): Tick[] {
  const labels = (name: string) => list(body[name] ?? [], label => text(label, '请选择口诀子项', 10), '请选择口诀子项', 50)
  const groups = formulasOrder[order]!
  const [lower, upper, both] = groups[0]!.formulas as [FormulaRule, FormulaRule, FormulaRule]
  const ofKind = (kind?: string) => groups.filter(({ formulas }) => formulas[0]!.cfg?.formulasType === kind)
  const ticks = [
    ...labels('straight').map((label): Tick => {
      const lesson = { '0-4': lower, '1-5': upper }[label]
      return lesson
        ? { name: label, formulas: [lesson] }
        : { name: label, formulas: [both], move: oneOf(Number(label), singleMoves, '请选择口诀子项') }
    }),
    ...Object.entries(families).flatMap(([name, [plus, minus]]) => labels(name).flatMap(label =>
      flatten(ofKind(label.startsWith('-') ? minus : plus))
        .filter(({ inputF }) => inputF.some(({ p, n }) => [...p, ...n].includes(Number(label))))
        .map((formula): Tick => ({ name: formula.name, formulas: [formula] })))),
    ...labels('twice_digit').flatMap(label => ofKind(carries[label] ?? '')),
  ]
  return ticks.length ? ticks : refuse('请选择口诀子项')
}

/** How the chains are made that the request wants, and what helps where there is none. */
interface Chains {
  make: (formula: FormulaRule, move?: number) => number[]
  advice: string
}

function practise(order: number, formula: FormulaRule, request: StrokeRequest) {
  const engine = new NewFormulas(order, flatten(formulasOrder[order]!).indexOf(formula) + 1, request)
  engine.getQA()
  return engine.strokeResult.map(({ num }) => num)
}

/** 参数1: numbers of one length. */
function uniform(body: Body, order: number, count: number): Chains {
  const [digits, strokes] = [whole(body.few_wei, '位数', 1, 10), whole(body.few_bi, '笔数', 1, 50)]
  checkRows(strokes, count)
  const few = strokes === 1 && '请增加笔数'
  if (digits === 1 || !isOn(body.basic_advanced)) {
    return {
      make: (formula, move) => practise(order, formula, { type: 1, strokes, digits, move }),
      advice: few || '请增加笔数或位数',
    }
  }
  // 多档同数: 4 3 -2 becomes 444 333 -222, which works the same formula on its last rod. A carry needs two rods.
  return {
    make: (formula, move) => formula.preNumbers
      ? []
      : practise(order, formula, { type: 1, strokes, digits: 1, move }).map(number => Number(`${number}`.replace(/\d/, digit => digit.repeat(digits)))),
    advice: few || '请关闭多档同数',
  }
}

/** 参数2: numbers of several lengths, in the order that was chosen, with other formulas among them or without. */
function mixed(body: Body, order: number, count: number): Chains {
  const lengths = lengthsOf(list(body.several, rows => whole(rows, '笔数', 0, 100), '请设置笔数', 6))
  checkRows(lengths.length, count)
  const sort = choice(body.sort, 5)
  const wish = { type: sort === 1 ? 3 : 4, largestFirst: sort === 2, otherFormulas: isOn(body.basic_advanced) ? 1 : 0 } as const
  return {
    make: (formula, move) => practise(order, formula, { ...wish, param2: ordered(lengths, sort), move }),
    advice: '请增加笔数、位数或更改多笔排序',
  }
}

function algorithm(body: Body) {
  const count = quantity(body)
  const order = whole(body.order ?? 0, '口诀顺序', 0, formulasOrder.length - 1)
  const ticks = ticked(body, order)
  const { make, advice } = (choice(body.type, 2) === 1 ? uniform : mixed)(body, order, count)

  const next = dealer(ticks)
  const question = () => {
    const { name, formulas, move } = next()
    // The search may miss a rare chain once.
    for (const formula of [...shuffle(formulas), ...formulas, ...formulas]) {
      const chain = make(formula, move)
      if (chain.length)
        return chain.map(String)
    }
    return refuse(`“${name}”没有合适的题目，${advice}`)
  }
  // 同题对比: every chain comes twice in a row, so that the second run can be compared with the first.
  const times = isOn(body.contrast) ? 2 : 1
  // Every tick is tried, even in a set too short for all: what can't be asked is said each time, not now and then.
  return Array.from({ length: Math.max(Math.ceil(count / times), ticks.length) }, question)
    .flatMap(rows => Array.from({ length: times }, () => ({ list: rows })))
    .slice(0, count)
}

export const formulas = { formulasApi: algorithm } satisfies Partial<Generators>
