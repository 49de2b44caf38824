/** Finds out what the questions of 口诀训练 (formula drill) practise if the user selects a certain formula (口诀). */
import type { FormulaRule } from '@/utils/formulas/formulaRule'
import { separatelyPractisedMoves } from '@/utils/formulas/createFormulaRules'
import { getAllRules } from '@/utils/formulas/formulaRule'
import { selectableTeachingOrders } from '@/utils/formulas/selectableTeachingOrders'

/** What one question practises. */
export interface Practice {
  /** Index of the teaching order (the order in which a school teaches the formulas). */
  order: number
  /** The practised formula is the last one. The others are taught before it. */
  taughtFormulas: FormulaRule[]
  /** A number such as 7 or -6, if the user wants to practise adding or subtracting it without a formula. */
  practisedMove?: number
  /** Whether the practised formula or move is impossible on an empty abacus. */
  needsFilledAbacus: boolean
  /** Whether the formula needs a certain digit on the rod to the left too, such as the carry 40进50. */
  usesTwoRods: boolean
}

export interface PracticeTarget {
  name: string
  /** Each question uses one entry. A selected carry, such as 40进50, has several, because it has several formulas. */
  practices: Practice[]
}

const nothingSelectedMessage = '请选择口诀子项'

/** Label of the group of direct moves, which need no formula. */
const directMovesLabel = '09b'
/** Label of the lesson that teaches the direct moves 6 to 9. */
const sixToNineLabel = '69b'

/** Direct moves need no formula, so their rules have no settings. */
const isDirectMove = (rule: FormulaRule) => rule.cfg === undefined

/** Returns what to practise if the user selected the formula with this label. A group's own label selects all of it. */
export function findFormulasToPractise(order: number, groupLabel: string, label: string): PracticeTarget {
  const teachingOrder = selectableTeachingOrders.old[order]!
  const group = teachingOrder.find(({ label: [ownLabel] }) => ownLabel === groupLabel)
  if (!group)
    throw new Error(nothingSelectedMessage)

  const formulasInOrder: FormulaRule[] = getAllRules(teachingOrder)
  const createPractice = (formula: FormulaRule, practisedMove?: number): Practice => ({
    order,
    taughtFormulas: formulasInOrder.slice(0, formulasInOrder.indexOf(formula) + 1),
    practisedMove,
    needsFilledAbacus: !isDirectMove(formula) || (practisedMove !== undefined && practisedMove < 0),
    usesTwoRods: formula.preNumbers !== undefined,
  })

  if (label === groupLabel)
    return { name: group.name, practices: group.formulas.map(formula => createPractice(formula)) }

  // Some direct moves, such as "+7", can be selected separately, although one lesson teaches them all.
  const practisedMove = separatelyPractisedMoves.find(move => move === Number(label))
  if (groupLabel === directMovesLabel && practisedMove !== undefined) {
    const lessons = group.formulas.filter(formula => formula.label === sixToNineLabel)
    return { name: label, practices: lessons.map(lesson => createPractice(lesson, practisedMove)) }
  }

  const selectedFormula = group.formulas.find(formula => formula.label === label)
  if (!selectedFormula)
    throw new Error(nothingSelectedMessage)
  return { name: selectedFormula.name, practices: [createPractice(selectedFormula)] }
}
