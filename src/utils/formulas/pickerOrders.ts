/** The teaching orders as the set-up screens offer them: each rule and group with a short text and a tag. */
import type { FormulaGroup, FormulaRule } from './rules'
import { memoize } from 'es-toolkit'
import { singleMoves } from './families'
import { formulasOrder } from './teachingOrders'

interface LabelledRule extends FormulaRule {
  /** The short text on an item. */
  name2: string
  /** Tells an item from the others of its group. */
  label: string
}

interface LabelledGroup extends FormulaGroup {
  formulas: LabelledRule[]
  label: [string]
}

/** "10p" for the additions of family t10, "10m" for the subtractions of b10. */
const tag = (family: string) => family.slice(1) + (family.startsWith('t') ? 'p' : 'm')
const signed = (value: number) => value > 0 ? `+${value}` : String(value)

const directLabels = [['0-4', '04b'], ['1-5', '15b'], ['6-9', '69b']] as const

function labelled(rule: FormulaRule, place: number): LabelledRule {
  if (!rule.cfg)
    return { ...rule, name2: directLabels[place]![0], label: directLabels[place]![1] }
  if (rule.cfg.subOrder)
    return { ...rule, name2: rule.name, label: tag(rule.cfg.subOrder) }
  const { p, n } = rule.inputF[0]!
  const amount = signed([...p, ...n][0]!)
  return { ...rule, name2: amount, label: amount }
}

/** The orders share their groups. */
const labelledGroup = memoize((group: FormulaGroup): LabelledGroup => {
  const family = group.formulas[0]!.cfg?.formulasType
  return { name: group.name, label: [family ? tag(family) : '09b'], formulas: group.formulas.map(labelled) }
})

const orders = formulasOrder.slice(0, 6).map(order => order.map(group => labelledGroup(group)))

/** The service takes the direct moves from 6 on one by one, and their names are all that it needs. */
const [direct] = orders[0]!
const single = singleMoves.map(signed).map(text => ({ name: text, name2: text, label: text, inputF: [] }))
const directBySingle: LabelledGroup = { ...direct!, formulas: [...direct!.formulas.slice(0, 2), ...single] }

/** "old": the device makes the questions, by the places of order and rule. "new": the service does, by the labels. */
export const pickerOrders = {
  old: orders,
  new: orders.map(([, ...rest]) => [directBySingle, ...rest]),
}
