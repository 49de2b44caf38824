/** What a learner has met who practises one rule of a teaching order. */
import type { Carry, Complement, FormulaInput, FormulaRule } from '../rules'
import { singleMoves } from '../families'
import { flatten, mergeFmsInput } from '../rules'
import { formulasOrder } from '../teachingOrders'

/** What a formula needs to show in a chain. */
interface Needs {
  /** The total without which no rod can lend to it, or none is there that its carry would change. */
  total: number
  /** It shows within so many strokes; waiting longer is seldom worth while. */
  within: number
  /** The longest chain in which it can be expected to show twice. */
  twiceUpTo: number
}

const usual: Needs = { total: 0, within: 16, twiceUpTo: Infinity }
const rare: Partial<Record<Complement | Carry, Needs>> = {
  b10: { ...usual, total: 10 },
  b69: { ...usual, total: 10, within: 10 },
  t4050: { total: 40, within: 10, twiceUpTo: 16 },
  b4050: { total: 50, within: 10, twiceUpTo: 0 },
  t90100: { total: 90, within: 10, twiceUpTo: 0 },
  b90100: { total: 100, within: 10, twiceUpTo: 0 },
}

export interface Course {
  formulasSequence: FormulaRule[]
  mainFormulas: FormulaRule
  availableFormulasSequence: FormulaRule[]
  availableNumbers: FormulaInput[]
  /** The available moves by rod digit. */
  moves: FormulaInput[]
  /** The same in two ranks, formulas before direct moves. */
  ranks: (FormulaInput | undefined)[][]
  main: (FormulaInput | undefined)[]
  needs: Needs
  /** Whether there are moves enough for all digits to take turns. */
  takesTurns: boolean
}

const byDigit = (entries: FormulaInput[]) => Array.from({ length: 10 }, (_, d) => entries.find(entry => entry.d === d))

/** A lesson cut down to some of its moves. */
function only(lesson: FormulaRule, values: readonly number[]): FormulaRule {
  const inputF = lesson.inputF
    .map(({ d, p, n }) => ({ d, p: p.filter(value => values.includes(value)), n: n.filter(value => values.includes(value)) }))
    .filter(({ p, n }) => p.length + n.length)
  return { ...lesson, inputF }
}

function openCourse(order: number, index: number, move?: number): Course {
  const formulasSequence = flatten(formulasOrder[order]!)
  if (move) {
    const taught = only(formulasSequence[index - 1]!, singleMoves.slice(0, singleMoves.indexOf(move) + 1))
    formulasSequence.splice(index - 1, 1, taught, only(taught, [move]))
    index++
  }
  const mainFormulas = formulasSequence[index - 1]
  if (!mainFormulas)
    throw new Error(`口诀下标只能是1到${formulasSequence.length}`)
  const subOrder = mainFormulas.cfg?.subOrder
  // A carry stands for the whole family whose moves it makes, so the course ends before that family.
  const availableFormulasSequence = subOrder
    ? [...formulasSequence.slice(0, formulasSequence.findIndex(rule => rule.cfg?.formulasType === subOrder)), mainFormulas]
    : formulasSequence.slice(0, index)
  const availableNumbers = mergeFmsInput(availableFormulasSequence)
  const rank = (formula: boolean) => byDigit(mergeFmsInput(availableFormulasSequence.filter(rule => !!rule.cfg === formula)))
  return {
    formulasSequence,
    mainFormulas,
    availableFormulasSequence,
    availableNumbers,
    moves: byDigit(availableNumbers).map((entry, d) => entry ?? { d, p: [], n: [] }),
    ranks: [rank(true), rank(false)],
    main: byDigit(mainFormulas.inputF),
    needs: (mainFormulas.cfg && rare[mainFormulas.cfg.formulasType]) ?? usual,
    takesTurns: availableFormulasSequence.length > 1,
  }
}

const courses = new Map<string, Course>()

/** The course up to a rule index, counted from 1, or up to a single move of that lesson; put together when it is first asked for. */
export function courseOf(order: number, index: number, move?: number) {
  const key = `${order}/${index}/${move}`
  const course = courses.get(key) ?? openCourse(order, index, move)
  courses.set(key, course)
  return course
}
