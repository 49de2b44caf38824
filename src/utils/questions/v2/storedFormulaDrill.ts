/** Converts the form of 口诀训练 (formula drill) to the stored drill, which also contains the service request. */
import type { DeviceFormulaChoices, FormulasV2Params, FormulaTag, SelectableFormulaGroup, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import { uniq } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service/generationCalls'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '../digitCounts'
import { allGroupsName } from '../formulaQuestions'
import { getFormulaGroups } from '../selectableFormulas'

interface GroupedFormula { group: string, label: string }

const isCarryGroup = (label: string) => label in serviceNamesOfCarries

/**
 * Returns the formulas of a selected entry, each with the label of its group. An entry is usually one formula. In 综合口诀
 * and in the groups of carries, an entry can be a whole group with several formulas.
 */
function getFormulasOfTag(
  { parentName, parentLabel, label }: FormulaTag,
  groups: readonly SelectableFormulaGroup[],
): GroupedFormula[] {
  // The service expects a group of carries as one entry.
  if (isCarryGroup(label))
    return [{ group: label, label }]
  if (isCarryGroup(parentLabel))
    return [...getFormulasOfGroup(label, groups), { group: parentLabel, label: parentLabel }]
  if (parentName === allGroupsName)
    return getFormulasOfGroup(label, groups)
  return [{ group: parentLabel, label }]
}

function getFormulasOfGroup(groupLabel: string, groups: readonly SelectableFormulaGroup[]): GroupedFormula[] {
  const selectedGroup = groups.find(group => group.label[0] === groupLabel)
  return (selectedGroup?.group ?? []).map(({ label }) => ({ group: groupLabel, label }))
}

const getServiceName = (label: string) => serviceNamesOfCarries[label] ?? serviceNamesOfDirectMoves[label] ?? label.replace('+', '')

/** Distributes the selected formulas to the lists that the service expects. */
function createServiceLists(tags: readonly FormulaTag[], groups: readonly SelectableFormulaGroup[]) {
  const selectedFormulas = tags.flatMap(tag => getFormulasOfTag(tag, groups))
  const getServiceNames = (...groupLabels: string[]) => {
    const formulasInGroups = selectedFormulas.filter(({ group }) => groupLabels.includes(group))
    return uniq(formulasInGroups.map(({ label }) => getServiceName(label)))
  }
  return {
    straight: getServiceNames('09b'),
    full_break_five: getServiceNames('5p', '5m'),
    advance_retreat: getServiceNames('10p', '10m'),
    combination: getServiceNames('69p', '69m'),
    twice_digit: getServiceNames(...Object.keys(serviceNamesOfCarries)),
  }
}

export function createStoredFormulaDrill(formChoices: FormulasV2Params, quantity: number): V2GenParams {
  const { index, order, formulaType, tags, param2, digits, strokes } = formChoices
  const calsName = '口诀训练'
  const formulasBaseGroup = getFormulaGroups(order, formulaType)
  const selectedGroup = formulasBaseGroup.find(({ name }) => name === formChoices.selectedGroup)
  const storedChoices = { index, order, formulaType, tags, formulasBaseGroup, selectedGroup, p2: param2 }
  const hasDifferentDigitCounts = index === 1
  const operandCounts = convertDigitCountsToList(param2, 6)

  if (formulaType === 'old') {
    const sameNum = formChoices.sameNum ? 1 : 0
    const apiParams: DeviceFormulaChoices = { ...storedChoices, number: quantity, digits, strokes, sameNum }
    const sizeParams = hasDifferentDigitCounts ? { param2: getDigitCountOfEachOperand(operandCounts) } : {}
    return { calsName, apiName: 'genQAFromFormulas', apiParams: { ...apiParams, ...sizeParams } }
  }

  const request = {
    ...createServiceLists(tags, formulasBaseGroup),
    number: quantity,
    type: index + 1,
    few_wei: digits,
    few_bi: strokes,
    several: hasDifferentDigitCounts ? operandCounts : [],
    sort: formChoices.multiSort,
    basic_advanced: formChoices.advance,
    contrast: formChoices.contrast,
  }
  return { calsName, apiName: 'formulasApi', apiParams: { ...storedChoices, ...request } }
}
