/** Formula groups (口诀) from which the user selects formulas, and functions that select them. */
import type { FormulaTag, FormulaType, SelectableFormulaGroup } from '@/config/dataConfig/serviceDrillParams'
import { differenceWith, isSubsetWith, unionWith } from 'es-toolkit'
import { selectableTeachingOrders } from '@/utils/formulas/selectableTeachingOrders'
import { allGroupsName } from './formulaQuestions'

export const teachingOrderCount = selectableTeachingOrders.old.length

export function getFormulaGroups(teachingOrder: number, formulaType: FormulaType): SelectableFormulaGroup[] {
  const groups = selectableTeachingOrders[formulaType][teachingOrder]!.map(({ name, label, formulas }): SelectableFormulaGroup => ({
    name,
    label,
    group: formulas.filter(({ cfg }) => formulaType === 'old' || !cfg?.subOrder).map(({ name, name2, label }) => ({ name, name2, label })),
  }))
  return formulaType === 'new'
    ? groups
    : [...groups, { name: allGroupsName, label: ['0100b'], group: groups.map(({ name, label: [label] }) => ({ name, name2: name, label: label! })) }]
}

/** Returns the formulas of a group that the user can select one by one, with their short names. */
export function getSingleFormulas({ name: parentName, label: [parentLabel = ''], group }: SelectableFormulaGroup): { shortName: string, formula: FormulaTag }[] {
  return group.map(({ name, name2, label }) => ({ shortName: name2, formula: { parentName, parentLabel, name, label } }))
}

/** Returns all formulas of a group. If the group can only be selected as a whole, returns the group itself. */
export function getFormulasOfGroup(group: SelectableFormulaGroup): FormulaTag[] {
  const { name, label: [label = ''] } = group
  if (!group.group.length)
    return [{ parentName: name, parentLabel: label, name, label }]
  return getSingleFormulas(group).map(({ formula }) => formula)
}

/** Compares the groups too, because several groups contain a formula with the label "+6". */
const isSameFormula = (a: FormulaTag, b: FormulaTag) => a.parentName === b.parentName && a.label === b.label

export const areFormulasSelected = (selectedFormulas: readonly FormulaTag[], formulas: readonly FormulaTag[]): boolean => isSubsetWith(selectedFormulas, formulas, isSameFormula)

/** Returns the new selection: adds `formulas` to it, or removes them if all of them are already selected. */
export function toggleFormulas(selectedFormulas: readonly FormulaTag[], formulas: readonly FormulaTag[]): FormulaTag[] {
  return areFormulasSelected(selectedFormulas, formulas) ? differenceWith(selectedFormulas, formulas, isSameFormula) : unionWith(selectedFormulas, formulas, isSameFormula)
}
