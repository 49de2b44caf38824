/** The formulas as the pickers of both editions offer them, group by group, and what a tick stands for. */
import type { FormulaPick, FormulaTag, FormulaType } from '@/config/dataConfig/served'
import { differenceWith, isSubsetWith, unionWith } from 'es-toolkit'
import { pickerOrders } from '@/utils/formulas/pickerOrders'
import { allGroups } from './exerciseFormulas'

/** How many teaching orders there are to choose from. */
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

/** What ticking a group ticks: its formulas, or the group itself. */
export function tagsOf({ name: parentName, label: [parentLabel = ''], group }: FormulaPick): FormulaTag[] {
  const items = group.length ? group : [{ name: parentName, label: parentLabel }]
  return items.map(({ name, label }) => ({ parentName, parentLabel, name, label }))
}

/** "+6" stands in several groups. */
const isSame = (one: FormulaTag, other: FormulaTag) => one.parentName === other.parentName && one.label === other.label

export const areTicked = (tags: readonly FormulaTag[], some: readonly FormulaTag[]) => isSubsetWith(tags, some, isSame)

/** Ticks those of them that aren't ticked, or takes the ticks of all away. */
export function tickAll(tags: readonly FormulaTag[], some: readonly FormulaTag[]) {
  return areTicked(tags, some) ? differenceWith(tags, some, isSame) : unionWith(tags, some, isSame)
}
