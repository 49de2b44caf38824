/** The teaching orders with the short texts that the set-up screens show for each group and formula. */
import type { FormulaGroup, FormulaRule } from './formulaRule'
import { memoize } from 'es-toolkit'
import { separatelyPractisedMoves } from './createFormulaRules'
import { formulasOrder } from './teachingOrders'

interface LabelledRule extends FormulaRule {
  /** Short text that is displayed for the formula. */
  name2: string
  /** Identifies the formula within its group. */
  label: string
}

interface LabelledGroup extends FormulaGroup {
  formulas: LabelledRule[]
  label: [string]
}

/** Returns the label of a formula type: "10p" for t10, which adds, and "10m" for b10, which subtracts. */
const getTypeLabel = (formulaType: string) => formulaType.slice(1) + (formulaType.startsWith('t') ? 'p' : 'm')
const formatWithSign = (value: number) => value > 0 ? `+${value}` : String(value)

const directLabels = [['0-4', '04b'], ['1-5', '15b'], ['6-9', '69b']] as const

function addLabelToRule(rule: FormulaRule, indexInGroup: number): LabelledRule {
  if (!rule.cfg)
    return { ...rule, name2: directLabels[indexInGroup]![0], label: directLabels[indexInGroup]![1] }
  if (rule.cfg.subOrder)
    return { ...rule, name2: rule.name, label: getTypeLabel(rule.cfg.subOrder) }
  const { p, n } = rule.inputF[0]!
  const amount = formatWithSign([...p, ...n][0]!)
  return { ...rule, name2: amount, label: amount }
}

/** Memoized, because several teaching orders contain the same group object. */
const addLabelsToGroup = memoize((group: FormulaGroup): LabelledGroup => {
  const formulaType = group.formulas[0]!.cfg?.formulasType
  return { name: group.name, label: [formulaType ? getTypeLabel(formulaType) : '09b'], formulas: group.formulas.map(addLabelToRule) }
})

const labelledOrders = formulasOrder.slice(0, 6).map(order => order.map(group => addLabelsToGroup(group)))

const [directGroup] = labelledOrders[0]!
// With the training service, each of these moves can be chosen separately. The service needs only the names of the
// moves, so `inputF` is empty.
const separateMoves = separatelyPractisedMoves.map(formatWithSign).map(text => ({ name: text, name2: text, label: text, inputF: [] }))
const directGroupForService: LabelledGroup = { ...directGroup!, formulas: [...directGroup!.formulas.slice(0, 2), ...separateMoves] }

/**
 * The first six teaching orders, which users can choose. "old": this device generates the questions. The formulas have
 * the same positions as in `formulasOrder`, because the generator finds a formula by its position.
 * "new": the training service generates the questions and identifies the formulas by their labels.
 */
export const selectableTeachingOrders = {
  old: labelledOrders,
  new: labelledOrders.map(([, ...otherGroups]) => [directGroupForService, ...otherGroups]),
}
