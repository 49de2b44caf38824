/** Converts the form of 口诀训练 (formula drill) to the stored drill, which also contains the service request. */
import type { DeviceFormulaChoices, FormulasV2Params, FormulaTag, SelectableFormulaGroup, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import { uniq } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service/generationCalls'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '../digitCounts'
import { getFormulaGroups, getFormulasOfGroup } from '../selectableFormulas'

/**
 * Returns the formulas for which a selected entry stands: a single formula, or all formulas of a group. A group can be
 * selected inside another group: a carry such as 40进50 then needs the formulas of the selected group too.
 */
function getFormulasOfTag(tag: FormulaTag, groups: readonly SelectableFormulaGroup[]): FormulaTag[] {
  const isGroupSelected = groups.some(({ label: [groupLabel] }) => groupLabel === tag.label)
  if (!isGroupSelected)
    return [tag]
  return groups
    .filter(({ label: [groupLabel] }) => groupLabel === tag.label || groupLabel === tag.parentLabel)
    .flatMap(getFormulasOfGroup)
}

const getServiceName = (label: string) => serviceNamesOfCarries[label] ?? serviceNamesOfDirectMoves[label] ?? label.replace('+', '')

/** Distributes the selected formulas to the lists that the service expects. */
function createServiceLists(tags: readonly FormulaTag[], groups: readonly SelectableFormulaGroup[]) {
  const selectedFormulas = tags.flatMap(tag => getFormulasOfTag(tag, groups))
  const getServiceNames = (...groupLabels: string[]) => {
    const formulasInGroups = selectedFormulas.filter(({ parentLabel }) => groupLabels.includes(parentLabel))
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
