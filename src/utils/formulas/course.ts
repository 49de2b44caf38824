import type { FormulaInput, FormulaRule } from './rules'
import { formulasOrder } from './formulasConfig2'
import { flatten, mergeFmsInput } from './rules'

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

function openCourse(order: number, index: number): Course {
  const formulasSequence = flatten(formulasOrder[order]!)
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

/** The course up to a rule index, counted from 1; put together when it is first asked for. */
export function courseOf(order: number, index: number) {
  const key = `${order}/${index}`
  const course = courses.get(key) ?? openCourse(order, index)
  courses.set(key, course)
  return course
}
