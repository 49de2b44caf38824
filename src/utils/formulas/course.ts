import type { FormulaInput, FormulaRule } from './rules'
import { singleMoves } from './families'
import { flatten, mergeFmsInput } from './rules'
import { formulasOrder } from './teachingOrders'

/** What a learner has met who practises one rule of a teaching order. */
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
