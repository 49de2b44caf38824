/** Converts the form of 口诀训练 (formula drill) to the stored drill, which also contains the service request. */
import type { DeviceFormulaChoices, FormulasV2Params, FormulaTag, SelectableFormulaGroup, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import { uniq } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service/generationCalls'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '../digitCounts'
import { allGroupsName } from '../formulaQuestions'
import { getFormulaGroups } from '../selectableFormulas'

interface GroupedFormula { group: string, label: string }

const isCarryGroup = (label: string) => label in serviceNamesOfCarries

/** Returns all formulas of a group. A group of carries is one entry, because the service doesn't split it. */
function getFormulasOfGroup(groupLabel: string, groups: readonly SelectableFormulaGroup[]): GroupedFormula[] {
  if (isCarryGroup(groupLabel))
    return [{ group: groupLabel, label: groupLabel }]
  const selectedGroup = groups.find(group => group.label[0] === groupLabel)
  return (selectedGroup?.group ?? []).map(({ label }) => ({ group: groupLabel, label }))
}

/** Returns the formulas of a selected entry, each with the label of its group. */
function getFormulasOfTag(
  { parentName, parentLabel, label }: FormulaTag,
  groups: readonly SelectableFormulaGroup[],
): GroupedFormula[] {
  // In 综合口诀, each entry is a whole group.
  if (parentName === allGroupsName)
    return getFormulasOfGroup(label, groups)
  // In a group of carries, an entry is the group itself, or another group whose formulas the carries need.
  if (isCarryGroup(parentLabel))
    return [...getFormulasOfGroup(label, groups), ...getFormulasOfGroup(parentLabel, groups)]
  return [{ group: parentLabel, label }]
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

type DeviceSettings = Pick<DeviceFormulaChoices, 'number' | 'digits' | 'strokes' | 'sameNum'> & { param2?: number[] }

/** Returns the settings with which this device generates the questions. */
function createDeviceSettings(formChoices: FormulasV2Params, quantity: number): DeviceSettings {
  const { index, param2, digits, strokes, sameNum } = formChoices
  const hasDifferentDigitCounts = index === 1
  return {
    number: quantity,
    digits,
    strokes,
    sameNum: sameNum ? 1 : 0,
    ...hasDifferentDigitCounts && { param2: getDigitCountOfEachOperand(convertDigitCountsToList(param2, 6)) },
  }
}

/** Returns the settings with which the training service generates the questions. */
function createServiceSettings(formChoices: FormulasV2Params, groups: readonly SelectableFormulaGroup[], quantity: number) {
  const { index, tags, param2, digits, strokes, multiSort, advance, contrast } = formChoices
  const hasDifferentDigitCounts = index === 1
  return {
    ...createServiceLists(tags, groups),
    number: quantity,
    type: index + 1,
    few_wei: digits,
    few_bi: strokes,
    several: hasDifferentDigitCounts ? convertDigitCountsToList(param2, 6) : [],
    sort: multiSort,
    basic_advanced: advance,
    contrast,
  }
}

export function createStoredFormulaDrill(formChoices: FormulasV2Params, quantity: number): V2GenParams {
  const { index, order, formulaType, tags, param2 } = formChoices
  const calsName = '口诀训练'
  const formulasBaseGroup = getFormulaGroups(order, formulaType)
  const selectedGroup = formulasBaseGroup.find(({ name }) => name === formChoices.selectedGroup)
  // The form is restored from these fields when the stored drill is opened again.
  const storedChoices = { index, order, formulaType, tags, formulasBaseGroup, selectedGroup, p2: param2 }

  if (formulaType === 'old')
    return { calsName, apiName: 'genQAFromFormulas', apiParams: { ...storedChoices, ...createDeviceSettings(formChoices, quantity) } }
  return { calsName, apiName: 'formulasApi', apiParams: { ...storedChoices, ...createServiceSettings(formChoices, formulasBaseGroup, quantity) } }
}
