/** Converts the form of 口诀训练 (formula drill) to the stored drill, which also contains the service request. */
import type { FormulasV2Params, FormulaTag, SelectableFormulaGroup, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import { uniq } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service/generationCalls'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '../digitCounts'
import { getFormulaGroups, getFormulasOfGroup } from '../selectableFormulas'

/**
 * Distributes the selected formulas to the lists that the service expects. A tag stands for a single formula, or for a
 * whole group if it has the label of the group.
 */
function createServiceLists(tags: readonly FormulaTag[], groups: readonly SelectableFormulaGroup[]) {
  const formulas = tags.flatMap((tag) => {
    const wholeGroup = groups.find(({ label: [groupLabel] }) => groupLabel === tag.label)
    return wholeGroup ? getFormulasOfGroup(wholeGroup) : tag
  })
  const getFormulaNames = (...groupLabels: string[]) => {
    const formulasInGroups = formulas.filter(({ parentLabel }) => groupLabels.includes(parentLabel))
    return uniq(formulasInGroups.map(({ label }) => serviceNamesOfDirectMoves[label] ?? label.replace('+', '')))
  }
  // A carry such as 40进50 is a group. A tag stands for the carry itself, or for another group that is selected inside it.
  const carries = tags.flatMap(({ parentLabel, label }) => serviceNamesOfCarries[parentLabel] ?? serviceNamesOfCarries[label] ?? [])
  return {
    straight: getFormulaNames('09b'),
    full_break_five: getFormulaNames('5p', '5m'),
    advance_retreat: getFormulaNames('10p', '10m'),
    combination: getFormulaNames('69p', '69m'),
    twice_digit: uniq(carries),
  }
}

export function createStoredFormulaDrill(formChoices: FormulasV2Params, quantity: number): V2GenParams {
  const { index, order, formulaType, tags, param2, digits, strokes } = formChoices
  const calsName = '口诀训练'
  const groups = getFormulaGroups(order, formulaType)
  const selectedGroup = groups.find(({ name }) => name === formChoices.selectedGroup)
  // The form is restored from these fields when the stored drill is opened again.
  const storedChoices = { index, order, formulaType, tags, formulasBaseGroup: groups, selectedGroup, p2: param2 }
  /** Says how many operands have 1, 2, 3 … digits. Undefined if all operands have `digits` digits. */
  const operandCounts = index === 1 ? convertDigitCountsToList(param2, 6) : undefined

  if (formulaType === 'old') {
    const deviceSettings = {
      number: quantity,
      digits,
      strokes,
      sameNum: formChoices.sameNum ? 1 : 0,
      ...operandCounts && { param2: getDigitCountOfEachOperand(operandCounts) },
    } as const
    return { calsName, apiName: 'genQAFromFormulas', apiParams: { ...storedChoices, ...deviceSettings } }
  }

  const serviceSettings = {
    ...createServiceLists(tags, groups),
    number: quantity,
    type: index + 1,
    few_wei: digits,
    few_bi: strokes,
    several: operandCounts ?? [],
    sort: formChoices.multiSort,
    basic_advanced: formChoices.advance,
    contrast: formChoices.contrast,
  }
  return { calsName, apiName: 'formulasApi', apiParams: { ...storedChoices, ...serviceSettings } }
}
