/** Formula groups (口诀) from which the user selects formulas, and functions that select them. */
import type { FormulaPick, FormulaTag, FormulaType } from '@/config/dataConfig/served'
import { differenceWith, isSubsetWith, unionWith } from 'es-toolkit'
import { pickerOrders } from '@/utils/formulas/pickerOrders'
import { allGroups } from './exerciseFormulas'

export const orderCount = pickerOrders.old.length

export function formulaGroups(order: number, type: FormulaType): FormulaPick[] {
  const groups = pickerOrders[type][order]!.map(({ name, label, formulas }): FormulaPick => ({
    name,
    label,
    group: formulas.filter(({ cfg }) => type === 'old' || !cfg?.subOrder).map(({ name, name2, label }) => ({ name, name2, label })),
  }))
  return type === 'new'
    ? groups
    : [...groups, { name: allGroups, label: ['0100b'], group: groups.map(({ name, label: [label] }) => ({ name, name2: name, label: label! })) }]
}

/** Returns all formulas of a group. If the group can only be selected as a whole, returns the group itself. */
export function tagsOf({ name: parentName, label: [parentLabel = ''], group }: FormulaPick): FormulaTag[] {
  const formulas = group.length ? group : [{ name: parentName, label: parentLabel }]
  return formulas.map(({ name, label }) => ({ parentName, parentLabel, name, label }))
}

/** Compares the groups too, because several groups contain a formula with the label "+6". */
const isSameFormula = (a: FormulaTag, b: FormulaTag) => a.parentName === b.parentName && a.label === b.label

export const areTicked = (selectedFormulas: readonly FormulaTag[], formulas: readonly FormulaTag[]): boolean => isSubsetWith(selectedFormulas, formulas, isSameFormula)

/** Returns the new selection: adds `formulas` to it, or removes them if all of them are already selected. */
export function tickAll(selectedFormulas: readonly FormulaTag[], formulas: readonly FormulaTag[]): FormulaTag[] {
  return areTicked(selectedFormulas, formulas) ? differenceWith(selectedFormulas, formulas, isSameFormula) : unionWith(selectedFormulas, formulas, isSameFormula)
}
